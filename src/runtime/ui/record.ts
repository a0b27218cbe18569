import { inject, shallowReactive } from 'vue'
import type { Answer } from '../answer'
import { pageKey } from '../pages/page'
import { isNews } from '../bus'
import { showToast } from './feedback'
import { addReading } from './readings'

interface State<Of> {
  record: Of | undefined
  /** The reason that the last answer brought nothing. */
  failed: string
  loading: boolean
  /** The first answer has come, whatever it was. */
  answered: boolean
  /** It has changed since it was read: it can be read on, but nobody acts on it. */
  stale: boolean
}

export interface Loaded<Of> extends Readonly<State<Of>> {
  /** What the row that opened the page knew, until the record itself is there. */
  readonly known?: Of | undefined
  /** Asks anew; what is there stays until the answer has come. */
  reload: () => Promise<void>
  /** Asks something else, such as another search: what is there stays until then, but is no answer if none comes. */
  restart: () => Promise<void>
  /** Asks anew because it has changed. What reloads it on an event, or after a `useSubmit`, does so by itself. */
  renew: () => Promise<void>
  /** Takes over what the page itself has changed. */
  patch: (change: Partial<Of>) => void
}

interface Options<Of> {
  /** For what a page makes of the record, such as a form; an answer that came too late is not told. */
  onLoad?: (record: Of) => void
  /** Asks nothing by itself: the page calls `reload`. */
  lazy?: boolean
  /** Reads what the row knew whose tap has opened the page, for the head of the `<record-view>`; nothing if too little. */
  known?: (row: unknown) => Of | undefined
}

/** One record from the server, for a `<record-view>`: loading state, skeleton, race of late answers. */
export function useRecord<Of>(ask: () => Promise<Answer<Of>>, { onLoad, lazy, known }: Options<Of> = {}): Loaded<Of> {
  const state = shallowReactive<State<Of>>({
    record: undefined,
    failed: '',
    loading: false,
    answered: false,
    stale: false,
  })
  const row = known && inject(pageKey, undefined)?.known
  let question = 0
  /** What is there answers another question, until one of the new answers has come. */
  let isOther = false

  async function load() {
    const mine = ++question
    state.loading = true
    state.failed = ''
    // Of several questions in one moment only the last goes out.
    await Promise.resolve()
    if (mine !== question) return
    try {
      const answer = await ask()
      if (mine !== question) return
      if ('data' in answer) {
        if (answer.data !== undefined && answer.data !== null) onLoad?.(answer.data)
        state.record = answer.data
        state.stale = isOther = false
      } else state.failed = answer.failed || '加载失败'
    } catch (error) {
      reportError(error)
      if (mine === question) state.failed = '加载失败'
    }
    if (mine !== question) return
    if (state.failed && isOther) state.record = undefined
    Object.assign(state, { loading: false, answered: true })
    if (state.failed && state.record !== undefined) showToast({ title: state.failed })
  }

  function renew() {
    state.stale = state.record !== undefined
    return load()
  }
  const reload = () => (isNews() ? renew() : load())
  /** A form that was filled from it stays as it is, and so does what can't be read any more. */
  async function lookUp() {
    if (!state.answered || state.loading) return
    const mine = question
    const answer = await ask()
    if (mine === question && 'data' in answer) state.record = answer.data
  }
  addReading({
    isLoading: () => state.loading,
    hasChanged: () => state.record !== undefined && state.stale,
    hasFailed: () => state.failed !== '' && (state.record === undefined || state.record === null),
    isOld: () => state.record !== undefined && (state.stale || state.failed !== ''),
    reload: load,
    lookUp,
  })
  if (!lazy) void load()

  return Object.assign(state, {
    known: row === undefined ? undefined : known?.(row),
    reload,
    renew,
    restart: () => {
      isOther = true
      return load()
    },
    patch: (change: Partial<Of>) => {
      if (state.record !== undefined) state.record = { ...state.record, ...change }
    },
  })
}
