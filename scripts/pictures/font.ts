import { mkdirSync, writeFileSync } from 'node:fs'
import svg2ttf from 'svg2ttf'
import svgpath from 'svgpath'
import { iconMarkup } from '../icons'
import { glyphs } from './table'

// Fonts count upwards from the base line, drawings downwards from the top.
const [size, belowLine] = [1024, 128]
const outline = (icon: string) => {
  const paths = [...iconMarkup(icon).matchAll(/ d="([^"]+)"/g)].map(([, d]) => d).join('')
  return svgpath(paths)
    .scale(4, -4)
    .translate(0, size - belowLine)
    .round(1)
    .toString()
}

export const drawFont = () => {
  const drawn = Object.entries(glyphs).map(
    ([code, icon]) => `<glyph glyph-name="${icon}" unicode="&#x${code};" horiz-adv-x="${size}" d="${outline(icon)}"/>`,
  )
  const svg = `<svg xmlns="http://www.w3.org/2000/svg"><defs><font id="iconfont" horiz-adv-x="${size}">
    <font-face font-family="iconfont" units-per-em="${size}" ascent="${size - belowLine}" descent="${-belowLine}"/>
    <missing-glyph horiz-adv-x="${size}"/>${drawn.join('')}</font></defs></svg>`
  mkdirSync('public/static/iconfont', { recursive: true })
  // A fixed time stamp: the same table gives the same file.
  writeFileSync(
    'public/static/iconfont/iconfont.ttf',
    svg2ttf(svg, {
      ts: 0,
      copyright: 'Phosphor Icons, MIT License',
      description: 'Title bar icons',
      url: 'https://phosphoricons.com',
    }).buffer,
  )
}
