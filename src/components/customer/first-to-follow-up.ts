import { shallowRef } from 'vue'
import type { ListQuery } from '@/calls/customer'
import type { Filter } from '@/components/lists/filter/filter'
import type { Customer } from '@/model/customer'
import type { PageQuery, Rows } from '@/runtime/ui'
import { WAITING } from './filters'

/**
 * Marks the first customer to follow up, if the list was opened with `isFollow` in its URL. The list loads with
 * `ask`. `first` is the marked id, and `opened` removes the mark.
 */
export function useFirstToFollowUp(
  filter: Filter,
  isFollow: string,
  call: (query: ListQuery) => Promise<Rows<Customer>>,
) {
  const first = shallowRef(0)
  /** Id of a marked customer that has been opened, which isn't marked again. */
  let seen = 0
  if (isFollow === '0') filter.take('isFollow', isFollow, WAITING)

  return {
    first,
    async ask(at: PageQuery) {
      const query = filter.inSearch(at)
      // The URL parameter is a string, the filter's own choice a number. So this is false once the user has changed
      // the filter.
      const waiting = isFollow !== '' && query.search.isFollow === isFollow
      const found = await call(query)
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
