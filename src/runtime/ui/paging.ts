import { shallowReactive } from 'vue'
import type { Done, Failed } from '../answer'
import { isNews } from '../bus'
import { showToast } from './feedback'
import { addReading } from './readings'

export type Asked = { page: number; limit: number }

/**
 * What a list gets for a page: its rows, how many there are in all (when known), or why there are none. Where broken
 * rows were left out, `came` counts them too, so that their page does not look like the last one.
 */
export type Rows<Row> = Came<Row> | Failed

interface Came<Row> extends Done<Row[]> {
  total?: number
  came?: number
}

interface State<Row> {
  rows: Row[]
  /** The reason that the last page did not come. */
  failed: string
  loading: boolean
  /** Every row has come. */
  complete: boolean
  /** The first answer has come, whatever it was. */
  answered: boolean
  /** Goes up with every new question: its rows are read from the top. */
  round?: number
  /** What stands there holds no more, and the answer is on its way: another question was asked, or a first row made. */
  stale?: boolean
  /** How many there are in all, as far as known. */
  total?: number | undefined
}

/** What a list on the screen needs. `usePaging` gives it, and so can a page whose rows come from elsewhere. */
export interface Listing<Row> extends Readonly<State<Row>> {
  /** Asks anew from the first page; the old rows stay until the answer is there. */
  reload: () => Promise<void>
  next: () => Promise<void>
  retry: () => Promise<void>
}

export interface Paging<Row> extends Listing<Row> {
  /** For another filter or another search: when no answer comes, the rows of the old one must not pass for it. */
  restart: () => Promise<void>
  /** Brings the rows that are already here up to date, in their place. */
  refresh: () => Promise<void>
  /** Forgets all rows, for a list that begins anew when somebody looks at it again. */
  clear: () => void
  /** Takes over a list that changed on the page itself, such as after a deletion. */
  change: (rows: Row[]) => void
  /** Changes one row, whatever has happened to the others meanwhile. */
  patch: (id: number | string, change: Partial<Row>) => void
}

const idOf = (row: unknown) => (typeof row === 'object' && row !== null && 'id' in row ? row.id : undefined)

/** A row that moved to the next page while the user read must not stand in the list twice. */
function append<Row>(rows: Row[], more: Row[]): Row[] {
  const known = new Set(rows.map(idOf))
  const isNew = (row: Row) => row !== null && row !== undefined && (idOf(row) === undefined || !known.has(idOf(row)))
  return [...rows, ...more.filter(isNew)]
}

/** A paging list (infinite scroll); the race of late answers to an older question is settled here. */
export function usePaging<Row>(
  ask: (at: Asked) => Promise<Rows<Row>>,
  { size = 10, lazy = false }: { size?: number; lazy?: boolean } = {},
): Paging<Row> {
  const unasked = {
    rows: [],
    total: undefined,
    failed: '',
    loading: false,
    complete: false,
    answered: false,
    stale: false,
  }
  const state = shallowReactive<State<Row>>({ ...unasked, round: 0 })
  let pages = 0
  /** How many rows the pages held, also those that are left out: some servers give shorter pages than they are asked for. */
  let seen = 0
  /** Counts the questions, so that a late answer to an older filter is dropped. */
  let question = 0
  /** What failed last, for the retry button. */
  let again = reload
  /** Puts the question anew that has no answer yet. */
  let askAnew = reload

  async function answerTo(page: number): Promise<Rows<Row>> {
    try {
      return await ask({ page, limit: size })
    } catch (error) {
      reportError(error)
      return { failed: '加载失败' }
    }
  }

  async function load(page: number, before: () => Row[], isNewQuestion = false) {
    const mine = ++question
    askAnew = () => load(page === 1 ? 1 : pages + 1, before, isNewQuestion)
    state.loading = true
    state.failed = ''
    state.stale ||= state.rows.length > 0 ? isNewQuestion : isNews()
    // Of several questions in one moment only the last goes out.
    await Promise.resolve()
    if (mine !== question) return
    const answer = await answerTo(page)
    if (mine !== question) return
    state.loading = false
    state.answered = true
    state.stale = false
    if ('failed' in answer) {
      state.failed = answer.failed || '加载失败'
      again = isNewQuestion ? restart : page === 1 ? reload : next
      if (isNewQuestion) state.rows = []
      else if (page === 1 && state.rows.length > 0) showToast({ title: state.failed })
      return
    }
    const earlier = before()
    state.rows = append(earlier, answer.data)
    pages = page
    seen = (page === 1 ? 0 : seen) + cameIn(answer)
    // A server that knows no pages sends the same rows each time.
    const isNothingNew = answer.data.length > 0 && state.rows.length === earlier.length
    state.complete = reached(answer, seen) || (answer.total === undefined && isNothingNew)
    state.total = answer.total || (state.complete ? state.rows.length : undefined)
    if (isNewQuestion) state.round = (state.round ?? 0) + 1
  }

  const cameIn = ({ data, came = data.length }: Came<Row>) => came
  function reached(answer: Came<Row>, seen: number) {
    const came = cameIn(answer)
    return came === 0 || (answer.total === undefined ? came < size : seen >= answer.total)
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

  const refresh = () => bringAnew(showToast)

  async function bringAnew(tell?: typeof showToast) {
    const count = Math.ceil(state.rows.length / size)
    if (count === 0 || state.stale) return reload()
    const mine = ++question
    askAnew = refresh
    state.loading = true
    state.failed = ''
    const answers = await Promise.all(Array.from({ length: count }, (_, i) => answerTo(i + 1)))
    if (mine !== question) return
    state.loading = false
    let rows: Row[] = []
    let { total, complete } = state
    let read = 0
    for (const answer of answers) {
      if ('failed' in answer) {
        state.failed = answer.failed || '加载失败'
        again = refresh
        tell?.({ title: state.failed })
        return
      }
      read += cameIn(answer)
      rows = append(rows, answer.data)
      complete = reached(answer, read)
      total = answer.total || (complete ? rows.length : undefined)
    }
    Object.assign(state, { rows, total, complete })
    pages = count
    seen = read
  }

  addReading({
    isLoading: () => state.loading,
    hasChanged: () => state.rows.length > 0 && state.stale === true,
    hasFailed: () => state.failed !== '' && state.rows.length === 0,
    isOld: () => state.rows.length > 0 && (state.stale || (state.failed !== '' && again !== next)),
    reload,
    holds: (id) => state.rows.some((row) => String(idOf(row)) === id),
    // What went wrong has been said already by the caller.
    refresh: async () => void (state.answered && (await bringAnew())),
  })
  if (!lazy) void reload()

  /** What is on its way was asked before the change, and could take it back. */
  function changeTo(rows: Row[]) {
    state.rows = rows
    if (state.loading) void askAnew()
  }

  return Object.assign(state, {
    reload,
    restart,
    refresh,
    next,
    clear() {
      question++
      Object.assign(state, unasked, { round: (state.round ?? 0) + 1 })
    },
    retry: () => {
      state.failed = ''
      return again()
    },
    change: (rows: Row[]) => {
      // After a deletion the rows behind it have moved up: the page that was the last one holds one more.
      if (rows.length < state.rows.length && rows.every((row) => idOf(row) !== undefined)) {
        pages = Math.floor(rows.length / size)
        seen = pages * size
      }
      if (state.total !== undefined) state.total = Math.max(rows.length, state.total + rows.length - state.rows.length)
      changeTo(rows)
    },
    patch: (id: number | string, change: Partial<Row>) =>
      changeTo(state.rows.map((row) => (String(idOf(row)) === String(id) ? { ...row, ...change } : row))),
  })
}
