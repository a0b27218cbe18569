import { shallowReactive } from 'vue'
import type { Done, Failed } from '../answer'
import { isInEvent } from '../bus'
import { showToast } from './feedback'
import { addPageData } from './page-data'

export type PageQuery = { page: number; limit: number }

/**
 * Response for one page of a list: its rows and, if known, the total of all pages, or an error. `received` also counts
 * invalid rows that were left out: without them, the page could look like the last one.
 */
export type Rows<Row> = ReceivedRows<Row> | Failed

interface ReceivedRows<Row> extends Done<Row[]> {
  total?: number
  received?: number
}

interface State<Row> {
  rows: Row[]
  /** Error message of the last request; empty if it succeeded. */
  failed: string
  loading: boolean
  complete: boolean
  /** The first request has ended, whether it succeeded or not. */
  answered: boolean
  /** Counts new filters and searches. Each starts at the top of the list. */
  round?: number
  /**
   * The rows are outdated, and new ones are loading: the filter has changed, or an empty list has got its first row.
   */
  stale?: boolean
  total?: number | undefined
}

/** What `<paging-list>` needs. `usePaging` returns it. A page whose rows come from elsewhere can create it itself. */
export interface Listing<Row> extends Readonly<State<Row>> {
  /** Reloads from the first page. The old rows stay until then. */
  reload: () => Promise<void>
  next: () => Promise<void>
  retry: () => Promise<void>
}

export interface Paging<Row> extends Listing<Row> {
  /** Reloads with a new filter or search. If this fails, the old rows are removed, as they don't match it. */
  restart: () => Promise<void>
  /** Reloads all rows shown so far, in place. */
  refresh: () => Promise<void>
  /** Removes all rows, for a list that is loaded again when it is next shown. */
  clear: () => void
  /** Replaces the rows after a change on the page itself, such as a deletion. */
  change: (rows: Row[]) => void
  patch: (id: number | string, change: Partial<Row>) => void
}

const idOf = (row: unknown) => (typeof row === 'object' && row !== null && 'id' in row ? row.id : undefined)

/** Adds rows, but none twice: a row can have moved to the next page since the last one was loaded. */
function append<Row>(rows: Row[], more: Row[]): Row[] {
  const known = new Set(rows.map(idOf))
  const isNew = (row: Row) => row !== null && row !== undefined && (idOf(row) === undefined || !known.has(idOf(row)))
  return [...rows, ...more.filter(isNew)]
}

/** A paging list (infinite scroll). Late responses to older requests are dropped. */
export function usePaging<Row>(
  request: (at: PageQuery) => Promise<Rows<Row>>,
  { size = 10, lazy = false }: { size?: number; lazy?: boolean } = {},
): Paging<Row> {
  const initialState = {
    rows: [],
    total: undefined,
    failed: '',
    loading: false,
    complete: false,
    answered: false,
    stale: false,
  }
  const state = shallowReactive<State<Row>>({ ...initialState, round: 0 })
  let pages = 0
  /**
   * Number of rows received, including those left out. Not `pages * size`, as some servers send shorter pages than
   * requested.
   */
  let receivedCount = 0
  /** Request counter: responses to older requests are dropped. */
  let requestId = 0
  /** Repeats the request that failed last, for the retry button. */
  let retryFailed = reload
  /** Repeats the pending request. */
  let repeatPending = reload

  async function answerTo(page: number): Promise<Rows<Row>> {
    try {
      return await request({ page, limit: size })
    } catch (error) {
      reportError(error)
      return { failed: '加载失败' }
    }
  }

  async function load(page: number, earlierRows: () => Row[], isNewFilter = false) {
    const id = ++requestId
    repeatPending = () => load(page === 1 ? 1 : pages + 1, earlierRows, isNewFilter)
    state.loading = true
    state.failed = ''
    state.stale ||= isNewFilter || (state.rows.length === 0 && isInEvent())
    // Of several requests in the same tick, only the last is sent.
    await Promise.resolve()
    if (id !== requestId) return
    const answer = await answerTo(page)
    if (id !== requestId) return
    state.loading = false
    state.answered = true
    state.stale = false
    if ('failed' in answer) {
      state.failed = answer.failed || '加载失败'
      retryFailed = isNewFilter ? restart : page === 1 ? reload : next
      if (isNewFilter) state.rows = []
      else if (page === 1 && state.rows.length > 0) showToast({ title: state.failed })
      return
    }
    const earlier = earlierRows()
    state.rows = append(earlier, answer.data)
    pages = page
    receivedCount = (page === 1 ? 0 : receivedCount) + receivedIn(answer)
    // A server without paging sends the same rows each time.
    const isNothingNew = answer.data.length > 0 && state.rows.length === earlier.length
    state.complete = isLastPage(answer, receivedCount) || (answer.total === undefined && isNothingNew)
    state.total = answer.total || (state.complete ? state.rows.length : undefined)
    if (isNewFilter) state.round = (state.round ?? 0) + 1
  }

  const receivedIn = ({ data, received = data.length }: ReceivedRows<Row>) => received
  function isLastPage(answer: ReceivedRows<Row>, receivedSoFar: number) {
    const received = receivedIn(answer)
    return received === 0 || (answer.total === undefined ? received < size : receivedSoFar >= answer.total)
  }

  function reload() {
    return state.stale ? restart() : load(1, () => [])
  }

  function restart() {
    return load(1, () => [], true)
  }

  async function next() {
    if (state.loading || state.complete || state.failed) return
    await load(pages + 1, () => state.rows)
  }

  const refresh = () => refreshRows(showToast)

  async function refreshRows(showError?: typeof showToast) {
    const count = Math.ceil(state.rows.length / size)
    if (count === 0 || state.stale) return reload()
    const id = ++requestId
    repeatPending = refresh
    state.loading = true
    state.failed = ''
    const answers = await Promise.all(Array.from({ length: count }, (_, i) => answerTo(i + 1)))
    if (id !== requestId) return
    state.loading = false
    let rows: Row[] = []
    let { total, complete } = state
    let received = 0
    for (const answer of answers) {
      if ('failed' in answer) {
        state.failed = answer.failed || '加载失败'
        retryFailed = refresh
        showError?.({ title: state.failed })
        return
      }
      received += receivedIn(answer)
      rows = append(rows, answer.data)
      complete = isLastPage(answer, received)
      total = answer.total || (complete ? rows.length : undefined)
    }
    Object.assign(state, { rows, total, complete })
    pages = count
    receivedCount = received
  }

  addPageData({
    isLoading: () => state.loading,
    hasChanged: () => state.rows.length > 0 && state.stale === true,
    hasFailed: () => state.failed !== '' && state.rows.length === 0,
    isStale: () => state.rows.length > 0 && (state.stale || (state.failed !== '' && retryFailed !== next)),
    reload,
    containsRow: (id) => state.rows.some((row) => String(idOf(row)) === id),
    // The caller has already shown the error.
    refreshRows: async () => void (state.answered && (await refreshRows())),
  })
  if (!lazy) void reload()

  /** A pending request was sent before the change, and could undo it: repeat it. */
  function changeTo(rows: Row[]) {
    state.rows = rows
    if (state.loading) void repeatPending()
  }

  return Object.assign(state, {
    reload,
    restart,
    refresh,
    next,
    clear() {
      requestId++
      Object.assign(state, initialState, { round: (state.round ?? 0) + 1 })
    },
    retry: () => {
      state.failed = ''
      return retryFailed()
    },
    change: (rows: Row[]) => {
      // After a deletion, the following rows have moved up: load the last page again.
      if (rows.length < state.rows.length && rows.every((row) => idOf(row) !== undefined)) {
        pages = Math.floor(rows.length / size)
        receivedCount = pages * size
      }
      if (state.total !== undefined) state.total = Math.max(rows.length, state.total + rows.length - state.rows.length)
      changeTo(rows)
    },
    patch: (id: number | string, change: Partial<Row>) =>
      changeTo(state.rows.map((row) => (String(idOf(row)) === String(id) ? { ...row, ...change } : row))),
  })
}
