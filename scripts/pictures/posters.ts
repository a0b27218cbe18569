// Posters, covers and articles of the sample data. They are SVG: sixty of them are smaller than four photos.
import {
  activityTexts,
  campaignPosters,
  partnerPosters,
  posterTexts,
  videoTexts,
  type PosterText,
} from '../../server/materials'
import { car, type CarForm } from './cars'
import { bold, icon, middle, type Picture, svgText, textWidth } from './kinds'

const paints = ['#2F5F93', '#8A1F24', '#E3E8EC', '#3F4A57', '#4E6B5C', '#AEB7C0']
const forms: CarForm[] = ['suv', 'sedan', 'mpv', 'hatch']
/** Chooses a car that fits the headline. */
const formOf = (big: string, at: number): CarForm =>
  /七座|商务/.test(big) ? 'mpv' : big === 'SUV' ? 'suv' : big === '小车' ? 'hatch' : (forms[at % forms.length] ?? 'suv')

interface Look {
  background: string
  road: string
  ink: string
  /** Background behind the car. */
  scene: (at: number) => string
}

const houses = (colour: string) => (at: number) =>
  [0, 1, 2, 3, 4]
    .map((n) => {
      const high = 150 + ((n * 67 + at * 41) % 130)
      return `<path fill="${colour}" d="M${20 + n * 146} ${760 - high}h126v${high}h-126z"/>`
    })
    .join('')
const sign = (name: string, colour: string) => () => icon(name, { x: 215, y: 455, width: 320, color: colour })
const hills = (colour: string) => (at: number) =>
  `<circle cx="${150 + ((at * 97) % 450)}" cy="520" r="56" fill="#fff" opacity=".8"/><path fill="${colour}" d="M0 760V650l190-120 160 110 150-90 250 130v80z"/>`

const looks: Record<string, Look> = {
  新车推荐: { background: '#DCE9F7', road: '#C6DAF0', ink: '#123A66', scene: houses('#CBDDF0') },
  限时特惠: { background: '#FFE7DC', road: '#FBD3C1', ink: '#A32C00', scene: sign('seal-percent-fill', '#FBD3C1') },
  以旧换新: { background: '#E3EEE6', road: '#CBDDD0', ink: '#234B37', scene: sign('arrows-clockwise-bold', '#CBDDD0') },
  金融方案: { background: '#FBF0D9', road: '#F1DFB8', ink: '#6B4A0C', scene: sign('coins-fill', '#F1DFB8') },
  用车知识: { background: '#E6EBF0', road: '#CFD8E1', ink: '#31404F', scene: sign('wrench-fill', '#CFD8E1') },
  节日问候: { background: '#F7E3E3', road: '#EBC9C9', ink: '#7A1F2B', scene: hills('#EBC9C9') },
  合伙人: { background: '#DCE9F7', road: '#B9D3EE', ink: '#123A66', scene: sign('handshake-fill', '#B9D3EE') },
}

/** Draws a poster. The lowest quarter stays free for the store's own details. */
function poster({ category, title, line, big }: PosterText, at: number): Picture {
  const { background, road, ink, scene } = looks[category] ?? {
    background: '#DCE9F7',
    road: '#C6DAF0',
    ink: '#123A66',
    scene: () => '',
  }
  const size = Math.min(
    150,
    620 /
      Math.max(
        2,
        [...big].reduce((sum, sign) => sum + (sign > '\u2e80' ? 1 : 0.6), 0),
      ),
  )
  return {
    width: 750,
    height: 1334,
    body: `<path fill="${background}" d="M0 0h750v1334H0z"/>${svgText(title, 375, 160, 60, ink, `${bold} ${middle}`)}${svgText(line, 375, 226, 32, ink, middle)}
      ${svgText(big, 375, 330 + size * 0.45, size, ink, `${bold} ${middle}`)}${scene(at)}<path fill="${road}" d="M0 760h750v574H0z"/>
      ${car(formOf(big, at), paints[(at * 5 + (at >> 2)) % paints.length] ?? '', 65, 640, 620)}`,
  }
}

const backgrounds = [
  ['#DCE9F7', '#C6DAF0', '#123A66'],
  ['#E3EEE6', '#CBDDD0', '#234B37'],
  ['#FFE7DC', '#FBD3C1', '#A32C00'],
  ['#FBF0D9', '#F1DFB8', '#6B4A0C'],
  ['#E6EBF0', '#CFD8E1', '#31404F'],
] as const

/**
 * Draws an activity twice: as a cover with the car beside the text, and as a detail picture with the car below it.
 */
function activityPictures({ title, line, big }: PosterText, at: number): [cover: Picture, detail: Picture] {
  const [background, road, ink] = backgrounds[at % backgrounds.length] ?? backgrounds[0]
  const paint = paints[(at * 5 + (at >> 2)) % paints.length] ?? ''
  const form = formOf(big, at)
  return [
    {
      width: 680,
      height: 300,
      body: `<path fill="${background}" d="M0 0h680v300H0z"/><path fill="${road}" d="M0 226h680v74H0z"/>${car(form, paint, 300, 78, 370)}
        ${svgText(title, 36, 84, 46, ink, bold)}${svgText(line, 36, 128, 24, ink)}
        <rect x="36" y="154" width="${textWidth(big, 27) + 36}" height="48" rx="24" fill="${ink}"/>${svgText(big, 54, 187, 27, '#fff', bold)}`,
    },
    {
      width: 750,
      height: 560,
      body: `<path fill="${background}" d="M0 0h750v560H0z"/><path fill="${road}" d="M0 430h750v130H0z"/>
        ${svgText(title, 375, 108, 58, ink, `${bold} ${middle}`)}${svgText(line, 375, 162, 30, ink, middle)}${car(form, paint, 115, 232, 520)}`,
    },
  ]
}

/** Background of each video, and the car that drives across it. */
export const videos = videoTexts.map(({ file, title, line }, index) => ({
  file,
  background: `<path fill="${['#DCE9F7', '#E3EEE6', '#DDE3EA', '#FBF0D9'][index % 4]}" d="M0 0h480v270H0z"/><path fill="#9AA5AF" d="M0 196h480v74H0z"/>
    ${svgText(title, 240, 52, 28, '#123A66', `${bold} ${middle}`)}${svgText(line, 240, 82, 16, '#31537A', middle)}`,
  car: car(forms[index % 4] ?? 'suv', paints[index % paints.length] ?? '', 0, 0, 230),
}))

const articles = {
  talk: ['chats-circle-duotone', '#DCE9F7', '#1B89EE'],
  customers: ['users-three-duotone', '#E3EEE6', '#2E7D5B'],
  deal: ['handshake-duotone', '#FBF0D9', '#B07A16'],
  rules: ['scroll-duotone', '#E6EBF0', '#4A6178'],
  camera: ['camera-duotone', '#FFE7DC', '#CC3700'],
  growth: ['chart-line-up-duotone', '#DCE9F7', '#123A66'],
  newcomer: ['student-duotone', '#E3EEE6', '#234B37'],
  service: ['headset-duotone', '#F7E3E3', '#7A1F2B'],
} as const

export const drawings: Record<string, Picture> = {}
for (const [index, row] of [...posterTexts, ...partnerPosters, ...campaignPosters].entries())
  drawings[`/static/sample/posters/${row.file}`] = poster(row, index)
/** Pictures of the default activity template. Customers see them outside the app, too. */
const [templateCover, templateDetail] = activityPictures(
  { file: '', category: '', title: '暑期狂欢 好车相伴', line: '一周7天，天天有特价', big: '天天特价' },
  2,
)
drawings['/static/images/activity-cover.png'] = { ...templateCover, scale: 1 }
drawings['/static/images/activity-detail.png'] = { ...templateDetail, scale: 1 }
for (const [index, row] of activityTexts.entries()) {
  const [cover, detail] = activityPictures(row, index)
  drawings[`/static/sample/covers/${row.file}`] = cover
  drawings[`/static/sample/details/${row.file}`] = detail
}
for (const { file, background, car } of videos)
  drawings[`/static/sample/films/${file}.svg`] = {
    width: 480,
    height: 270,
    body: `${background}<g transform="translate(125 134)">${car}</g>`,
  }
for (const [name, [sign, background, ink]] of Object.entries(articles))
  drawings[`/static/sample/articles/${name}.svg`] = {
    width: 345,
    height: 194,
    body: `<path fill="${background}" d="M0 0h345v194H0z"/><circle cx="172" cy="97" r="74" fill="#fff" opacity=".7"/>${icon(sign, { x: 122, y: 47, width: 100, color: ink })}`,
  }
