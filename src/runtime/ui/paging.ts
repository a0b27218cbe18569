import { shallowReactive } from 'vue'
import { showToast } from './feedback'

export interface Asked {
  page: number
  limit: number
}

/** What a list gets for a page: its rows, how many there are in all (when known), or why there are none. */
export type Rows<Row> = { rows: Row[]; total?: number } | { failed: string }

interface State<Row> {
  rows: Row[]
  total: number | undefined
  /** The reason that the last page did not come. */
  failed: string
  loading: boolean
  /** Every row has come. */
  complete: boolean
  /** The first answer has come, whatever it was. */
  answered: boolean
}

export interface Paging<Row> extends Readonly<State<Row>> {
  /** Asks anew from the first page; the old rows stay until the answer is there. */
  reload: () => Promise<void>
  /** Brings the rows that are already here up to date, in their place. */
  refresh: () => Promise<void>
  next: () => Promise<void>
  retry: () => Promise<void>
  /** Takes over a list that changed on the page itself, such as after a deletion. */
  change: (rows: Row[]) => void
}

const idOf = (row: unknown) => (typeof row === 'object' && row !== null && 'id' in row ? row.id : undefined)

/** A row that moved to the next page while the user read must not stand in the list twice. */
function append<Row>(rows: Row[], more: Row[]): Row[] {
  const known = new Set(rows.map(idOf))
  return [...rows, ...more.filter((row) => idOf(row) === undefined || !known.has(idOf(row)))]
}

export function usePaging<Row>(
  ask: (at: Asked) => Promise<Rows<Row>>,
  { size = 10, lazy = false }: { size?: number; lazy?: boolean } = {},
): Paging<Row> {
  const state = shallowReactive<State<Row>>({
    rows: [],
    total: undefined,
    failed: '',
    loading: false,
    complete: false,
    answered: false,
  })
  let pages = 0
  /** Counts the questions, so that a late answer to an older filter is dropped. */
  let question = 0
  /** What failed last, for the retry button. */
  let again = reload

  async function load(page: number, take: (rows: Row[]) => Row[]) {
    const mine = ++question
    state.loading = true
    state.failed = ''
    const answer = await ask({ page, limit: size })
    if (mine !== question) return
    state.loading = false
    state.answered = true
    if ('failed' in answer) {
      state.failed = answer.failed
      again = page === 1 ? reload : next
      if (page === 1 && state.rows.length > 0) showToast({ title: answer.failed })
      return
    }
    const rows = answer.rows.filter((row) => row !== null && row !== undefined)
    state.rows = take(rows)
    state.total = answer.total
    pages = page
    state.complete = answer.rows.length === 0 || reached(answer.total, page, answer.rows.length)
  }

  const reached = (total: number | undefined, page: number, count: number) =>
    total === undefined ? count < size : (page - 1) * size + count >= total

  function reload() {
    return load(1, (rows) => rows)
  }

  async function next() {
    if (state.loading || state.complete || state.failed) return
    await load(pages + 1, (rows) => append(state.rows, rows))
  }

  async function refresh() {
    if (pages === 0) return reload()
    const mine = ++question
    const answers = await Promise.all(Array.from({ length: pages }, (_, i) => ask({ page: i + 1, limit: size })))
    if (mine !== question) return
    state.loading = false
    let rows: Row[] = []
    for (const answer of answers) {
      if ('failed' in answer) return
      rows = append(rows, answer.rows)
      state.total = answer.total
    }
    state.rows = rows
  }

  if (!lazy) void reload()

  return Object.assign(state, {
    reload,
    refresh,
    next,
    retry: () => {
      state.failed = ''
      return again()
    },
    change: (rows: Row[]) => {
      state.rows = rows
    },
  })
}
