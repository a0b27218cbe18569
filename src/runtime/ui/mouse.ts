import { turnColumn } from '../pages/arrows'
import { dropClick } from './taps'

/**
 * Touch emulation: a mouse can pull, swipe and drag like a finger. Only for browsers without touch, as the controls
 * listen to nothing else.
 */

/** Here, a mouse selects text or is supported already. */
const EXCLUDED = 'input, textarea, [contenteditable=true], [draggable=true], .image-cropper, iframe'
/** Distance in px up to which a mouse movement still counts as a click. */
const TOLERANCE = 12
/** Distance of the mouse wheel that turns a picker by one row. */
const WHEEL_STEP = 40

interface Drag {
  on: Element
  start: MouseEvent
  /** The element under the mouse that scrolls sideways, and its position at the start. */
  strip?: { box: HTMLElement; left: number }
  hasMoved: boolean
}

let drag: Drag | undefined

function touch(type: 'touchstart' | 'touchmove' | 'touchend', { on }: Drag, at: MouseEvent) {
  const { clientX, clientY, pageX, pageY, screenX, screenY } = at
  const finger = { identifier: 0, target: on, clientX, clientY, pageX, pageY, screenX, screenY }
  const touches = type === 'touchend' ? [] : [finger]
  const event = new Event(type, { bubbles: true, cancelable: true })
  on.dispatchEvent(Object.assign(event, { touches, targetTouches: touches, changedTouches: [finger] }))
}

function stripAround(element: Element): Drag['strip'] {
  for (let box: Element | null = element; box instanceof HTMLElement; box = box.parentElement)
    if (box.scrollWidth > box.clientWidth && /auto|scroll/.test(getComputedStyle(box).overflowX))
      return { box, left: box.scrollLeft }
}

const listen = <Name extends keyof WindowEventMap>(name: Name, run: (event: WindowEventMap[Name]) => void) =>
  window.addEventListener(name, run, { capture: true, passive: false })

function endDrag(event: MouseEvent): boolean {
  if (!drag) return false
  const { strip, hasMoved } = drag
  touch('touchend', drag, event)
  if (strip) strip.box.style.scrollSnapType = ''
  drag = undefined
  return hasMoved
}

export function followMouse() {
  listen('mousedown', (event) => {
    const on = event.target
    if (event.button !== 0 || !(on instanceof Element) || on.closest(EXCLUDED)) return
    drag = { on, start: event, strip: stripAround(on), hasMoved: false }
    touch('touchstart', drag, event)
  })

  listen('mousemove', (event) => {
    // Over a system menu, the release of the button wasn't reported.
    if (event.buttons === 0) endDrag(event)
    if (!drag) return
    const movedX = event.clientX - drag.start.clientX
    if (!drag.hasMoved && Math.hypot(movedX, event.clientY - drag.start.clientY) < TOLERANCE) return
    drag.hasMoved = true
    touch('touchmove', drag, event)
    if (!drag.strip) return
    drag.strip.box.style.scrollSnapType = 'none'
    drag.strip.box.scrollLeft = drag.strip.left - movedX
  })

  listen('mouseup', (event) => {
    if (endDrag(event)) dropClick()
  })

  // Otherwise, the mouse would drag a picture out of the page.
  listen('dragstart', (event) => {
    if (event.target instanceof Element && !event.target.closest(EXCLUDED)) event.preventDefault()
  })

  let turned = 0
  listen('wheel', (event) => {
    const column = event.target instanceof Element && event.target.closest('.van-picker-column')
    if (!column) return
    event.preventDefault()
    turned += event.deltaY
    if (Math.abs(turned) < WHEEL_STEP) return
    turnColumn(column, Math.sign(turned))
    turned = 0
  })
}
