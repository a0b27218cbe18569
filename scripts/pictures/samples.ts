// Pictures of the sample world: cars, makers, people and stores that don't exist.
import { car, type CarForm } from './cars'
import { type Picture, tile } from './kinds'
import { advert, qrCode, tallAdvert } from './scenes'

const paints = {
  white: '#E3E8EC',
  silver: '#AEB7C0',
  grey: '#3F4A57',
  blue: '#2F5F93',
  red: '#8A1F24',
  green: '#4E6B5C',
}
const carForms: CarForm[] = ['sedan', 'suv', 'mpv', 'hatch']

const strokes = (d: string): Picture => ({
  width: 40,
  height: 40,
  body: `<path fill="none" stroke="#4A5058" stroke-width="2.5" stroke-linecap="round" stroke-linejoin="round" d="${d}"/>`,
})

const makers = {
  chengtu: 'M5 20a15 15 0 1 0 30 0a15 15 0 1 0-30 0M11 17c3-3 6-3 9 0s6 3 9 0M11 24c3-3 6-3 9 0s6 3 9 0', // 澄途
  beiling: 'M4 31l11-19 7 12 4-6 10 13z', // 北岭
  heyue: 'M20 35V21M20 21C11 21 8 15 8 8c8 0 12 5 12 13zM20 27c0-8 4-12 12-12 0 7-4 12-12 12z', // 禾越
  nanyu: 'M9 23a11 11 0 0 1 22 0zM5 29h30M13 35h14', // 南屿
  langting: 'M6 11h28M6 20h20M6 29h12M34 20v9H24', // 朗汀
  yunshan: 'M20 5l9 12h-5l7 10H9l7-10h-5zM20 27v8', // 云杉
  bozhou: 'M6 26h28l-5 8H11zM19 21V6L9 21zM23 21V11l8 10z', // 柏舟
  luming: 'M20 34V19M20 19c-6 0-10-4-10-12M20 19c6 0 10-4 10-12M12 13H6M28 13h6', // 鹿鸣
  shiwan: 'M5 29a15 15 0 0 1 30 0M12 29a8 8 0 0 1 16 0M5 35h30', // 石湾
  qinglan: 'M20 12a8 8 0 1 0 .1 0M20 4v3M32 8l-2 2M8 8l2 2M6 33h28', // 晴岚
  songchuan: 'M12 6v28M20 6v18M28 6v28M20 30v4', // 松川
  muyuan: 'M5 28c5-8 10-8 15 0M20 28c5-8 10-8 15 0M20 18V7l8 5-8 5', // 暮原
}

const landscape = (body: string): Picture => ({
  width: 100,
  height: 100,
  body: `<svg width="100" height="100" viewBox="0 0 48 48">${body}</svg>`,
})
const person = (ground: string, coat: string, hair: string, long = false) =>
  landscape(
    `<path fill="${ground}" d="M0 0h48v48H0z"/>${long ? `<path fill="${hair}" d="M13 21a11 11 0 0 1 22 0v15H13z"/>` : ''}
    <path fill="${coat}" d="M7 48c0-9 7-13 17-13s17 4 17 13z"/><path fill="#E8B999" d="M20 27h8v9a4 4 0 0 1-8 0z"/>
    <circle cx="24" cy="21" r="8.5" fill="#F2C9AB"/><path fill="${hair}" d="M15 20c-1-8 4-11 9-11s10 3 9 11c-2-4-4-5-7-5-4 2-8 1-11 5z"/>`,
  )

const faces = {
  shop: landscape(
    '<path fill="#E9EDF1" d="M0 0h48v48H0z"/><path fill="#6F7E8E" d="M8 20h32v22H8z"/><path fill="#45525F" d="M6 11h36l3 10H3z"/><path fill="#DDE4EA" d="M13 26h9v16h-9zM26 26h10v9H26z"/>',
  ),
  hill: landscape(
    '<path fill="#F3E3CF" d="M0 0h48v48H0z"/><circle cx="33" cy="15" r="5" fill="#E9A66B"/><path fill="#7F9A86" d="M0 34l14-14 12 12 8-7 14 12v11H0z"/><path fill="#5C7A66" d="M0 40l18-9 30 10v7H0z"/>',
  ),
  sea: landscape(
    '<path fill="#D9E7EE" d="M0 0h48v48H0z"/><path fill="#6FA0B8" d="M0 28h48v20H0z"/><path fill="#fff" d="M24 8v17H12zM26 12l9 13h-9z"/><path fill="#3E5563" d="M11 27h26l-4 5H15z"/>',
  ),
  tree: landscape(
    '<path fill="#E4EEDC" d="M0 0h48v48H0z"/><path fill="#A9BF8F" d="M0 36c14-5 32-5 48 0v12H0z"/><path fill="#6B5442" d="M22 26h4v14h-4z"/><circle cx="24" cy="19" r="11" fill="#5E8559"/><circle cx="28" cy="16" r="5" fill="#76A06C"/>',
  ),
  night: landscape(
    '<path fill="#2F4058" d="M0 0h48v48H0z"/><circle cx="34" cy="13" r="6" fill="#F1DFA8"/><path fill="#4B5F7A" d="M4 24h10v24H4zM18 18h10v30H18zM32 27h12v21H32z"/><path fill="#F1DFA8" d="M7 28h3v3H7zM21 23h3v3h-3zM21 31h3v3h-3zM36 32h3v3h-3z"/>',
  ),
  chen: person('#DCE9F7', '#31537A', '#2B2F36'),
  zhou: person('#F6E6DD', '#B5604A', '#3B2A25', true),
  song: person('#E3EEE6', '#4E6B5C', '#55504B'),
  liang: person('#ECE6F0', '#5B5470', '#1F2227', true),
}

/** A car on the yard, seen whole or from close by, as a dealer photographs it. */
const photo = (form: CarForm, color: string, view: 'side' | 'front' | 'rear'): Picture => {
  const box = { side: '0 0 250 167', front: '8 62 130 87', rear: '112 62 130 87' }[view]
  return {
    width: 250,
    height: 167,
    body: `<svg width="250" height="167" viewBox="${box}"><path fill="#D5DEE6" d="M0 0h250v167H0z"/><path fill="#BCC8D2" d="M18 22h214v72H18z"/>
      <path fill="#E8EEF3" d="M26 30h62v64H26zM94 30h62v64H94zM162 30h62v64h-62z"/><path fill="#9AA5AF" d="M0 104h250v63H0z"/><path fill="#B3BDC6" d="M0 104h250v4H0z"/>${car(form, color, 15, 53, 220)}</svg>`,
  }
}

const shopFront: Picture = {
  width: 250,
  height: 167,
  body: `<path fill="#DCE9F7" d="M0 0h250v167H0z"/><path fill="#8796A5" d="M20 52h210v92H20z"/><path fill="#0D70D6" d="M14 30h222v28H14z"/>
    <text x="125" y="50" font-size="17" font-weight="700" text-anchor="middle" fill="white" font-family="Noto Sans CJK SC">禾岸汽车销售中心</text>
    <path fill="#DDE7F0" d="M30 68h58v76H30zM96 68h58v76H96zM162 68h58v76h-58z"/><path fill="#A7B3BE" d="M0 144h250v23H0z"/>${car('suv', paints.white, 34, 96, 120)}`,
}

const licence: Picture = {
  width: 250,
  height: 176,
  body: `<path fill="#FBF8F0" d="M0 0h250v176H0z"/><path fill="none" stroke="#C9A45C" stroke-width="3" d="M8 8h234v160H8z"/>
    <text x="125" y="46" font-size="22" font-weight="700" text-anchor="middle" fill="#333" font-family="Noto Sans CJK SC">营业执照</text>
    <path stroke="#CFC7B4" stroke-width="5" stroke-linecap="round" d="M34 72h120M34 90h150M34 108h96M34 126h130M34 144h70"/><circle cx="200" cy="134" r="20" fill="none" stroke="#DA2828" stroke-width="2.5"/>`,
}

const tools = [
  ...['address-book', 'binoculars', 'bookmark-simple', 'briefcase', 'buildings', 'calculator', 'calendar-check'],
  ...['car-profile', 'chart-bar', 'chart-line-up', 'chart-pie-slice', 'chats-circle', 'clipboard-text', 'coins'],
  ...[
    'crosshair-simple',
    'currency-cny',
    'file-text',
    'folder-open',
    'footprints',
    'gear-six',
    'gift',
    'graduation-cap',
  ],
  ...['hand-coins', 'handshake', 'headset', 'identification-card', 'image', 'list-checks', 'medal', 'megaphone'],
  ...['newspaper', 'paper-plane-tilt', 'phone-call', 'qr-code', 'quotes', 'receipt', 'scissors', 'seal-percent'],
  ...[
    'share-network',
    'shield-check',
    'star',
    'steering-wheel',
    'storefront',
    'tag',
    'target',
    'ticket',
    'tree-structure',
  ],
  ...['trophy', 'truck', 'user-circle-gear', 'user-plus', 'users', 'users-three', 'video', 'wallet', 'warehouse'],
]

const all = <T>(of: Record<string, T>, draw: (value: T, name: string) => [string, Picture][]) =>
  Object.entries(of).flatMap(([name, value]) => draw(value, name))

const spring = { title: '春季现车专场', line: '一口价 · 三日到店', form: 'suv', color: paints.blue } as const
const joint = { title: '加入门店联营', line: '共享车源与客源，开店更轻松', form: 'sedan', color: '#E9EDF0' } as const
const shipping = {
  title: '跨省发车有专线',
  line: '沐弗物流 · 全程可查',
  form: 'mpv',
  color: paints.grey,
  ground: '#E6EBE3',
} as const
const exchange = {
  title: '以旧换新季',
  line: '旧车估价 当天出价',
  form: 'hatch',
  color: paints.red,
  ground: '#F5E7DC',
} as const

export const samples: Record<string, Picture> = Object.fromEntries(
  [
    ...carForms.flatMap((form) =>
      all(paints, (color, name) => [
        [`cars/${form}-${name}.png`, { width: 220, height: 132, body: car(form, color, 6, 22, 208) }],
      ]),
    ),
    ...carForms.flatMap((form, i) => {
      const [name, color] = Object.entries(paints)[i + 1] ?? ['white', paints.white]
      return (['side', 'front', 'rear'] as const).map((view): [string, Picture] => [
        `photos/${form}-${name}-${view}.png`,
        photo(form, color, view),
      ])
    }),
    ...all(makers, (d, name) => [[`brands/${name}.png`, strokes(d)]]),
    ...all(faces, (picture, name) => [[`faces/${name}.png`, picture]]),
    ...tools.map((name): [string, Picture] => [`tools/${name}.png`, tile(name)]),
    ['ads/home-spring.png', advert(351, 124, spring)],
    ['ads/home-shipping.png', advert(351, 124, shipping)],
    ['ads/home-exchange.png', advert(351, 124, exchange)],
    ['ads/mine-joint.png', advert(375, 85, joint)],
    ['ads/mine-shipping.png', advert(375, 85, shipping)],
    ['ads/full-spring.png', tallAdvert(spring)],
    ['shop-front.png', shopFront],
    ['licence.png', licence],
    ['wechat-code.png', qrCode('沐弗车商示例二维码', 120)],
  ].map(([name, picture]) => [`/static/sample/${name as string}`, picture as Picture]),
)
