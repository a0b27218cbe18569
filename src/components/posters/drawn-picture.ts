import { pictureFile } from '@/runtime/device'
import { createLocalPath } from '@/runtime/device/local-files'

/** Upper left corner and size, in the drawing's own units. */
interface Place {
  x: number
  y: number
  width: number
  height: number
}
type Rectangle = Place & { fill: string }
type Picture = Place & {
  /** URL; nothing is drawn if it is empty. */
  picture: string
  /** Replaces a picture that is missing or fails to load. If undefined, a failure cancels the whole drawing. */
  otherwise?: string
  /** Rounds the corners, as for avatars. */
  round?: boolean
}
interface DrawnText {
  text: string
  x: number
  y: number
  size: number
  colour: string
  bold?: boolean
  /** Width at which the text wraps, line height, and maximum number of lines. */
  width?: number
  line?: number
  lines?: number
}
export type Shape = Rectangle | Picture | DrawnText

/** The path of a local file, or the reason for a failure; empty if unknown. */
export type Drawn = { data: string } | { failed: string }

/** Sharp on all phones. With 3, a drawing would take twice the time and space. */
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

/**
 * Wraps a text. Chinese breaks anywhere. Numbers, foreign words and emoji stay whole, unless they are wider than a
 * line.
 */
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

/** Limits a text to `count` lines. If it is longer, dots replace the last two characters. */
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

async function pictureOf(shape: Shape): Promise<HTMLImageElement | undefined> {
  if (!('picture' in shape)) return undefined
  const { picture, otherwise } = shape
  if (picture && otherwise === undefined) return load(picture)
  const first = picture ? await load(picture).catch(() => undefined) : undefined
  return first ?? (otherwise ? load(otherwise) : undefined)
}

/** Draws shapes on top of each other into a JPEG file, such as a poster. Failures are returned, never thrown. */
export async function drawPicture(width: number, height: number, shapes: Shape[]): Promise<Drawn> {
  let pictures: Awaited<ReturnType<typeof pictureOf>>[]
  try {
    pictures = await Promise.all(shapes.map(pictureOf))
  } catch {
    return { failed: '' }
  }
  const canvas = document.createElement('canvas')
  canvas.width = width * DENSITY
  canvas.height = height * DENSITY
  const pen = canvas.getContext('2d')
  pen?.scale(DENSITY, DENSITY)
  for (const [index, shape] of shapes.entries()) if (pen) draw(pen, shape, pictures[index])
  const file = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', 0.92))
  // Frees the memory at once: phones have little for canvases, and clean it up late.
  canvas.width = canvas.height = 0
  return file ? { data: createLocalPath(file, 'poster.jpg') } : { failed: '' }
}

function draw(pen: CanvasRenderingContext2D, shape: Shape, picture?: HTMLImageElement) {
  if ('text' in shape) {
    const { text, x, y, size, colour, bold, width, line = size * 1.4, lines = Infinity } = shape
    pen.fillStyle = colour
    pen.font = fontOf(size, bold)
    // Centres the text in its line. Uses the baseline, as browsers differ in the position of a font's top.
    const foot = y + (line - size) / 2 + size * 0.88
    for (const [index, row] of cutAfter(lines, linesOf(text, size, width, bold)).entries()) {
      pen.fillText(row, x, foot + index * line)
    }
  } else if ('fill' in shape) {
    pen.fillStyle = shape.fill
    pen.fillRect(shape.x, shape.y, shape.width, shape.height)
  } else if (picture) {
    const { x, y, width, height, round } = shape
    // Pictures with other proportions are cropped, not distorted.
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
