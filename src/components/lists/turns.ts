import { watch, type Ref } from 'vue'
import type { Paging } from '@/runtime/ui'

type Turn = Pick<Paging<unknown>, 'answered' | 'loading' | 'restart' | 'refresh'>

/**
 * Lists that take turns under one search or filter: `const turns = useListTurns(() => [mine, below], tab)`. Whoever comes
 * back to one finds its rows as they are now. `turns.ask(mine)` says that it answers another question: it is asked at
 * once when it is in sight, else as soon as somebody looks at it.
 */
export function useListTurns(lists: () => readonly Turn[], tab: Ref<number>) {
  const outdated = new Set<Turn>()

  function bring() {
    const list = lists()[tab.value]
    if (!list) return
    if (outdated.delete(list)) void list.restart()
    // What has not been asked for yet is on its way.
    else if (list.answered && !list.loading) void list.refresh()
  }
  watch(tab, bring)

  return {
    bring,
    ask(...changed: Turn[]) {
      for (const list of changed) outdated.add(list)
      if (changed.some((list) => list === lists()[tab.value])) bring()
    },
  }
}
