// Pictures that are drawn only once: adverts, posters, sample documents.
import { car, type CarForm } from './cars'
import { bold, disc, icon, middle, type Picture, svgText } from './kinds'

const [sky, road, night, slate] = ['#DCE9F7', '#C6DAF0', '#123A66', '#31537A']

const rect = (x: number, y: number, width: number, height: number, fill: string, rx = 0) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${rx}" fill="${fill}"/>`

/** App icon, also used in shares and on the about page. */
export const logo = (size: number, scale?: number): Picture => ({
  width: size,
  height: size,
  scale,
  body:
    rect(0, 0, size, size, 'var(--blue)', size * 0.225) +
    icon('car-profile-fill', { x: size * 0.17, y: size * 0.16, width: size * 0.66 }),
})

interface Advert {
  title: string
  line: string
  form: CarForm
  color: string
  background?: string
}

export const joint: Advert = {
  title: '加入门店联营',
  line: '共享车源与客源，开店更轻松',
  form: 'sedan',
  color: '#E9EDF0',
}

/** Banner with text on the left and a car on the right. */
export const advert = (
  width: number,
  height: number,
  { title, line, form, color, background = sky }: Advert,
): Picture => {
  const carWidth = Math.min(172, height * 1.9)
  const carHeight = (carWidth * 168) / 392
  return {
    width,
    height,
    body:
      rect(0, 0, width, height, background) +
      svgText(title, 20, height / 2, 20, night, bold) +
      svgText(line, 20, height / 2 + 22, 12, slate) +
      car(form, color, width - carWidth - 8, height - carHeight - 4, carWidth),
  }
}

/** Advert for a popup in the middle of the screen. */
export const tallAdvert = ({ title, line, form, color, background = sky }: Advert): Picture => ({
  width: 304,
  height: 333,
  body:
    rect(0, 0, 304, 333, background) +
    svgText(title, 152, 72, 30, night, `${bold} ${middle}`) +
    svgText(line, 152, 104, 15, slate, middle) +
    rect(0, 262, 304, 71, road) +
    car(form, color, 14, 160, 276),
})

const building = (x: number, y: number, scale: number) =>
  `<g transform="translate(${x} ${y}) scale(${scale})"><path fill="#6F7E8E" d="M8 20h64v22H8z"/><path fill="#45525F" d="M6 11h68l3 10H3z"/><path fill="#DDE4EA" d="M13 26h9v16h-9zM27 26h18v11H27zM49 26h18v11H49z"/></g>`

/** Background of a provider's store page, behind the store's card. */
export const storeHeader: Picture = {
  width: 375,
  height: 115,
  body:
    rect(0, 0, 375, 115, sky) + building(205, 8, 2) + car('suv', '#2F5F93', 150, 48, 110) + rect(0, 94, 375, 21, road),
}

/** Background of the store's own details on a poster. */
export const posterPanel: Picture = {
  width: 690,
  height: 284,
  scale: 2,
  body: '<rect width="690" height="284" rx="24" fill="#fff"/>',
}

export const watermark: Picture = {
  width: 200,
  height: 127,
  body: [32, 66, 100]
    .map((y) =>
      svgText(
        '仅供沐弗车商认证使用',
        100,
        y,
        12,
        'var(--text)',
        `${middle} opacity=".4" transform="rotate(-18 100 ${y})"`,
      ),
    )
    .join(''),
}

const lines = (x: number, y: number, widths: number[], gap = 14, fill = '#C9D8E8') =>
  widths.map((width, i) => rect(x, y + i * gap, width, 6, fill, 3)).join('')

const portraitSide =
  rect(0, 0, 200, 127, '#E6F0FA', 8) +
  lines(20, 24, [48, 72, 60, 84]) +
  lines(20, 98, [150]) +
  rect(132, 20, 48, 60, '#D3E2F1', 4) +
  icon('user-fill', { x: 134, y: 26, width: 44, color: '#A9C1D9' })
const emblemSide =
  rect(0, 0, 200, 127, '#E6F0FA', 8) +
  `<circle cx="40" cy="38" r="20" fill="#D3E2F1"/>` +
  icon('star-fill', { x: 28, y: 26, width: 24, color: '#A9C1D9' }) +
  lines(76, 26, [96, 76], 18) +
  lines(50, 86, [110, 90])

/** Badge of the highest certification, shown beside a name. */
export const platformBadge: Picture = {
  width: 51.5,
  height: 15,
  body:
    rect(0, 0, 51.5, 15, 'var(--blue-ink)', 4) +
    icon('seal-check-fill', { x: 2.5, y: 2.5, width: 10 }) +
    svgText('平台认证', 13, 11, 9, 'white', bold),
}

/** Placeholder for a photo of one side of the identity card. */
export const identityCard = (side: 'portrait' | 'emblem'): Picture => ({
  width: 200,
  height: 127,
  body: side === 'portrait' ? portraitSide : emblemSide,
})

const cardAt = (x: number, y: number, more = '') =>
  `<svg x="${x}" y="${y}" width="72" height="46" viewBox="0 0 200 127" ${more}>${portraitSide}</svg>`

/** Example of a good identity photo, and of three that are rejected. */
export const photoRules: Picture = {
  width: 345,
  height: 92,
  body: [
    { name: '标准', shown: cardAt(4, 6) },
    { name: '边框缺失', shown: `<svg width="80" height="58" viewBox="0 0 80 58">${cardAt(-18, 18)}</svg>` },
    {
      name: '照片模糊',
      shown: `<filter id="blur"><feGaussianBlur stdDeviation="2"/></filter><g filter="url(#blur)">${cardAt(4, 6)}</g>`,
    },
    {
      name: '闪光强烈',
      shown: `${cardAt(4, 6)}<circle cx="40" cy="27" r="17" fill="white" opacity=".75"/><circle cx="40" cy="27" r="10" fill="white"/>`,
    },
  ]
    .map(({ name, shown }, i) => {
      const isGood = i === 0
      return `<g transform="translate(${i * 88.3} 0)"><svg width="80" height="58">${rect(0, 0, 80, 58, '#8896A5', 6)}${shown}</svg>
        <circle cx="40" cy="58" r="6" fill="white"/>${icon(isGood ? 'check-circle-fill' : 'x-circle-fill', { x: 32, y: 50, width: 16, color: isGood ? 'var(--ok)' : 'var(--up)' })}
        ${svgText(name, 40, 82, 12, 'var(--text-2)', middle)}</g>`
    })
    .join(''),
}

/** Background of a coin amount. */
export const coinTile = (state: 'free' | 'chosen' | 'closed'): Picture => {
  const [background, edge, coin] = {
    free: ['white', 'var(--line)', '#FFE1B9'],
    chosen: ['var(--blue-soft)', 'var(--blue)', '#FFC374'],
    closed: ['var(--fill)', 'var(--line)', '#DFE2E5'],
  }[state]
  return {
    width: 80,
    height: 60,
    body: `<svg width="80" height="60"><rect x=".75" y=".75" width="78.5" height="58.5" rx="8" fill="${background}" stroke="${edge}" stroke-width="1.5"/>
      ${icon('coins-fill', { x: 50, y: 33, width: 25, color: coin })}</svg>`,
  }
}

/** Marks a selected row in its upper left corner. */
export const cornerCheck: Picture = {
  width: 28,
  height: 28,
  body: `<path d="M0 0h28L0 28z" fill="var(--blue)"/>${icon('check-bold', { x: 2, y: 2, width: 12 })}`,
}

/** Raised button of the tab bar, with a white ring around it. */
export const raisedPlus: Picture = {
  width: 73,
  height: 73,
  body: `<circle cx="36.5" cy="36.5" r="33" fill="white"/><circle cx="36.5" cy="36.5" r="28" fill="var(--blue)"/>${icon('plus-bold', { x: 24.5, y: 24.5, width: 24 })}`,
}

// Backgrounds on which the app draws text and QR codes. Their sizes match the finished pictures.

/** Share poster of a store's activity. The app draws title, time and QR code on the white area at the bottom. */
export const activityPoster: Picture = {
  width: 618,
  height: 930,
  scale: 2,
  body:
    rect(0, 0, 618, 930, 'white') +
    rect(0, 0, 618, 620, sky) +
    svgText('门店活动', 309, 130, 72, night, `${bold} ${middle}`) +
    svgText('到店看车 · 现场下订', 309, 184, 28, slate, middle) +
    building(109, 270, 5) +
    rect(0, 480, 618, 140, road) +
    car('suv', '#2F5F93', 84, 376, 450) +
    svgText('扫码查看活动', 146, 838, 26, 'var(--text)') +
    svgText('沐弗车商', 146, 874, 22, 'var(--hint)'),
}

export const activityCard: Picture = {
  width: 500,
  height: 400,
  scale: 1,
  body:
    rect(0, 0, 500, 400, sky) +
    svgText('门店活动', 250, 84, 52, night, `${bold} ${middle}`) +
    svgText('到店看车 · 现场下订', 250, 126, 22, slate, middle) +
    rect(0, 310, 500, 90, road) +
    car('suv', '#2F5F93', 60, 190, 380),
}

/** Top of the business card poster. The app draws the person's details on it in white. */
export const cardHead: Picture = {
  width: 618,
  height: 416,
  scale: 1,
  body:
    rect(0, 0, 618, 416, 'var(--blue-ink)') +
    `<circle cx="560" cy="60" r="150" fill="white" opacity=".06"/><circle cx="600" cy="360" r="210" fill="white" opacity=".06"/>` +
    icon('car-profile-fill', { x: 408, y: 236, width: 190, color: 'rgba(255,255,255,.16)' }),
}

export const cardInChat: Picture = {
  width: 590,
  height: 480,
  scale: 1,
  body:
    rect(0, 0, 590, 480, 'var(--blue-soft)') +
    `<svg x="30" y="30" width="530" height="290">${rect(0, 0, 530, 290, 'var(--blue-ink)', 20)}<circle cx="500" cy="270" r="150" fill="white" opacity=".06"/>
      ${icon('car-profile-fill', { x: 360, y: 140, width: 150, color: 'rgba(255,255,255,.16)' })}</svg>` +
    rect(155, 360, 280, 76, 'var(--blue-ink)', 38) +
    svgText('查看名片', 295, 409, 30, 'white', `${bold} ${middle}`),
}

const step = (at: number, y: number, text: string) =>
  `<circle cx="120" cy="${y}" r="24" fill="var(--blue)"/>${svgText(`${at}`, 120, y + 10, 28, 'white', `${bold} ${middle}`)}${svgText(text, 168, y + 11, 30, 'var(--text)')}`

/** Page with the QR code of the official account, saved by a long press. */
export const followPage: Picture = {
  width: 750,
  height: 1000,
  scale: 1,
  body:
    rect(0, 0, 750, 1000, sky) +
    rect(50, 60, 650, 520, 'white', 24) +
    svgText('关注公众号', 375, 128, 36, night, `${bold} ${middle}`) +
    svgText('长按保存二维码', 375, 524, 28, 'var(--text-2)', middle) +
    rect(50, 620, 650, 320, 'white', 24) +
    step(1, 690, '长按本页，保存图片') +
    step(2, 780, '打开微信“扫一扫”') +
    step(3, 870, '从相册选择图片，点击关注'),
}

export const followPoster: Picture = {
  width: 750,
  height: 1334,
  scale: 1,
  body:
    rect(0, 0, 750, 1334, sky) +
    rect(125, 60, 500, 520, 'white', 24) +
    svgText('关注公众号', 375, 122, 34, night, `${bold} ${middle}`) +
    svgText('微信扫一扫', 375, 520, 30, 'var(--text-2)', middle) +
    svgText('沐弗车商', 375, 760, 84, night, `${bold} ${middle}`) +
    svgText('车源、客户、订单，一处管好', 375, 826, 32, slate, middle) +
    rect(0, 1150, 750, 184, road) +
    car('suv', '#2F5F93', 75, 984, 600),
}

export const reward: Picture = {
  width: 131,
  height: 131,
  body: disc('medal', 131, '#FFC374').body,
}
