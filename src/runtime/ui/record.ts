import { inject, shallowReactive } from 'vue'
import type { Answer } from '../answer'
import { isInEvent } from '../bus'
import { pageKey } from '../pages/page'
import { showToast } from './feedback'
import { addPageData } from './page-data'

interface State<Of> {
  record: Of | undefined
  /** Error message of the last request; empty if it succeeded. */
  failed: string
  loading: boolean
  /** The first request has ended, whether it succeeded or not. */
  answered: boolean
  /** The record has changed since it was loaded. It stays visible, but no action may depend on it. */
  stale: boolean
}

export interface Loaded<Of> extends Readonly<State<Of>> {
  /** Data from the row that opened the page, until the record itself is loaded. */
  readonly preview?: Of | undefined
  /** Reloads the record. The old one stays until then. */
  reload: () => Promise<void>
  /**
   * Loads with other parameters, such as a new search. The old record stays until then, but is removed if this fails.
   */
  restart: () => Promise<void>
  /**
   * Reloads a record that has changed, so that taps wait for it. Not needed for events or after `useSubmit`: there,
   * `reload` does the same.
   */
  renew: () => Promise<void>
  /** Applies a change that was made on the page itself. */
  patch: (change: Partial<Of>) => void
}

interface Options<Of> {
  /** Runs with each loaded record, such as to fill a form. Late responses are left out. */
  onLoad?: (record: Of) => void
  /** Sends no request until the page calls `reload`. */
  lazy?: boolean
  /**
   * Converts the data of the row that opened the page, for the head of `<record-view>`. Returns undefined if it isn't
   * enough.
   */
  preview?: (row: unknown) => Of | undefined
}

/** Loads a record for `<record-view>`. Late responses to older requests are dropped. */
export function useRecord<Of>(
  request: () => Promise<Answer<Of>>,
  { onLoad, lazy, preview }: Options<Of> = {},
): Loaded<Of> {
  const state = shallowReactive<State<Of>>({
    record: undefined,
    failed: '',
    loading: false,
    answered: false,
    stale: false,
  })
  const row = preview && inject(pageKey, undefined)?.preview
  let requestId = 0
  /** The current record has other parameters, until a new one is loaded. */
  let isOther = false

  async function load() {
    const id = ++requestId
    state.loading = true
    state.failed = ''
    // Of several requests in the same tick, only the last is sent.
    await Promise.resolve()
    if (id !== requestId) return
    try {
      const answer = await request()
      if (id !== requestId) return
      if ('data' in answer) {
        if (answer.data !== undefined && answer.data !== null) onLoad?.(answer.data)
        state.record = answer.data
        state.stale = isOther = false
      } else state.failed = answer.failed || '加载失败'
    } catch (error) {
      reportError(error)
      if (id === requestId) state.failed = '加载失败'
    }
    if (id !== requestId) return
    if (state.failed && isOther) state.record = undefined
    Object.assign(state, { loading: false, answered: true })
    if (state.failed && state.record !== undefined) showToast({ title: state.failed })
  }

  function renew() {
    state.stale = state.record !== undefined
    return load()
  }
  const reload = () => (isInEvent() ? renew() : load())
  /** Doesn't call `onLoad`, so that forms keep their input. If the request fails, the old record stays. */
  async function refreshRecord() {
    if (!state.answered || state.loading) return
    const id = requestId
    const answer = await request()
    if (id === requestId && 'data' in answer) state.record = answer.data
  }
  addPageData({
    isLoading: () => state.loading,
    hasChanged: () => state.record !== undefined && state.stale,
    hasFailed: () => state.failed !== '' && (state.record === undefined || state.record === null),
    isStale: () => state.record !== undefined && (state.stale || state.failed !== ''),
    reload: load,
    refreshRecord,
  })
  if (!lazy) void load()

  return Object.assign(state, {
    preview: row === undefined ? undefined : preview?.(row),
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
