import { turnColumn } from '../pages/arrows'
import { dropClick } from './taps'

/**
 * A computer's mouse does what a finger does: it pulls, swipes and draws aside (touch emulation). Only for browsers
 * without touch: the controls hear nothing else.
 */

/** Here a mouse marks text, or is understood already. */
const OWN = 'input, textarea, [contenteditable=true], [draggable=true], .image-cropper, iframe'
/** Until a mouse has gone this far, it only clicks: not every hand is steady. */
const UNDECIDED = 12
/** The way of the wheel that turns a picker by one row. */
const NOTCH = 40

interface Pull {
  on: Element
  from: MouseEvent
  /** What scrolls sideways under the mouse, and where it stood. */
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

/** Tells whether it was a pull at all. */
function letGo(event: MouseEvent): boolean {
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
    // Over a menu of the system, nobody has heard the button come up.
    if (event.buttons === 0) letGo(event)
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
    if (letGo(event)) dropClick()
  })

  // A picture would come off the page.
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
