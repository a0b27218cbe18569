import { nextTick } from 'vue'
import { controlOf, DOUBLE_TAP, lastTap } from '../pages/last-tap'
import { opening } from '../pages/layers'
import { topPage } from '../pages/navigator'
import { withLoading, notice, showToast } from './feedback'
import { outdatedDataFor, refreshStale, tapTarget, waitUntil } from './page-data'

/**
 * The steps of every tap, in this order. A step that returns true keeps the tap from the page: it drops it, or repeats it
 * later.
 *
 * Before them, a page that has just opened ignores taps for a moment: `settle` in `pages/motion.css`. Popups take them
 * at once: `finishSlide`. After them, `forms/actionQueue` decides when an action is sent, and `pushPage` opens the same
 * page only once. Responses wait for a tap in progress: `afterTap`.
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

/**
 * Puts a sheet that is still sliding in where it will be. Users who know its rows tap before it has arrived, and would
 * hit another one.
 */
function finishSlide() {
  for (const sheet of document.querySelectorAll('.van-popup[class*="-enter-active"]'))
    for (const slide of sheet.getAnimations()) slide.finish()
}
window.addEventListener('pointerdown', finishSlide, { capture: true })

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

/** Whether this is the second half of a double tap whose first half has opened or closed something, such as a sheet. */
export const isSecondTap = (event: MouseEvent) =>
  opening.at >= lastTap.at && performance.now() - opening.at < DOUBLE_TAP && isNear(event, lastTap)

function dropSecondTap({ event }: Tap) {
  // Browsers count the clicks of a mouse, but not the taps of a finger.
  const isSingleClick = event.pointerType === 'mouse' && event.detail === 1
  return isPointer(event) && !isSingleClick && isSecondTap(event)
}

const isCover = (element: Element) => element.closest('[data-cover]') !== null

/** A loading indicator covers the page: repeats the tap once that has gone. */
function waitForCover({ event, hit }: Tap) {
  if (!isCover(hit)) return false
  const below = document.elementsFromPoint(event.clientX, event.clientY).find((element) => !isCover(element))
  const control = below && controlOf(below)
  if (control && !hasCausedCover(control))
    void repeat(
      control,
      waitUntil(() => !notice.value?.mask),
    )
  return true
}

/** Whether a tap on this control, or in a popup that it has opened, has caused the loading indicator. */
const hasCausedCover = (control: HTMLElement) => control === lastTap.control || control === topPage()?.tapped

/** The control still waits for the response to its last tap; see `withBusyButton`. */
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

/** Controls that don't use the page's data. */
const INDEPENDENT = '.back, [role="tab"]'
/** Controls that open a sheet filled with the page's data. */
const OPENS_SHEET = '[data-opens]'
/** Shown when a tap is dropped because its control has disappeared or its text has changed. */
export const CHANGED = '内容已更新，请核对后再操作'

/** The page shows outdated data: repeats the tap once that is reloaded. */
function waitForData({ hit }: Tap) {
  const page = topPage()
  if (!page || !isOnPage(hit) || hit.closest(INDEPENDENT)) return false
  // While an action of the page is in progress, `forms/actionQueue` delays the next one.
  if (page.isActing && !hit.closest(OPENS_SHEET)) return false
  const data = outdatedDataFor(page, hit)
  if (data.length > 0) void repeat(hit, withLoading(refreshStale(data)), CHANGED)
  return data.length > 0
}

const pending = new Set<HTMLElement>()

/**
 * Repeats a tap once `ready` resolves, unless something else has opened by then. If the control has changed, shows
 * `message` instead.
 */
async function repeat(control: HTMLElement, ready: Promise<boolean | void>, message = '') {
  if (pending.has(control)) return
  pending.add(control)
  const [page, tappedAt] = [topPage(), performance.now()]
  const { isUnchanged } = tapTarget(control)
  const isReady = await ready
  await nextTick()
  pending.delete(control)
  if (isReady === false || page !== topPage() || opening.at > tappedAt) return
  if (isUnchanged() && control.getClientRects().length > 0) control.click()
  else showToast({ title: message })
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
