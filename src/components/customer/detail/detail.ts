import { computed, shallowRef, watch } from 'vue'
import { followRecords, intentions, noteVisit } from '@/calls/customer'
import { customerFrom, isOwner } from '@/model/customer'
import { onEvent } from '@/runtime/bus'
import { usePage } from '@/runtime/pages'
import { usePaging, useRecord, type Asked, type Listing } from '@/runtime/ui'
import { wasCalled } from '../call'
import { useViewer } from '../viewer'
import { kinds, type Kind, type Opened } from './kinds'

/** A customer's or a lead's page: the record, what he wants and what was done for him. */
export function useDetail(name: Kind) {
  const page = usePage<{ id: string; type: string; isPublic: string }>()
  const { id = '', type, isPublic } = page.query
  const opened: Opened = { fromPool: !!isPublic, type }
  const kind = kinds[name]
  const viewer = useViewer()

  const customer = useRecord(() => kind.info(id), { known: customerFrom })
  const wishes = usePaging((at) => intentions({ customerID: id, ...at }))
  const follows = usePaging(followsAt, { lazy: true })
  const owns = computed(() => !!customer.record && isOwner(customer.record, viewer.value))
  const asksToWrite = shallowRef(false)

  /** After a call the user is asked to write down what was said. */
  async function followsAt(at: Asked) {
    const answer = await followRecords({ customerID: id, ...at })
    const isEmpty = 'data' in answer && answer.data.length === 0 && (name === 'customer' || at.page === 1)
    if (isEmpty && owns.value && !opened.fromPool && customer.record && wasCalled(customer.record))
      asksToWrite.value = true
    return answer
  }

  // The owner must be known first.
  const stop = watch(
    () => customer.record,
    (record) => {
      if (!record) return
      stop()
      void follows.reload()
    },
  )

  page.onShow(() => {
    if (!opened.fromPool) void noteVisit(id)
    // What happens to an order says how he stands.
    if (customer.answered) void customer.reload()
  })
  page.onPullDown(() => {
    void customer.reload()
    void wishes.refresh()
    if (customer.record) void follows.refresh()
  })
  onEvent(kind.changed, customer.reload)
  // The first word that is written, or the last that is deleted, changes how he stands.
  onEvent(kind.followed, () => void Promise.all([follows.reload(), customer.reload()]))
  onEvent('refreshFollow', () => void Promise.all([follows.refresh(), customer.reload()]))
  onEvent('refreshProduct', wishes.refresh)
  onEvent('refreshOrderList', wishes.refresh)

  return { id, name, kind, opened, viewer, customer, wishes, follows, owns, asksToWrite }
}

export type Detail = ReturnType<typeof useDetail>

/** A tab that holds no list, among others that do. */
export const noList: Listing<never> = {
  rows: [],
  failed: '',
  loading: false,
  complete: true,
  answered: true,
  reload: async () => {},
  next: async () => {},
  retry: async () => {},
}
