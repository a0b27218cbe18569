// Templates for the app's pictures. Sizes are in px on a screen 375 px wide. Colours may be CSS variables, read from
// look.css.
import { Resvg } from '@resvg/resvg-js'
import { iconMarkup } from '../icons'

export interface Picture {
  width: number
  height: number
  body: string
  /** Frames of an animation, and its background colour. */
  frames?: string[]
  background?: string
  /** Pixels drawn for each px; 3 by default. */
  scale?: number
}

interface Place {
  x?: number
  y?: number
  width: number
  height?: number
  color?: string
}

/**
 * Returns an icon for use inside a larger picture. The name includes the weight: `truck`, `truck-bold`, `truck-fill`.
 */
export const icon = (
  name: string,
  { x = 0, y = 0, width, height = width, color = 'white' }: Place,
  box = '0 0 256 256',
) =>
  `<svg x="${x}" y="${y}" width="${width}" height="${height}" viewBox="${box}" color="${color}" fill="currentColor">${iconMarkup(name)}</svg>`

const centred = (name: string, size: number, share: number, color: string) =>
  icon(name, { x: (size * (1 - share)) / 2, y: (size * (1 - share)) / 2, width: size * share, color })

export const svgText = (text: string, x: number, y: number, size: number, color = 'white', more = '') =>
  `<text x="${x}" y="${y}" font-size="${size}" fill="${color}" font-family="Noto Sans CJK SC" ${more}>${text}</text>`

export const bold = 'font-weight="700"'
export const middle = 'text-anchor="middle"'

/** Chinese characters are as wide as they are high, figures and Latin letters a little more than half. */
export const textWidth = (text: string, size: number) =>
  [...text].reduce((sum, char) => sum + (char > '\u2e80' ? size : size * 0.58), 0)

/** Icon without a background, for bars, rows and menus. */
export const line = (name: string, size = 24, color = 'var(--text-2)'): Picture => ({
  width: size,
  height: size,
  body: icon(name, { width: size, color }),
})

/** Icon without its margin, scaled to the given size. */
export const fitted = (name: string, width: number, height: number, color = 'var(--text-2)'): Picture => {
  const ink = new Resvg(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 256 256">${iconMarkup(name)}</svg>`,
  ).getBBox()
  if (!ink) throw new Error(`The icon ${name} is empty`)
  return { width, height, body: icon(name, { width, height, color }, `${ink.x} ${ink.y} ${ink.width} ${ink.height}`) }
}

/** Icon on a soft square, for tools. */
export const tile = (name: string, size = 46): Picture => ({
  width: size,
  height: size,
  body: `<rect width="${size}" height="${size}" rx="${size * 0.3}" fill="var(--blue-soft)"/>${centred(`${name}-duotone`, size, 0.6, 'var(--blue)')}`,
})

/** Icon on a disc, for payment, sharing and results. */
export const disc = (name: string, size: number, color = 'var(--blue)'): Picture => ({
  width: size,
  height: size,
  body: `<circle cx="${size / 2}" cy="${size / 2}" r="${size / 2}" fill="${color}"/>${centred(`${name}-bold`, size, 0.52, 'white')}`,
})

/** Placeholder for a missing picture. */
export const standIn = (name: string, background = '#E3E8ED', color = '#9FAEBD'): Picture => ({
  width: 100,
  height: 100,
  body: `<rect width="100" height="100" fill="${background}"/>${centred(name, 100, 0.62, color)}`,
})

/** Status stamp such as 已成交, shown over a row. More than three characters take two lines. */
export const stamp = (text: string, color = 'var(--text-3)'): Picture => {
  const cut = text.length > 3 ? Math.ceil(text.length / 2) : text.length
  const lines = [text.slice(0, cut), text.slice(cut)].filter(Boolean)
  const rows = lines.map((row, i) =>
    svgText(row, 32, lines.length > 1 ? 30 + i * 15 : 37, lines.length > 1 ? 13 : 14, color, `${bold} ${middle}`),
  )
  return {
    width: 64,
    height: 64,
    body: `<g transform="rotate(-15 32 32)"><g fill="none" stroke="${color}"><circle cx="32" cy="32" r="30" stroke-width="2"/><circle cx="32" cy="32" r="26"/></g>${rows.join('')}</g>`,
  }
}

/** Small text badge, as high as the badges that pages write themselves. */
export const mark = (text: string, color = 'var(--blue-ink)', background = 'var(--blue-soft)'): Picture => {
  const width = textWidth(text, 11) + 10
  return {
    width,
    height: 18,
    body: `<rect width="${width}" height="18" rx="4" fill="${background}"/>${svgText(text, width / 2, 13, 11, color, middle)}`,
  }
}

/** Badge with a store's level. */
export const medal = (text: string): Picture => {
  const width = textWidth(text, 11) + 24
  return {
    width,
    height: 18,
    body: `<rect width="${width}" height="18" rx="4" fill="var(--price-soft)"/>${icon('medal-fill', { x: 5, y: 3, width: 12, color: 'var(--price-ink)' })}${svgText(text, 19, 13, 11, 'var(--price-ink)', bold)}`,
  }
}

/** Label in the upper left corner of a card. */
export const corner = (text: string, background = 'var(--blue-ink)'): Picture => {
  const width = textWidth(text, 11) + 16
  return {
    width,
    height: 20,
    body: `<path d="M0 0h${width}v12a8 8 0 0 1-8 8H0z" fill="${background}"/>${svgText(text, width / 2, 14, 11, 'white', middle)}`,
  }
}

/** Picture of an empty state. The small disc shows the reason: no data, no results or an error. */
export const empty = (name: string, why: string): Picture => {
  const [ink, size, share] = ['#7C93AB', 110, 0.58]
  const shade = iconMarkup(`${name}-duotone`).match(/<path[^>]*opacity="0.2"[^>]*>/)?.[0] ?? ''
  const at = (size * (1 - share)) / 2
  return {
    width: size,
    height: size,
    body: `<circle cx="55" cy="55" r="55" fill="#EDF2F7"/>
      <svg x="${at}" y="${at}" width="${size * share}" height="${size * share}" viewBox="0 0 256 256" color="${ink}" fill="currentColor">${shade}${iconMarkup(`${name}-thin`)}</svg>
      <circle cx="86" cy="27" r="17" fill="#EDF2F7"/><circle cx="86" cy="27" r="14" fill="${ink}"/>${icon(`${why}-bold`, { x: 78, y: 19, width: 16 })}`,
  }
}

/** Slide of the first-run guide: its subject in front of a card of the app. */
export const slide = (name: string, above: string): Picture => ({
  width: 280,
  height: 280,
  body: `<circle cx="140" cy="146" r="126" fill="var(--blue-soft)"/>
    <rect x="72" y="62" width="152" height="176" rx="16" fill="white"/>
    <rect x="92" y="84" width="72" height="10" rx="5" fill="#D5DDE6"/>
    <g fill="#E8EDF2"><rect x="92" y="106" width="112" height="8" rx="4"/><rect x="92" y="124" width="96" height="8" rx="4"/><rect x="148" y="186" width="56" height="8" rx="4"/></g>
    <rect x="148" y="206" width="44" height="12" rx="6" fill="var(--price)"/>
    <rect x="36" y="142" width="96" height="96" rx="26" fill="var(--blue)"/>${icon(`${name}-duotone`, { x: 54, y: 160, width: 60 })}
    <circle cx="222" cy="66" r="30" fill="var(--blue-soft)"/><circle cx="222" cy="66" r="25" fill="var(--blue-ink)"/>${icon(`${above}-bold`, { x: 208, y: 52, width: 28 })}`,
})

/** Speaker of a voice message, animated while it plays. `background` is the colour of the bubble. */
export const speaker = (color: string, background: string, mirrored: boolean, playing = false): Picture => {
  const state = (name: string) => {
    const body = icon(`${name}-fill`, { width: 20, color })
    return mirrored ? `<g transform="translate(20) scale(-1 1)">${body}</g>` : body
  }
  const whole = state('speaker-high')
  return {
    width: 20,
    height: 20,
    body: whole,
    background,
    frames: playing ? [state('speaker-none'), state('speaker-low'), whole] : undefined,
  }
}
