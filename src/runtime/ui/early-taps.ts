import { nextTick, watch } from 'vue'
import { lastTapped } from '../pages/focus'
import { opening } from '../pages/layers'
import { DOUBLE_TAP } from '../pages/double-tap'
import { topPage } from '../pages/navigator'
import type { Page } from '../pages/page'
import { covered, notice, showToast } from './feedback'
import type { Listing } from './paging'
import { changedOn, readAgain, until } from './readings'

/*
 * What becomes of a tap, in this order. Each step may drop it, or let it wait.
 *
 * 1. For a moment, a page that has just come takes none: `settle` in `pages/motion.css`.
 * 2. The second half of a double tap is dropped where the first has opened something over the page: `dropSecond`.
 * 3. On a cover it waits until that has gone: `tapLater`.
 * 4. On what is pressed already it is dropped: `pressed`.
 * 5. On a record or rows that have changed it waits until they are read anew: `holdTap`, `holdRowTap`.
 * 6. An action drops it if the same is under way, and waits for what it depends on: `forms/actionQueue`.
 * 7. Two of them open a page only once: `pushPage`.
 */

/** In px: two taps that are no farther apart are meant for the same thing. */
const SPOT = 44
let last = { x: 0, y: 0 }

/** Whether the first half of a double tap has opened something over the page. What doesn't wait for the click asks itself. */
export const isSecond = ({ clientX, clientY }: MouseEvent) =>
  Math.hypot(clientX - last.x, clientY - last.y) < SPOT && performance.now() - opening.at < DOUBLE_TAP

/** It would close a sheet by its mask, or choose what nobody has read yet. */
function dropSecond(event: PointerEvent) {
  const { clientX: x, clientY: y, detail, pointerType } = event
  // No finger, but a keyboard or the app itself.
  if (detail === 0) return
  // The browser counts the clicks of a mouse, but not the taps of a finger.
  const isDropped = isSecond(event) && (pointerType !== 'mouse' || detail > 1)
  last = { x, y }
  if (isDropped) {
    event.preventDefault()
    event.stopImmediatePropagation()
  } else opening.at = -Infinity
}
window.addEventListener('click', dropSecond, { capture: true })

/** These lead on without touching what the page shows. */
const HARMLESS = '.back, [role="tab"]'
/** Opens a sheet that goes by what the page says, and waits for a changed record also while an action is under way. */
const OPENS = '[data-opens]'
const TAPPED = 'button, a, .press, [role="button"], [role="switch"]'
/** What was tapped is no longer there, or says something else. */
export const CHANGED = '内容已更新，请核对后再操作'

/** Tells later on whether it still says the same. */
function sameWords(thing: HTMLElement) {
  const { textContent } = thing
  return () => thing.isConnected && thing.textContent === textContent
}

/** A tap on an icon is meant for its button. */
function thingHit({ target }: Event) {
  const hit = target instanceof Element ? target : undefined
  return hit?.closest<HTMLElement>(':not(svg, svg *)') ?? undefined
}

let isHolding = false

/** Stops a tap until what it stands on has been read. It counts if what it hit says the same then. */
async function hold(event: Event, page: Page, reading: () => Promise<void>, isOld: () => boolean) {
  const target = thingHit(event)
  event.preventDefault()
  event.stopPropagation()
  if (isHolding || !target) return
  isHolding = true
  const stands = sameWords(target)
  await covered(reading())
  isHolding = false
  // Why something could not be read has been said. A user who has left the page doesn't want it any more.
  if (isOld() || !page.visible.value) return
  if (stands()) target.click()
  else showToast({ title: CHANGED })
}

/**
 * A tap on a page whose record has changed waits until that is read anew. What an action of the page itself has changed
 * needs no such tap: that action sees to it.
 */
export function holdTap(page: Page, event: Event) {
  const target = thingHit(event)
  if (!target) return
  // A popup goes; what has opened it stays.
  if (!page.popups.value?.contains(target)) page.tapped = target.closest<HTMLElement>('button, a') ?? target
  const isOld = () => changedOn(page).length > 0
  const isSeenTo = page.isActing && !target.closest(OPENS)
  if (isSeenTo || !isOld() || target.closest(HARMLESS)) return
  void hold(event, page, () => readAgain(changedOn(page)), isOld)
}

/** A tap on rows in whose place others are being read waits for those. */
export function holdRowTap(event: Event, rows: Pick<Listing<unknown>, 'stale' | 'failed'>) {
  const page = topPage()
  if (!rows.stale || !page || page.isActing) return
  void hold(
    event,
    page,
    () => until(() => !rows.stale),
    () => rows.failed !== '',
  )
}

/** What was tapped before the page was covered. */
let before: { thing: Element | undefined; at: number } = { thing: undefined, at: 0 }
watch(
  () => notice.value?.mask,
  () => (before = { thing: lastTapped(), at: performance.now() }),
  { flush: 'sync' },
)

function thingAt({ clientX, clientY }: MouseEvent) {
  const under = document.elementsFromPoint(clientX, clientY).find((element) => !element.closest('.notice'))
  return under?.closest<HTMLElement>(TAPPED)
}

/** The second half of a double tap: on the same thing, or on a dialog that the first half has closed. */
function isAgain(thing: HTMLElement) {
  const isSame = thing === before.thing || thing === topPage()?.tapped
  return isSame || (!before.thing?.isConnected && performance.now() - before.at < DOUBLE_TAP)
}

const waiting = new Set<HTMLElement>()

/** A tap on a cover counts once that has gone, if what lies there is the same and says the same then. */
export async function tapLater(event: MouseEvent) {
  const thing = thingAt(event)
  if (!thing || waiting.has(thing) || isAgain(thing)) return
  const stands = sameWords(thing)
  waiting.add(thing)
  await until(() => !notice.value?.mask)
  await nextTick()
  waiting.delete(thing)
  if (stands() && thingAt(event) === thing) thing.click()
}
