import { getCurrentScope, hasInjectionContext, inject, onScopeDispose, watch } from 'vue'
import { pageStack } from '../pages/navigator'
import { pageKey, type Page } from '../pages/page'

/** A record or list on a page, for actions that depend on its data. */
export interface Reading {
  isLoading: () => boolean
  /** It has changed since it was loaded. */
  hasChanged: () => boolean
  /** It has changed, or reloading has failed: no action may depend on it. */
  isOld: () => boolean
  /** Loading has failed, and there is no older data. */
  hasFailed?: () => boolean
  reload: () => Promise<void>
  /** For lists: whether they contain the row with this id. */
  holds?: (id: string) => boolean
  /** For lists: reloads the rows in place. */
  refresh?: () => Promise<void>
  /** For records: reloads in the background. If this fails, the record stays as it is. */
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

/** Reloads everything on the page that has failed, for any of its 重试 buttons. */
export const retryAll = (page: Page) =>
  readingsOf(page).forEach((reading) => reading.hasFailed?.() && !reading.isLoading() && void reading.reload())

/**
 * Returns the data that an action depends on: the lists that contain its row or, without a row, the records of the
 * page. It doesn't wait for anything else.
 */
export const groundsOf = (page: Page, row: string | undefined) =>
  readingsOf(page).filter(({ holds }) => (row === undefined ? !holds : holds?.(row)))

export const areOld = (grounds: Reading[]) => grounds.length > 0 && grounds.every((reading) => reading.isOld())

export const until = (is: () => boolean) =>
  new Promise<void>((done) => {
    if (is()) return done()
    const stop = watch(is, (now) => {
      if (!now) return
      stop()
      done()
    })
  })

export const readThrough = (grounds: Reading[]) => until(() => !grounds.some((reading) => reading.isLoading()))

/** Reloads outdated data, or waits for a running reload. Returns whether all of it has arrived. */
export async function readAgain(grounds: Reading[]): Promise<boolean> {
  const old = grounds.filter((reading) => reading.isOld() && !reading.isLoading())
  await Promise.all(old.map((reading) => reading.reload()))
  await readThrough(grounds)
  return !grounds.some((reading) => reading.isOld() || reading.hasFailed?.())
}

/**
 * After a lost response, when the outcome is unknown: reloads the lists of all open pages, each as soon as its page
 * is visible.
 */
export function refreshLists() {
  for (const page of pageStack())
    void page.whenVisible().then(() => readingsOf(page).forEach((reading) => void reading.refresh?.()))
}

/** After a lost response: reloads the records of the page in the background. */
export const lookUpRecords = (page: Page) => readingsOf(page).forEach((reading) => void reading.lookUp?.())

/** The row that contains a tapped element, and whether its text is still the same later. */
export function tapOn(tapped: HTMLElement | undefined) {
  const words = tapped?.textContent
  return {
    row: tapped?.closest<HTMLElement>('[data-row]')?.dataset.row,
    stands: () => !tapped || (tapped.isConnected && tapped.textContent === words),
  }
}
