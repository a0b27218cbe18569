import { shallowRef } from 'vue'
import type { ListQuery } from '@/calls/customer'
import type { Filter } from '@/components/lists/filter/filter'
import type { Customer } from '@/model/customer'
import type { Asked, Rows } from '@/runtime/ui'
import { WAITING } from './filters'

/**
 * Who opened a list for those that wait for a word, with `isFollow` in its address, is shown with whom to begin:
 * `const waiting = useFirstWaiting(filter, props.isFollow, ownLeads)`, then `usePaging(waiting.ask)`, `waiting.first` and
 * `waiting.opened(id)`.
 */
export function useFirstWaiting(filter: Filter, isFollow: string, call: (query: ListQuery) => Promise<Rows<Customer>>) {
  const first = shallowRef(0)
  /** Whom he has looked at since: nobody is pointed out twice. */
  let seen = 0
  if (isFollow === '0') filter.take('isFollow', isFollow, WAITING)

  return {
    first,
    async ask(at: Asked) {
      const question = filter.inSearch(at)
      // The filter's own choice is a number; what came with the address stays a text.
      const waiting = isFollow !== '' && question.search.isFollow === isFollow
      const found = await call(question)
      if (at.page === 1 && 'data' in found) {
        const id = found.data[0]?.id ?? 0
        first.value = waiting && id !== seen ? id : 0
      }
      return found
    },
    opened(id: number) {
      if (id !== first.value) return
      first.value = 0
      seen = id
    },
  }
}
