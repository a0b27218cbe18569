import type { InjectionKey, Ref } from 'vue'
import { leadTo } from './focus'
import { freeKeyboard } from './keys'
import { lastTap } from './last-tap'

interface Layer {
  close: () => void
  /** The page that the layer belongs to; dialogs and other layers of the whole app have none. */
  page?: number
}

const layers: Layer[] = []

/** For what stands in a popup: whether that is open. */
export const popupKey: InjectionKey<Ref<boolean>> = Symbol('popup')

/** When something last opened over the page, a layer or a low page; or when a tap last closed something there. */
export const opening = { at: -Infinity }
export const noteOpening = () => void (opening.at = performance.now())

/** Whatever lies over a page registers here while it is open, so that the back key closes it first. */
export function openLayer(close: () => void, page?: number): () => void {
  noteOpening()
  const layer = { close, page }
  layers.push(layer)
  const opener = lastTap.control
  // What opens now may have been closed to the keyboard while another popup held it.
  freeKeyboard()
  return () => {
    opening.at = Math.max(opening.at, lastTap.at)
    freeKeyboard()
    leadTo(opener)
    const at = layers.indexOf(layer)
    if (at >= 0) layers.splice(at, 1)
  }
}

export function closeTopLayer(topPage: number | undefined): boolean {
  const layer = layers.findLast((open) => open.page === undefined || open.page === topPage)
  layer?.close()
  return layer !== undefined
}
