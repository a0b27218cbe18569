import type { Directive } from 'vue'
import { haptic } from '../device'
import { dropClick } from './taps'

const DURATION = 500
/** Movement in px that is allowed, as a resting finger is never quite still. */
const TOLERANCE = 10

/** In text fields, phones use a long press to select and paste text. */
const isField = ({ target }: Event) => target instanceof HTMLElement && target.matches('input, textarea')

type Handler = (event: PointerEvent) => void
const handlers = new WeakMap<HTMLElement, Handler>()

/**
 * Runs after half a second of pressing. The tap then doesn't count as a click.
 *
 * @example
 * <button v-long-press="showMenu" @click="open">
 */
export const vLongPress: Directive<HTMLElement, Handler> = {
  created(element, { value }) {
    handlers.set(element, value)
    element.style.setProperty('user-select', 'none')
    element.style.setProperty('-webkit-user-select', 'none')
    element.style.setProperty('-webkit-touch-callout', 'none')
    let timer: ReturnType<typeof setTimeout> | undefined
    let start = { x: 0, y: 0 }
    const stop = () => clearTimeout(timer)

    element.addEventListener('pointerdown', (event) => {
      stop()
      if (event.button !== 0 || isField(event)) return
      start = { x: event.clientX, y: event.clientY }
      timer = setTimeout(() => {
        if (!element.isConnected) return
        // Some phones end a long press with a click, which would land on the sheet that has opened under the finger.
        dropClick()
        haptic()
        handlers.get(element)?.(event)
      }, DURATION)
    })
    element.addEventListener('pointermove', ({ clientX, clientY }) => {
      if (Math.hypot(clientX - start.x, clientY - start.y) > TOLERANCE) stop()
    })
    for (const end of ['pointerup', 'pointercancel', 'pointerleave']) element.addEventListener(end, stop)
    // The phone's context menu would interrupt the touch.
    element.addEventListener('contextmenu', (event) => isField(event) || event.preventDefault())
  },
  updated: (element, { value }) => void handlers.set(element, value),
}
