import { getCurrentScope, hasInjectionContext, inject, onScopeDispose, watch } from 'vue'
import { pageKey, type Page } from '../pages/page'
import { covered } from './feedback'

/** A record or list on a page, for whoever acts on what stands there. */
export interface Reading {
  isLoading: () => boolean
  /** It has changed since it was read. */
  hasChanged?: () => boolean
  /** It has changed, or could not be read anew: what stands there is no ground to act on. */
  isOld: () => boolean
  reload: () => Promise<void>
}

const onPage = new WeakMap<Page, Set<Reading>>()

export function addReading(reading: Reading) {
  const page = hasInjectionContext() ? inject(pageKey, undefined) : undefined
  if (!page) return
  const all = onPage.get(page) ?? new Set()
  onPage.set(page, all.add(reading))
  if (getCurrentScope()) onScopeDispose(() => all.delete(reading))
}

const readingsOf = (page: Page) => [...(onPage.get(page) ?? [])]

/** Ends once nothing of the page is being read. */
export function readThrough(page: Page): Promise<void> {
  const isReading = () => readingsOf(page).some((reading) => reading.isLoading())
  return new Promise((done) => {
    if (!isReading()) return done()
    const stop = watch(isReading, (still) => {
      if (still) return
      stop()
      done()
    })
  })
}

export const isOld = (page: Page) => readingsOf(page).some((reading) => reading.isOld())

/** Reads what is old, or waits for it where it is being read. */
export async function readAgain(page: Page): Promise<void> {
  const old = readingsOf(page).filter((reading) => reading.isOld() && !reading.isLoading())
  await Promise.all(old.map((reading) => reading.reload()))
  await readThrough(page)
}

/** These lead on without touching what the page shows. */
const HARMLESS = '.back, [role="tab"]'
let isHolding = false

/**
 * A tap on a page whose record has changed waits until that is read anew, and counts if what it hit says the same then.
 * What an action of the page itself has changed needs no such tap: that action drops it.
 */
export async function holdTap(page: Page, event: Event) {
  const { target } = event
  const hasChanged = () => readingsOf(page).some((reading) => reading.hasChanged?.())
  if (page.isActing || !hasChanged() || !(target instanceof HTMLElement) || target.closest(HARMLESS)) return
  event.preventDefault()
  event.stopPropagation()
  if (isHolding) return
  isHolding = true
  const { textContent } = target
  await covered(readAgain(page))
  isHolding = false
  const stands = target.isConnected && target.textContent === textContent
  if (stands && !hasChanged() && page.visible.value) target.click()
}
