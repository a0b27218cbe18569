// npm run pictures            draws every picture of the table
// npm run pictures -- chat    only those with "chat" in their address
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { dirname, extname } from 'node:path'
import { losslessCompressPngSync } from '@napi-rs/image'
import { Resvg } from '@resvg/resvg-js'
import gif from 'gifenc'
import jpeg from 'jpeg-js'
import { drawFont } from './font'
import type { Picture } from './kinds'
import { fileOf, pictures } from './table'
import { recordVideos } from './videos'

const look = readFileSync('src/app/look.css', 'utf8')
const colorOf = (_: string, name: string) => {
  const value = look.match(new RegExp(`${name}:\\s*([^;]+);`))?.[1]
  if (!value) throw new Error(`look.css has no colour ${name}`)
  return value
}

const asSvg = ({ width, height }: Picture, body: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${body}</svg>`.replace(
    /var\((--[\w-]+)\)/g,
    colorOf,
  )

const render = (picture: Picture, body: string, background?: string) => {
  const { width, scale = 3 } = picture
  return new Resvg(asSvg(picture, body), {
    fitTo: { mode: 'width', value: Math.round(width * scale) },
    font: { loadSystemFonts: body.includes('<text') },
    background: background?.replace(/var\((--[\w-]+)\)/g, colorOf),
  }).render()
}

const asJpeg = (picture: Picture) => {
  const { pixels, width, height } = render(picture, picture.body, 'white')
  return jpeg.encode({ data: pixels, width, height }, 85).data
}

const asGif = (picture: Picture) => {
  const file = gif.GIFEncoder()
  for (const frame of picture.frames ?? [picture.body]) {
    const { pixels, width, height } = render(picture, frame, picture.background)
    const palette = gif.quantize(pixels, 32)
    file.writeFrame(gif.applyPalette(pixels, palette), width, height, { palette, delay: 350 })
  }
  file.finish()
  return file.bytes()
}

const encode = (address: string, picture: Picture) => {
  if (extname(address) === '.jpg') return asJpeg(picture)
  if (extname(address) === '.gif') return asGif(picture)
  // An SVG uses the fonts of the phone that shows it.
  if (extname(address) === '.svg')
    return asSvg(picture, picture.body)
      .replace(/\s*\n\s*/g, '')
      .replaceAll('Noto Sans CJK SC', 'sans-serif')
  // Icons have few colours: as a palette they take less than half the bytes.
  return losslessCompressPngSync(render(picture, picture.body).asPng())
}

const hasChinese = new Resvg(
  '<svg xmlns="http://www.w3.org/2000/svg"><text y="20" font-family="Noto Sans CJK SC">字</text></svg>',
)
if (!hasChinese.getBBox()) throw new Error('Pictures with words need the font Noto Sans CJK SC on this machine.')

const part = process.argv[2] ?? ''
const chosen = Object.entries(pictures).filter(([address]) => address.includes(part))
for (const [address, picture] of chosen) {
  const file = fileOf(address)
  mkdirSync(dirname(file), { recursive: true })
  writeFileSync(file, encode(address, picture))
}
console.log(`${chosen.length} pictures drawn`)
if ('/static/iconfont'.includes(part)) {
  drawFont()
  console.log('Icon font drawn')
}
if ('/static/sample/films'.includes(part)) {
  await recordVideos()
  console.log('Videos recorded')
}
