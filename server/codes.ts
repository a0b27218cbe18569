import { renderSVG } from 'uqr'
import type { World } from './world'

/** Creates a QR code and returns the URL of its picture. */
export function codePicture(world: World, name: string, text: string): string {
  const path = `codes/${name}.svg`
  if (!world.uploads.has(path)) world.uploads.set(path, { type: 'image/svg+xml', content: renderSVG(text) })
  return `/uploads/${path}`
}
