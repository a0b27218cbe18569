import { getCurrentScope, hasInjectionContext, inject, onScopeDispose, watch } from 'vue'
import { pageStack } from '../pages/navigator'
import { pageKey, type Page } from '../pages/page'

/** A record or list on a page, for whoever acts on what stands there. */
export interface Reading {
  isLoading: () => boolean
  /** It has changed since it was read. */
  hasChanged: () => boolean
  /** It has changed, or could not be read anew: what stands there is no ground to act on. */
  isOld: () => boolean
  /** Nothing came when it was asked for. */
  hasFailed?: () => boolean
  reload: () => Promise<void>
  /** For lists: whether this row stands in it. */
  holds?: (id: string) => boolean
  /** For lists: brings its rows up to date in their place. */
  refresh?: () => Promise<void>
  /** For records: reads it again in silence; where that fails, it stays as it was. */
  lookUp?: () => Promise<void>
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

/** Outdated data that a tap depends on: records of the page, and the list that contains the element while it reloads. */
export const changedBehind = (page: Page, thing: HTMLElement) =>
  readingsOf(page).filter(({ hasChanged, holds }) => hasChanged() && (!holds || thing.closest('[aria-busy="true"]')))

/** One 重试 loads everything on the page that has failed. */
export const retryAll = (page: Page) =>
  readingsOf(page).forEach((reading) => reading.hasFailed?.() && !reading.isLoading() && void reading.reload())

/** What an action stands on: the lists that hold its row, or the records of the page. No other reading can hold it up. */
export const groundsOf = (page: Page, row: string | undefined) =>
  readingsOf(page).filter(({ holds }) => (row === undefined ? !holds : holds?.(row)))

export const areOld = (grounds: Reading[]) => grounds.length > 0 && grounds.every((reading) => reading.isOld())

/** Waits until `is()` is true. */
export const until = (is: () => boolean) =>
  new Promise<void>((done) => {
    if (is()) return done()
    const stop = watch(is, (now) => {
      if (!now) return
      stop()
      done()
    })
  })

/** Waits until none of them is being read. */
export const readThrough = (grounds: Reading[]) => until(() => !grounds.some((reading) => reading.isLoading()))

/** Reloads outdated data, or waits for a running reload. Returns whether all of it has arrived. */
export async function readAgain(grounds: Reading[]): Promise<boolean> {
  const old = grounds.filter((reading) => reading.isOld() && !reading.isLoading())
  await Promise.all(old.map((reading) => reading.reload()))
  await readThrough(grounds)
  return !grounds.some((reading) => reading.isOld() || reading.hasFailed?.())
}

/** After a lost answer, when nobody knows what was done: reads the lists of all open pages anew, each once it is in sight. */
export function refreshLists() {
  for (const page of pageStack())
    void page.here().then(() => readingsOf(page).forEach((reading) => void reading.refresh?.()))
}

/** The same for the records of the page on which something was done. */
export const lookUpRecords = (page: Page) => readingsOf(page).forEach((reading) => void reading.lookUp?.())

/** The row that contains a tapped element, and whether its text is still the same later. */
export function tapOn(tapped: HTMLElement | undefined) {
  const words = tapped?.textContent
  return {
    row: tapped?.closest<HTMLElement>('[data-row]')?.dataset.row,
    stands: () => !tapped || (tapped.isConnected && tapped.textContent === words),
  }
}
