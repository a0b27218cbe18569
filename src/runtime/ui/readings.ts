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

/** What can be read on a page, but is no ground for a tap. */
export const changedOn = (page: Page) => readingsOf(page).filter((reading) => reading.hasChanged?.())

/** Whatever could not be read on a page was lost with the same line: one tap asks for all of it. */
export const retryAll = (page: Page) =>
  readingsOf(page).forEach((reading) => reading.hasFailed?.() && !reading.isLoading() && void reading.reload())

/** What an action stands on: the lists that hold its row, or the records of the page. No other reading can hold it up. */
export const groundsOf = (page: Page, row: string | undefined) =>
  readingsOf(page).filter(({ holds }) => (row === undefined ? !holds : holds?.(row)))

export const areOld = (grounds: Reading[]) => grounds.length > 0 && grounds.every((reading) => reading.isOld())

/** Ends once it is so. */
export const until = (is: () => boolean) =>
  new Promise<void>((done) => {
    if (is()) return done()
    const stop = watch(is, (now) => {
      if (!now) return
      stop()
      done()
    })
  })

/** Ends once none of them is being read. */
export const readThrough = (grounds: Reading[]) => until(() => !grounds.some((reading) => reading.isLoading()))

/** Reads what is old, or waits for it where it is being read. */
export async function readAgain(grounds: Reading[]): Promise<void> {
  const old = grounds.filter((reading) => reading.isOld() && !reading.isLoading())
  await Promise.all(old.map((reading) => reading.reload()))
  await readThrough(grounds)
}

/** For when nobody knows what holds: the lists of all open pages, each as soon as it is in sight. */
export function refreshLists() {
  for (const page of pageStack())
    void page.here(Promise.resolve()).then(() => readingsOf(page).forEach((reading) => void reading.refresh?.()))
}

/** What was tapped last on the page itself: the row in which it stands, and later whether it still says the same. */
export function tapOn({ tapped }: Page) {
  const words = tapped?.textContent
  return {
    row: tapped?.closest<HTMLElement>('[data-row]')?.dataset.row,
    stands: () => !tapped || (tapped.isConnected && tapped.textContent === words),
  }
}
