import { nextTick } from 'vue'
import { controlOf, DOUBLE_TAP, lastTap } from '../pages/last-tap'
import { opening } from '../pages/layers'
import { topPage } from '../pages/navigator'
import { withLoading, notice, showToast } from './feedback'
import { changedDataBehind, refreshStale, tapTarget, waitUntil } from './page-data'

/**
 * The steps of every tap, in this order. A step that returns true keeps the tap from the page: it drops it, or repeats it
 * later.
 *
 * Before them, a page that has just opened ignores taps for a moment: `settle` in `pages/motion.css`. After them,
 * `forms/actionQueue` decides when an action is sent, and `pushPage` opens the same page only once. Responses wait for a
 * tap in progress: `afterTap`.
 */
const steps = [dropAfterGesture, dropSecondTap, waitForCover, dropOnBusy, remember, waitForData]

interface Tap {
  event: PointerEvent
  /** The element under the finger; for an icon its button, as scripts can't click icons. */
  hit: HTMLElement
}

window.addEventListener(
  'click',
  (event) => {
    endTouch()
    const hit = event.target instanceof Element && event.target.closest<HTMLElement>(':not(svg, svg *)')
    if (!hit || !steps.some((step) => step({ event, hit }))) return
    event.preventDefault()
    event.stopImmediatePropagation()
  },
  { capture: true },
)

/** Clicks by a keyboard or by the app itself have no detail. */
const isPointer = ({ detail }: PointerEvent) => detail > 0

let isGesture = false
/** Drops the click with which a long press or a pull with the mouse ends. */
export const dropClick = () => void (isGesture = true)
window.addEventListener('pointerdown', () => (isGesture = false), { capture: true })

function dropAfterGesture({ event }: Tap) {
  return isGesture && isPointer(event)
}

/** In px. */
const SAME_SPOT = 44
const isNear = ({ clientX, clientY }: MouseEvent, { x, y }: { x: number; y: number }) =>
  Math.hypot(clientX - x, clientY - y) < SAME_SPOT

/** The second half of a double tap whose first half has opened or closed something there, such as a sheet. */
export const isSecondTap = (event: MouseEvent) =>
  opening.at >= lastTap.at && performance.now() - opening.at < DOUBLE_TAP && isNear(event, lastTap)

function dropSecondTap({ event }: Tap) {
  // Browsers count the clicks of a mouse, but not the taps of a finger.
  const isSingleClick = event.pointerType === 'mouse' && event.detail === 1
  return isPointer(event) && !isSingleClick && isSecondTap(event)
}

const isCover = (element: Element) => element.closest('[data-cover]') !== null
const uncovered = () => waitUntil(() => !notice.value?.mask)

/** A loading indicator covers the page: repeats the tap once that has gone. */
function waitForCover({ event, hit }: Tap) {
  if (!isCover(hit)) return false
  const below = document.elementsFromPoint(event.clientX, event.clientY).find((element) => !isCover(element))
  const control = below && controlOf(below)
  if (control && !broughtCover(control)) void repeat(control, uncovered())
  return true
}

/** The cover came with a tap on the same control, or in a popup that it has opened. */
const broughtCover = (control: HTMLElement) => control === lastTap.control || control === topPage()?.tapped

/** The control still waits for the answer to its last tap; see `withBusyButton`. */
function dropOnBusy({ hit }: Tap) {
  return controlOf(hit)?.getAttribute('aria-busy') === 'true'
}

const isOnPage = (element: Element) => element.closest('.page') !== null

function remember({ event, hit }: Tap) {
  lastTap.control = controlOf(hit)
  lastTap.at = performance.now()
  if (isPointer(event)) Object.assign(lastTap, { x: event.clientX, y: event.clientY })
  lastTap.isNow = true
  setTimeout(() => (lastTap.isNow = false))

  const page = topPage()
  // A tap in a popup belongs to the control that has opened that.
  if (page && isOnPage(hit) && !page.popups.value?.contains(hit)) page.tapped = lastTap.control ?? hit
  return false
}

/** Leads on without using the page's data. */
const HARMLESS = '.back, [role="tab"]'
/** Opens a sheet that is filled with the page's data. */
const OPENS = '[data-opens]'
/** Said when a tap was dropped because its control has gone or says something else. */
export const CHANGED = '内容已更新，请核对后再操作'

/** The page shows outdated data: repeats the tap once that is reloaded. */
function waitForData({ hit }: Tap) {
  const page = topPage()
  if (!page || !isOnPage(hit) || hit.closest(HARMLESS)) return false
  // While an action of the page is under way, `forms/actionQueue` lets the next one wait.
  if (page.isActing && !hit.closest(OPENS)) return false
  const data = changedDataBehind(page, hit)
  if (data.length > 0) void repeat(hit, withLoading(refreshStale(data)), CHANGED)
  return data.length > 0
}

const waiting = new Set<HTMLElement>()

/** Repeats a tap once `ready`, unless something has opened by then or the thing says something else. */
async function repeat(thing: HTMLElement, ready: Promise<boolean | void>, changed = '') {
  if (waiting.has(thing)) return
  waiting.add(thing)
  const [page, since] = [topPage(), performance.now()]
  const { isUnchanged } = tapTarget(thing)
  const isReady = await ready
  await nextTick()
  waiting.delete(thing)
  if (isReady === false || page !== topPage() || opening.at > since) return
  if (isUnchanged() && thing.getClientRects().length > 0) thing.click()
  else showToast({ title: changed })
}

/** In ms. A finger that rests longer isn't about to tap. */
const LONGEST_TAP = 500
/** The last touch. `at` is -Infinity once it can't become a tap any more, such as after a scroll, pull or swipe. */
const touch = { x: 0, y: 0, at: -Infinity }
const endTouch = () => void (touch.at = -Infinity)
const beginTouch = ({ clientX: x, clientY: y }: PointerEvent) => Object.assign(touch, { x, y, at: performance.now() })
window.addEventListener('pointerdown', beginTouch, { capture: true })
window.addEventListener('pointermove', (event) => isNear(event, touch) || endTouch(), { capture: true })
window.addEventListener('pointercancel', endTouch, { capture: true })

/**
 * Resolves once no finger is tapping. New content could move another control under it, and iOS drops a tap if a new
 * control has appeared since the finger came down.
 */
export async function afterTap() {
  while (performance.now() - touch.at < LONGEST_TAP) await new Promise((done) => setTimeout(done, 30))
}
