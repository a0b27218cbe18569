import { watch, type Ref } from 'vue'
import type { Paging } from '@/runtime/ui'

type TabbedList = Pick<Paging<unknown>, 'answered' | 'loading' | 'restart' | 'refresh'>

/**
 * Several lists under one search or filter. A list is refreshed when its tab opens. `restart(list)` restarts a list
 * after a change of the search or filter: at once if it is visible, else when its tab opens.
 * @example
 * const tabbedLists = useTabbedLists(() => [mine, below], tab)
 */
export function useTabbedLists(lists: () => readonly TabbedList[], tab: Ref<number>) {
  const outdated = new Set<TabbedList>()

  function refreshOpenTab() {
    const list = lists()[tab.value]
    if (!list) return
    if (outdated.delete(list)) void list.restart()
    // A list that has never loaded is already loading.
    else if (list.answered && !list.loading) void list.refresh()
  }
  watch(tab, refreshOpenTab)

  return {
    refreshOpenTab,
    restart(...changed: TabbedList[]) {
      for (const list of changed) outdated.add(list)
      if (changed.some((list) => list === lists()[tab.value])) refreshOpenTab()
    },
  }
}
