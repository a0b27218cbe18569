import { pictureFile } from '@/runtime/device'
import { keepFile } from '@/runtime/device/local-files'

/** All measures are in the drawing's own units; a place is the upper left corner. */
interface Place {
  x: number
  y: number
  width: number
  height: number
}
type Ground = Place & { fill: string }
type Picture = Place & {
  /** Its address; nothing is drawn for an empty one. */
  picture: string
  /** Stands there when the first is empty or can't be had; without one the whole drawing fails then. */
  otherwise?: string
  /** With the corners of a head. */
  round?: boolean
}
interface Words {
  text: string
  x: number
  y: number
  size: number
  colour: string
  bold?: boolean
  /** Where it wraps, how far its lines stand apart, and after how many of them it ends. */
  width?: number
  line?: number
  lines?: number
}
export type Thing = Ground | Picture | Words

/** The path of a file on this phone, or why there is none, where a page knows more than that. */
export type Drawn = { data: string } | { failed: string }

/** Sharp on every phone; three times would take twice as long and as much room. */
const DENSITY = 2
const segments = new Intl.Segmenter('zh', { granularity: 'word' })

const fontOf = (size: number, bold = false) =>
  `${bold ? 600 : 400} ${size}px ${getComputedStyle(document.body).fontFamily}`

let ruler: CanvasRenderingContext2D | null = null
export function widthOf(text: string, size: number, bold = false): number {
  ruler ??= document.createElement('canvas').getContext('2d')
  if (!ruler) return 0
  ruler.font = fontOf(size, bold)
  return ruler.measureText(text).width
}

/** Chinese breaks anywhere; a number, a foreign word or an emoji stays whole, unless it is wider than a line. */
export function linesOf(text: string, size: number, width = Infinity, bold = false): string[] {
  const lines = ['']
  for (const { segment } of segments.segment(text)) {
    const breaks = /^\p{Script=Han}+$/u.test(segment) || widthOf(segment, size, bold) > width
    for (const piece of breaks ? segment : [segment]) {
      const last = lines.at(-1) ?? ''
      if (last && widthOf(last + piece, size, bold) > width) lines.push(piece)
      else lines[lines.length - 1] = last + piece
    }
  }
  return lines
}

/** The last line that has room gives two characters for the dots. */
export function cutAfter(count: number, lines: string[]): string[] {
  if (lines.length <= count) return lines
  const last = [...(lines[count - 1] ?? '')].slice(0, -2).join('')
  return [...lines.slice(0, count - 1), `${last}...`]
}

async function load(address: string): Promise<HTMLImageElement> {
  const picture = new Image()
  picture.src = URL.createObjectURL(await pictureFile(address))
  await picture.decode().finally(() => URL.revokeObjectURL(picture.src))
  return picture
}

async function pictureOf(thing: Thing): Promise<HTMLImageElement | undefined> {
  if (!('picture' in thing)) return undefined
  const { picture, otherwise } = thing
  if (picture && otherwise === undefined) return load(picture)
  const first = picture ? await load(picture).catch(() => undefined) : undefined
  return first ?? (otherwise ? load(otherwise) : undefined)
}

/**
 * Draws a poster, a card: things one over the other, on a canvas that nobody sees. It always ends, with the path of a
 * JPEG file or without one.
 */
export async function drawPicture(width: number, height: number, things: Thing[]): Promise<Drawn> {
  let pictures: Awaited<ReturnType<typeof pictureOf>>[]
  try {
    pictures = await Promise.all(things.map(pictureOf))
  } catch {
    return { failed: '' }
  }
  const canvas = document.createElement('canvas')
  canvas.width = width * DENSITY
  canvas.height = height * DENSITY
  const pen = canvas.getContext('2d')
  pen?.scale(DENSITY, DENSITY)
  for (const [index, thing] of things.entries()) if (pen) draw(pen, thing, pictures[index])
  const file = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', 0.92))
  // Phones have little room for canvases and clear them away late.
  canvas.width = canvas.height = 0
  return file ? { data: keepFile(file, 'poster.jpg') } : { failed: '' }
}

function draw(pen: CanvasRenderingContext2D, thing: Thing, picture?: HTMLImageElement) {
  if ('text' in thing) {
    const { text, x, y, size, colour, bold, width, line = size * 1.4, lines = Infinity } = thing
    pen.fillStyle = colour
    pen.font = fontOf(size, bold)
    // Letters stand in the middle of their line. Browsers differ in where a letter's top is, not in where it stands.
    const foot = y + (line - size) / 2 + size * 0.88
    for (const [index, words] of cutAfter(lines, linesOf(text, size, width, bold)).entries()) {
      pen.fillText(words, x, foot + index * line)
    }
  } else if ('fill' in thing) {
    pen.fillStyle = thing.fill
    pen.fillRect(thing.x, thing.y, thing.width, thing.height)
  } else if (picture) {
    const { x, y, width, height, round } = thing
    // A picture of other proportions is cut, not squeezed.
    const scale = Math.max(width / picture.width, height / picture.height)
    const [wide, high] = [picture.width * scale, picture.height * scale]
    pen.save()
    pen.beginPath()
    const corner = round ? width / 5 : 0
    pen.moveTo(x + corner, y)
    pen.arcTo(x + width, y, x + width, y + height, corner)
    pen.arcTo(x + width, y + height, x, y + height, corner)
    pen.arcTo(x, y + height, x, y, corner)
    pen.arcTo(x, y, x + width, y, corner)
    pen.clip()
    pen.drawImage(picture, x + (width - wide) / 2, y + (height - high) / 2, wide, high)
    pen.restore()
  }
}
