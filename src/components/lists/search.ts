import { computed, reactive, shallowRef } from 'vue'
import type { Customer } from '@/model/customer'
import { normalizeSearch } from '@/model/mobile'
import { usePage } from '@/runtime/pages'
import { hideLoading, showLoading, type Rows } from '@/runtime/ui'
import { showTips } from '@/utils/system'

/**
 * Searches one or more lists, each with its own group of results. A list that fails keeps its previous ones. When the
 * user returns to the page, the results are refreshed, or removed with `forgets`.
 * @example
 * const search = useSearch((keyword) => [ownCustomers({ keyword }), subordinateCustomers({ keyword })])
 */
export function useSearch<Row = Customer>(ask: (keyword: string) => Promise<Rows<Row>>[], { forgets = false } = {}) {
  const groups = shallowRef<Row[][]>([])
  /** Error message if results may be missing. */
  const failed = shallowRef('')
  let lastKeyword = ''
  /** Request counter: responses are dropped once the field was cleared or another search has started. */
  let lastRequestId = 0

  const isEmpty = computed(() => groups.value.every((rows = []) => rows.length === 0))

  async function fill(index: number, request: Promise<Rows<Row>>, requestId: number) {
    showLoading()
    const found = await request
    hideLoading()
    if (requestId !== lastRequestId) return
    if ('failed' in found) return found.failed
    const filled = [...groups.value]
    filled[index] = found.data
    groups.value = filled
  }

  async function find(keyword: string) {
    const requestId = ++lastRequestId
    lastKeyword = normalizeSearch(keyword)
    failed.value = ''
    const errors = await Promise.all(ask(lastKeyword).map((request, index) => fill(index, request, requestId)))
    if (requestId !== lastRequestId) return
    failed.value = errors.find(Boolean) ?? ''
    // An empty page shows the error itself.
    if (failed.value && !isEmpty.value) showTips(failed.value)
  }

  async function refresh() {
    const requestId = lastRequestId
    const found = await Promise.all(ask(lastKeyword))
    if (requestId !== lastRequestId) return
    groups.value = found.map((list, index) => ('failed' in list ? (groups.value[index] ?? []) : list.data))
    if (found.every((list) => 'data' in list)) failed.value = ''
  }

  function clear() {
    lastRequestId++
    lastKeyword = ''
    groups.value = []
    failed.value = ''
  }

  usePage().onShow(() => {
    if (forgets) clear()
    else if (lastKeyword) void refresh()
  })

  return reactive({ groups, failed, isEmpty, find, clear })
}
