import { getCurrentScope, hasInjectionContext, inject, onScopeDispose, watch } from 'vue'
import { pageStack } from '../pages/navigator'
import { pageKey, type Page } from '../pages/page'

/** A record or list on a page, for actions that depend on its data. */
export interface PageData {
  isLoading: () => boolean
  /** It has changed since it was loaded. */
  hasChanged: () => boolean
  /** It has changed, or reloading has failed: no action may depend on it. */
  isStale: () => boolean
  /** Loading has failed, and there is no older data. */
  hasFailed?: () => boolean
  reload: () => Promise<void>
  /** For lists: whether they contain the row with this id. */
  containsRow?: (id: string) => boolean
  /** For lists: reloads the rows in place. */
  refreshRows?: () => Promise<void>
  /** For records: reloads in the background. If this fails, the record stays as it is. */
  refreshRecord?: () => Promise<void>
}

const onPage = new WeakMap<Page, Set<PageData>>()

export function addPageData(one: PageData) {
  const page = hasInjectionContext() ? inject(pageKey, undefined) : undefined
  if (!page) return
  const all = onPage.get(page) ?? new Set()
  onPage.set(page, all.add(one))
  if (getCurrentScope()) onScopeDispose(() => all.delete(one))
}

const dataOn = (page: Page) => [...(onPage.get(page) ?? [])]

/** Returns the outdated data that a tap depends on: the records of the page and, for a tap on old rows, the lists. */
export const outdatedDataFor = (page: Page, tapped: HTMLElement) =>
  dataOn(page).filter(
    ({ hasChanged, containsRow }) => hasChanged() && (!containsRow || tapped.closest('[aria-busy="true"]')),
  )

/** Reloads everything on the page that has failed, for any of its 重试 buttons, or when the network is back. */
export const retryAll = (page: Page) =>
  dataOn(page).forEach((one) => one.hasFailed?.() && !one.isLoading() && void one.reload())

/**
 * Returns the data that an action depends on: the lists that contain its row or, without a row, the records of the
 * page. It doesn't wait for anything else.
 */
export const dependenciesOf = (page: Page, row: string | undefined) =>
  dataOn(page).filter(({ containsRow }) => (row === undefined ? !containsRow : containsRow?.(row)))

export const areStale = (data: PageData[]) => data.some((one) => one.isStale())

export const waitUntil = (condition: () => boolean) =>
  new Promise<void>((resolve) => {
    if (condition()) return resolve()
    const stop = watch(condition, (isMet) => {
      if (!isMet) return
      stop()
      resolve()
    })
  })

export const whenLoaded = (data: PageData[]) => waitUntil(() => !data.some((one) => one.isLoading()))

/** Reloads outdated data, or waits for a running reload. Returns whether all of it has arrived. */
export async function refreshStale(data: PageData[]): Promise<boolean> {
  const old = data.filter((one) => one.isStale() && !one.isLoading())
  await Promise.all(old.map((one) => one.reload()))
  await whenLoaded(data)
  return !data.some((one) => one.isStale() || one.hasFailed?.())
}

/**
 * After a lost response, when the outcome is unknown: reloads the lists of all open pages, each as soon as its page
 * is visible.
 */
export function refreshLists() {
  for (const page of pageStack())
    void page.whenVisible().then(() => dataOn(page).forEach((one) => void one.refreshRows?.()))
}

/** After a lost response: reloads the records of the page in the background. */
export const refreshRecords = (page: Page) => dataOn(page).forEach((one) => void one.refreshRecord?.())

/** The row that contains a tapped element, and whether its text is still the same later. */
export function tapTarget(tapped: HTMLElement | undefined) {
  const text = tapped?.textContent
  return {
    row: tapped?.closest<HTMLElement>('[data-row]')?.dataset.row,
    isUnchanged: () => !tapped || (tapped.isConnected && tapped.textContent === text),
  }
}
