import { nextTick, watch } from 'vue'
import { lastTapped } from '../pages/focus'
import { topPage } from '../pages/navigator'
import type { Page } from '../pages/page'
import { covered, notice } from './feedback'
import { changedOn, readAgain, until } from './readings'

/** Two taps within this time are one. */
export const DOUBLE_TAP = 400
/** These lead on without touching what the page shows. */
const HARMLESS = '.back, [role="tab"]'
const TAPPED = 'button, a, .press, [role="button"], [role="switch"]'

/** Tells later on whether it still says the same. */
function sameWords(thing: HTMLElement) {
  const { textContent } = thing
  return () => thing.isConnected && thing.textContent === textContent
}

let isHolding = false

/**
 * A tap on a page whose record has changed waits until that is read anew, and counts if what it hit says the same then.
 * What an action of the page itself has changed needs no such tap: that action sees to it.
 */
export async function holdTap(page: Page, event: Event) {
  const hit = event.target instanceof Element ? event.target : undefined
  // Who taps an icon means its button.
  const target = hit?.closest<HTMLElement>(':not(svg, svg *)')
  if (!target) return
  // A popup goes; what has opened it stays.
  if (!page.popups.value?.contains(target)) page.tapped = target.closest<HTMLElement>('button, a') ?? target
  if (page.isActing || changedOn(page).length === 0 || target.closest(HARMLESS)) return
  event.preventDefault()
  event.stopPropagation()
  if (isHolding) return
  isHolding = true
  const stands = sameWords(target)
  await covered(readAgain(changedOn(page)))
  isHolding = false
  if (stands() && changedOn(page).length === 0 && page.visible.value) target.click()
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

/** An impatient thumb means the same thing; a question closes under the finger that has answered it. */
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
