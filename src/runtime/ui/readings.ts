import { getCurrentScope, hasInjectionContext, inject, onScopeDispose, watch } from 'vue'
import { pageStack } from '../pages/navigator'
import { pageKey, type Page } from '../pages/page'

/** A record or list on a page, for whoever acts on what stands there. */
export interface Reading {
  isLoading: () => boolean
  /** It has changed since it was read. */
  hasChanged?: () => boolean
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

/** The records of a page that have changed since they were read: taps wait for them. */
export const changedOn = (page: Page) => readingsOf(page).filter((reading) => reading.hasChanged?.())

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

/** Reads what is old, or waits for it where it is being read. */
export async function readAgain(grounds: Reading[]): Promise<void> {
  const old = grounds.filter((reading) => reading.isOld() && !reading.isLoading())
  await Promise.all(old.map((reading) => reading.reload()))
  await readThrough(grounds)
}

/** After a lost answer, when nobody knows what was done: reads the lists of all open pages anew, each once it is in sight. */
export function refreshLists() {
  for (const page of pageStack())
    void page.here().then(() => readingsOf(page).forEach((reading) => void reading.refresh?.()))
}

/** The same for the records of the page on which something was done. */
export const lookUpRecords = (page: Page) => readingsOf(page).forEach((reading) => void reading.lookUp?.())

/** What was tapped last on the page itself: the row in which it stands, and later whether it still says the same. */
export function tapOn({ tapped }: Page) {
  const words = tapped?.textContent
  return {
    row: tapped?.closest<HTMLElement>('[data-row]')?.dataset.row,
    stands: () => !tapped || (tapped.isConnected && tapped.textContent === words),
  }
}
