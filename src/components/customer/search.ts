import { computed, reactive, shallowRef } from 'vue'
import type { Customer } from '@/model/customer'
import { hideLoading, showLoading, type Rows } from '@/runtime/ui'
import { showTips } from '@/utils'

/**
 * One text asked of one or more lists, each of which fills its own group: a list that fails says why and keeps what it
 * had. `const search = useSearch((keyword) => [ownCustomers({ keyword }), subordinateCustomers({ keyword })])`.
 */
export function useSearch<Row = Customer>(ask: (keyword: string) => Promise<Rows<Row>>[]) {
  const groups = shallowRef<Row[][]>([])
  /** What is on its way when the field is emptied or says something else comes too late. */
  let question = 0

  async function fill(place: number, coming: Promise<Rows<Row>>, mine: number) {
    showLoading()
    const found = await coming
    hideLoading()
    if (mine !== question) return
    if ('failed' in found) return showTips(found.failed)
    const filled = [...groups.value]
    filled[place] = found.rows
    groups.value = filled
  }

  return reactive({
    groups,
    isEmpty: computed(() => groups.value.every((rows = []) => rows.length === 0)),
    find: (keyword: string) => {
      const mine = ++question
      return Promise.all(ask(keyword).map((coming, place) => fill(place, coming, mine)))
    },
    clear() {
      question++
      groups.value = []
    },
  })
}
