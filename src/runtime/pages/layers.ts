import type { InjectionKey, Ref } from 'vue'
import { moveFocus } from './focus'
import { releaseFocus } from './keys'
import { lastTap } from './last-tap'

interface Layer {
  close: () => void
  /** Id of the page that it belongs to; undefined for dialogs and other layers of the app. */
  page?: number
}

const layers: Layer[] = []

/** Tells the content of a popup whether the popup is open. */
export const popupKey: InjectionKey<Ref<boolean>> = Symbol('popup')

/** Time when a layer or a sheet page last opened over the page, or of the last tap that closed one. */
export const opening = { at: -Infinity }
export const noteOpening = () => void (opening.at = performance.now())
export const noteClosing = () => void (opening.at = Math.max(opening.at, lastTap.at))

/**
 * Registers a popup or dialog while it is open, so that the back key closes it first. Returns a function that removes
 * it.
 */
export function openLayer(close: () => void, page?: number): () => void {
  noteOpening()
  const layer = { close, page }
  layers.push(layer)
  const opener = lastTap.control
  // The new layer may still be inert, if the focus was kept in another popup.
  releaseFocus()
  return () => {
    noteClosing()
    releaseFocus()
    moveFocus(opener)
    const at = layers.indexOf(layer)
    if (at >= 0) layers.splice(at, 1)
  }
}

export function closeTopLayer(topPage: number | undefined): boolean {
  const layer = layers.findLast((open) => open.page === undefined || open.page === topPage)
  layer?.close()
  return layer !== undefined
}
