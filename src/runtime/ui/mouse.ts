import { turnColumn } from '../pages/arrows'
import { dropClick } from './taps'

/**
 * Touch emulation: a mouse can pull, swipe and drag like a finger. Only for browsers without touch, as the controls
 * listen to nothing else.
 */

/** Here, a mouse selects text or is supported already. */
const OWN = 'input, textarea, [contenteditable=true], [draggable=true], .image-cropper, iframe'
/** Distance in px up to which a mouse movement still counts as a click. */
const UNDECIDED = 12
/** Distance of the mouse wheel that turns a picker by one row. */
const NOTCH = 40

interface Pull {
  on: Element
  from: MouseEvent
  /** The element under the mouse that scrolls sideways, and its position at the start. */
  strip?: { box: HTMLElement; left: number }
  hasMoved: boolean
}

let pull: Pull | undefined

function touch(type: 'touchstart' | 'touchmove' | 'touchend', { on }: Pull, at: MouseEvent) {
  const { clientX, clientY, pageX, pageY, screenX, screenY } = at
  const finger = { identifier: 0, target: on, clientX, clientY, pageX, pageY, screenX, screenY }
  const touches = type === 'touchend' ? [] : [finger]
  const event = new Event(type, { bubbles: true, cancelable: true })
  on.dispatchEvent(Object.assign(event, { touches, targetTouches: touches, changedTouches: [finger] }))
}

function stripAround(element: Element): Pull['strip'] {
  for (let box: Element | null = element; box instanceof HTMLElement; box = box.parentElement)
    if (box.scrollWidth > box.clientWidth && /auto|scroll/.test(getComputedStyle(box).overflowX))
      return { box, left: box.scrollLeft }
}

const listen = <Name extends keyof WindowEventMap>(name: Name, run: (event: WindowEventMap[Name]) => void) =>
  window.addEventListener(name, run, { capture: true, passive: false })

function endDrag(event: MouseEvent): boolean {
  if (!pull) return false
  const { strip, hasMoved } = pull
  touch('touchend', pull, event)
  if (strip) strip.box.style.scrollSnapType = ''
  pull = undefined
  return hasMoved
}

export function followMouse() {
  listen('mousedown', (event) => {
    const on = event.target
    if (event.button !== 0 || !(on instanceof Element) || on.closest(OWN)) return
    pull = { on, from: event, strip: stripAround(on), hasMoved: false }
    touch('touchstart', pull, event)
  })

  listen('mousemove', (event) => {
    // Over a system menu, the release of the button wasn't reported.
    if (event.buttons === 0) endDrag(event)
    if (!pull) return
    const aside = event.clientX - pull.from.clientX
    if (!pull.hasMoved && Math.hypot(aside, event.clientY - pull.from.clientY) < UNDECIDED) return
    pull.hasMoved = true
    touch('touchmove', pull, event)
    if (!pull.strip) return
    pull.strip.box.style.scrollSnapType = 'none'
    pull.strip.box.scrollLeft = pull.strip.left - aside
  })

  listen('mouseup', (event) => {
    if (endDrag(event)) dropClick()
  })

  // Otherwise, the mouse would drag a picture out of the page.
  listen('dragstart', (event) => {
    if (event.target instanceof Element && !event.target.closest(OWN)) event.preventDefault()
  })

  let turned = 0
  listen('wheel', (event) => {
    const column = event.target instanceof Element && event.target.closest('.van-picker-column')
    if (!column) return
    event.preventDefault()
    turned += event.deltaY
    if (Math.abs(turned) < NOTCH) return
    turnColumn(column, Math.sign(turned))
    turned = 0
  })
}
