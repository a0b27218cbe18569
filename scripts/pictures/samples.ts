// Pictures of the sample data: fictional cars, makers and people.
import { car, type CarForm } from './cars'
import { line, medal, type Picture, tile } from './kinds'
import { advert, joint, tallAdvert } from './scenes'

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
  anque: 'M8 34V12l6-5v27M32 34V12l-6-5v27M14 17h12M20 34V23',
  biwan: 'M8 8c0 16 8 24 24 24M15 8c0 12 6 17 17 17M22 8c0 7 4 10 10 10',
  cangyu: 'M5 28h30M10 28c2-9 6-13 10-13s8 4 10 13M20 15V6l7 4-7 3M11 34h18',
  dongli: 'M8 34V12l4-5 4 5v22M24 34V12l4-5 4 5v22M4 18h32M4 27h32',
  daishan: 'M5 20a15 15 0 1 0 30 0a15 15 0 1 0-30 0M8 28l8-13 5 8 3-4 8 9',
  echuan: 'M7 16c4-11 22-11 26 0M12 21v11M20 18v18M28 21v11',
  fuluan: 'M20 6l10 14H10zM6 27c4-4 9-4 14 0s10 4 14 0M10 34h20',
  guizhao: 'M8 33L30 10M32 33L10 10M27 7l6 6M13 7l-6 6',
  guangmo: 'M6 14h28M6 26h28M14 6v28M26 6v28',
  heting: 'M31 8c-9 0-13 5-13 12v14M18 20C12 18 7 21 6 28c5 1 9 0 12-3M27 8l6 5',
  jiyuan: 'M13 16a7 7 0 1 1 14 0M5 22h30M10 28h20M15 34h10',
  kuangyuan: 'M4 25h32M8 25a12 12 0 0 1 24 0M15 25a5 5 0 0 1 10 0M12 32h16',
  lanxu: 'M12 9h20M6 17h20M14 25h20M8 33h18',
  luyuan: 'M20 35V23M20 23c-8 0-11-6-11-15M20 23c8 0 11-6 11-15M9 15H4M31 15h5',
  muye: 'M20 5c4 5 6 8 6 11a6 6 0 0 1-12 0c0-3 2-6 6-11zM5 28c5-3 10-3 15 0s10 3 15 0M5 35h30',
  modu: 'M6 24h28c-2 6-6 9-14 9S8 30 6 24zM18 24V7c7 2 11 6 12 11H18',
  nuanchuan:
    'M20 5v5M8 10l4 4M32 10l-4 4M12 22a8 8 0 0 1 16 0M5 27c5-4 10-4 15 0s10 4 15 0M5 34c5-4 10-4 15 0s10 4 15 0',
  ouzhu: 'M4 16c6-5 11-4 16 4 5-8 10-9 16-4M7 28h26M13 34h14',
  pengan: 'M18 26V6C10 10 7 17 7 26zM23 26V11c5 3 8 8 9 15zM5 33h30',
  qiyue: 'M5 34l11-16 5 7 4-5 10 14zM13 10c3-4 5-4 7 0 2-4 4-4 7 0',
  qulan: 'M31 7H15a6.5 6.5 0 0 0 0 13h10a6.5 6.5 0 0 1 0 13H9',
  ruomu:
    'M20 35V14M20 23l-7-5M20 29l8-6M7 15a3 3 0 1 0 6 0a3 3 0 1 0-6 0M17 10a3 3 0 1 0 6 0a3 3 0 1 0-6 0M28 20a3 3 0 1 0 6 0a3 3 0 1 0-6 0',
  shuoling: 'M20 5v30M7 12l26 16M33 12L7 28M16 8l4 4 4-4M16 32l4-4 4 4',
  suchuan: 'M8 33L16 7M17 33l8-26M26 33l8-26',
  tangpu:
    'M20 21c-6-4-6-12 0-15 6 3 6 11 0 15zM20 21c5-5 12-3 14 3-5 4-12 2-14-3zM20 21c-5-5-12-3-14 3 5 4 12 2 14-3zM20 25v11',
  tuoan: 'M6 32h28M8 17h22M22 9l8 8-8 8',
  wuan: 'M20 35V14M20 24c-9 0-13-5-13-12 5 0 10 2 13 7 3-5 8-7 13-7 0 7-4 12-13 12z',
  xiyuan: 'M5 29c6 0 8-4 8-9s4-12 11-12 10 6 8 10-8 4-8-1M5 35h30',
  xingdu: 'M20 5l3 8h8l-6 5 2 8-7-5-7 5 2-8-6-5h8zM7 34h26',
  yuanxiu: 'M4 33l9-13 6 9M13 33l13-24 11 24',
  zhilin: 'M12 35V14M28 35V14M6 22l6-9 6 9M22 22l6-9 6 9M20 35V24',
  zhuli: 'M14 6v28M26 6v28M10 15h8M10 25h8M22 12h8M22 22h8',
  other:
    'M7 20a2.5 2.5 0 1 0 5 0a2.5 2.5 0 1 0-5 0M17.5 20a2.5 2.5 0 1 0 5 0a2.5 2.5 0 1 0-5 0M28 20a2.5 2.5 0 1 0 5 0a2.5 2.5 0 1 0-5 0',
  anye: 'M5 14c5-5 10-5 15 0s10 5 15 0M5 24h30M5 32h30',
  beiling: 'M4 31l11-19 7 12 4-6 10 13z',
  baiqiao: 'M5 29a15 15 0 0 1 30 0M12 29a8 8 0 0 1 16 0M5 35h30',
  chengtu: 'M5 20a15 15 0 1 0 30 0a15 15 0 1 0-30 0M11 17c3-3 6-3 9 0s6 3 9 0M11 24c3-3 6-3 9 0s6 3 9 0',
  chenmu: 'M20 5l2.5 7 7 2.5-7 2.5-2.5 7-2.5-7-7-2.5 7-2.5zM6 34c4-6 9-6 14-2 5-4 10-4 14 2',
  duchuan: 'M6 22h28l-5 8H11zM5 35h30M20 17V6l7 5-7 4',
  fengyuan: 'M20 35V22M20 25l-13-4 4-2-2-8 6 3 5-9 5 9 6-3-2 8 4 2z',
  guyu: 'M5 9l15 24L35 9M14 9a6 6 0 0 0 12 0',
  heyue: 'M20 35V21M20 21C11 21 8 15 8 8c8 0 12 5 12 13zM20 27c0-8 4-12 12-12 0 7-4 12-12 12z',
  haiyan: 'M11 5h18a6 6 0 0 1 6 6v18a6 6 0 0 1-6 6H11a6 6 0 0 1-6-6V11a6 6 0 0 1 6-6zM11 20c3-4 6-4 9 0s6 4 9 0',
  jiazhou: 'M6 26h28l-5 8H11zM19 21V6L9 21zM23 21V11l8 10z',
  jinghu: 'M8 18a12 12 0 0 1 24 0zM8 23h24M11 28h18M15 33h10',
  kuoyue: 'M4 32L14 10l6 13 6-13 10 22M20 23v9',
  langting: 'M6 11h28M6 20h20M6 29h12M34 20v9H24',
  luchuan: 'M4 22L15 7l8 11 5-6 8 10M8 28h24M13 34h14',
  mingxi: 'M14 12a6 6 0 1 0 12 0a6 6 0 1 0-12 0M6 26c5-4 9-4 14 0s9 4 14 0M6 33c5-4 9-4 14 0s9 4 14 0',
  nanyu: 'M9 23a11 11 0 0 1 22 0zM5 29h30M13 35h14',
  pingzhou: 'M12 7h16l8 13-8 13H12L4 20zM13 20h14',
  qingyan: 'M7 7h26v26H7zM13 20a7 7 0 1 0 14 0a7 7 0 1 0-14 0',
  runchuan: 'M20 5c6 8 9 12 9 17a9 9 0 0 1-18 0c0-5 3-9 9-17zM20 26a4 4 0 0 0 4-4',
  suguang: 'M20 34V14M11 34V22M29 34V22M20 8V6M6 13l2 2M34 13l-2 2',
  songye: 'M20 5l9 12h-5l7 10H9l7-10h-5zM20 27v8',
  tingyue: 'M6 34V16L20 6l14 10v18M13 34l7-11 7 11',
  wangyuan: 'M4 20c8-11 24-11 32 0-8 11-24 11-32 0zM15 20a5 5 0 1 0 10 0a5 5 0 1 0-10 0',
  xixing: 'M6 32h28M11 32a9 9 0 0 1 18 0M20 18V6M15 11l5-5 5 5',
  yuanqiao: 'M4 30h10l7-20 7 20h8',
  yunting: 'M12 30a8 8 0 0 1 0-16 10 10 0 0 1 19 3 7 7 0 0 1-2 13z',
  zhouchen: 'M5 24c4 12 26 12 30 0zM20 4l2 5 5 2-5 2-2 5-2-5-5-2 5-2z',
}

const landscape = (body: string): Picture => ({
  width: 100,
  height: 100,
  body: `<svg width="100" height="100" viewBox="0 0 48 48">${body}</svg>`,
})
const person = (background: string, coat: string, hair: string, long = false) =>
  landscape(
    `<path fill="${background}" d="M0 0h48v48H0z"/>${long ? `<path fill="${hair}" d="M13 21a11 11 0 0 1 22 0v15H13z"/>` : ''}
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

/** Colours of the sales staff's portraits. The lengths have no common divisor, so no two portraits are alike. */
const backgrounds = ['#F3E7D8', '#DFEAF2', '#E6EFE2', '#F0E4EA', '#E7E6F2']
const coats = ['#3F6C8C', '#8A5A3C', '#47705A', '#7A4658', '#39424E', '#A0643E', '#5A5F8A']
const hairs = ['#2B2F36', '#4A352B', '#1F2227']

/** Left edge, top edge and zoom of the photos that a dealer takes of a car. */
const views = {
  side: [0, 0, 1],
  front: [8, 62, 250 / 130],
  rear: [112, 62, 250 / 130],
  wheel: [8, 92, 3],
  lamp: [146, 88, 2.5],
}
const photo = (form: CarForm, color: string, view: keyof typeof views): Picture => {
  const [left, top, zoom] = views[view]
  return {
    width: 250,
    height: 167,
    body: `<g transform="scale(${zoom}) translate(${-(left ?? 0)} ${-(top ?? 0)})"><path fill="#D5DEE6" d="M0 0h250v167H0z"/><path fill="#BCC8D2" d="M18 22h214v72H18z"/>
      <path fill="#E8EEF3" d="M26 30h62v64H26zM94 30h62v64H94zM162 30h62v64h-62z"/><path fill="#9AA5AF" d="M0 104h250v63H0z"/><path fill="#B3BDC6" d="M0 104h250v4H0z"/>${car(form, color, 15, 53, 220)}</g>`,
  }
}

/** Interior of a car. */
const inside = (seat: string): Picture => ({
  width: 250,
  height: 167,
  body: `<path fill="#BFD3E4" d="M0 0h250v167H0z"/><path fill="#DCE8F1" d="M0 0h250v44H0z"/><path fill="#8FA7B8" d="M0 58l60-16 70 10 60-14 60 14v40H0z"/>
    <path fill="#1F242B" d="M0 0h26L8 78H0zM250 0h-20l14 78h6zM100 0h46l-6 18h-34z"/><path fill="#2B313A" d="M0 76c60-14 190-14 250 0v91H0z"/>
    <path fill="#3B434E" d="M0 90c60-12 190-12 250 0v10c-60-12-190-12-250 0z"/><rect x="112" y="72" width="58" height="38" rx="4" fill="#11151A"/><path fill="#1B89EE" d="M117 77h30v28h-30z"/><path fill="#5C6B7A" d="M151 77h14v8h-14zM151 89h14v16h-14z"/>
    <g fill="#1A1E24"><rect x="182" y="92" width="26" height="7" rx="2"/><rect x="214" y="94" width="26" height="7" rx="2"/></g><path fill="#20252C" d="M122 116h38l8 51h-54z"/><circle cx="141" cy="140" r="8" fill="#8B939C"/>
    <path fill="${seat}" d="M176 167c0-26 8-36 34-36s34 10 34 36zM0 167c0-20 10-30 30-30 8 0 14 2 18 6l4 24z"/>
    <circle cx="62" cy="118" r="39" fill="none" stroke="#14181D" stroke-width="9"/><path stroke="#14181D" stroke-width="9" fill="none" d="M24 116h76M62 120v36"/><circle cx="62" cy="118" r="12" fill="#2F3742"/>`,
})

// Icons of the workbench's tools. Its menu assigns them.
const tools = `
  address-book binoculars bookmark-simple briefcase buildings calculator calendar-check car-profile
  chart-bar chart-line-up chart-pie-slice chats-circle clipboard-text coins crosshair-simple currency-cny
  file-text folder-open footprints gear-six gift graduation-cap hand-coins handshake headset
  identification-card image list-checks medal megaphone newspaper note-pencil paper-plane-tilt phone-call qr-code
  quotes receipt scissors seal-percent share-network shield-check star steering-wheel storefront tag
  target ticket tree-structure trophy truck user-circle-gear user-plus users users-three video wallet
  warehouse`

/** Body types in the car filters. */
const bodies = ['squares-four', 'car-profile', 'jeep', 'van', 'flag-checkered', 'truck', 'bus']

const spring = { title: '春季现车专场', line: '一口价 · 三日到店', form: 'suv', color: paints.blue } as const
const shipping = {
  title: '跨省发车有专线',
  line: '沐弗物流 · 全程可查',
  form: 'mpv',
  color: paints.grey,
  background: '#E6EBE3',
} as const
const exchange = {
  title: '以旧换新季',
  line: '旧车估价 当天出价',
  form: 'hatch',
  color: paints.red,
  background: '#F5E7DC',
} as const

export const samples: Record<string, Picture> = {}
const add = (name: string, picture: Picture) => {
  samples[`/static/sample/${name}.png`] = picture
}

for (const icon of bodies) {
  add(`bodies/${icon}`, line(icon, 40))
  add(`bodies/${icon}-chosen`, line(icon, 40, 'var(--blue)'))
}
for (const form of carForms) {
  for (const [paint, color] of Object.entries(paints))
    add(`cars/${form}-${paint}`, { width: 220, height: 132, body: car(form, color, 6, 22, 208) })
}
const seats = { sedan: '#C9B79C', suv: '#2A2E35', mpv: '#8A5A3C', hatch: '#4A5058' }
const photographed: [CarForm, keyof typeof paints][] = [
  ['sedan', 'silver'],
  ['suv', 'grey'],
  ['mpv', 'blue'],
  ['hatch', 'red'],
]
for (const [form, paint] of photographed) {
  for (const view of ['side', 'front', 'rear', 'wheel', 'lamp'] as const)
    add(`photos/${form}-${paint}-${view}`, photo(form, paints[paint], view))
  add(`photos/${form}-${paint}-inside`, inside(seats[form]))
}
for (const [name, mark] of Object.entries(makers)) add(`brands/${name}`, strokes(mark))
for (const [name, face] of Object.entries(faces)) add(`faces/${name}`, face)
for (let index = 0; index < 21; index++) {
  const [background = '', coat = '', hair = ''] = [backgrounds, coats, hairs].map(
    (colours) => colours[index % colours.length],
  )
  add(`faces/staff-${index + 1}`, person(background, coat, hair, index % 2 === 0))
}
for (const icon of tools.trim().split(/\s+/)) add(`tools/${icon}`, tile(icon))

add('grades/gold', medal('金牌'))
add('faces/notices', tile('bell-ringing'))

add('ads/home-spring', advert(351, 124, spring))
add('ads/home-shipping', advert(351, 124, shipping))
add('ads/home-exchange', advert(351, 124, exchange))
add('ads/circle-exchange', advert(375, 158, exchange))
add('ads/mine-joint', advert(375, 85, joint))
add('ads/mine-shipping', advert(375, 85, shipping))
add('ads/full-spring', tallAdvert(spring))
