import { computed, shallowRef, watch } from 'vue'
import { followRecords, intentions, noteVisit } from '@/calls/customer'
import { customerFrom, isOwner } from '@/model/customer'
import { onEvent } from '@/runtime/bus'
import { usePage } from '@/runtime/pages'
import { usePaging, useRecord, type PageQuery, type Listing } from '@/runtime/ui'
import { wasCalled } from '../call'
import { useViewer } from '../viewer'
import { kinds, type Kind, type Opened } from './kinds'

/** Data of a customer's or lead's page: the record, its intentions and its follow records. */
export function useDetail(name: Kind) {
  const page = usePage<{ id: string; type?: string; isPublic?: string; subAccountID?: string }>()
  const { id = '', type, isPublic } = page.query
  const opened: Opened = { fromPool: !!isPublic, type }
  const kind = kinds[name]
  const viewer = useViewer()

  const customer = useRecord(() => kind.info(id), { preview: customerFrom })
  const customerIntentions = usePaging((at) => intentions({ customerID: id, ...at }))
  const follows = usePaging(followsAt, { lazy: true })
  const owns = computed(() => !!customer.record && isOwner(customer.record, viewer.value))
  const asksToWrite = shallowRef(false)

  /** Loads the follow records. If there are none after a call, the owner is asked to write one. */
  async function followsAt(at: PageQuery) {
    const answer = await followRecords({ customerID: id, ...at })
    const isEmpty = 'data' in answer && answer.data.length === 0 && (name === 'customer' || at.page === 1)
    if (isEmpty && owns.value && !opened.fromPool && customer.record && wasCalled(customer.record))
      asksToWrite.value = true
    return answer
  }

  // `followsAt` needs to know the owner.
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
    // Changes to an order can change the customer's status.
    if (customer.answered) void customer.reload()
  })
  page.onPullDown(() => {
    void customer.reload()
    void customerIntentions.refresh()
    if (customer.record) void follows.refresh()
  })
  onEvent(kind.changed, customer.reload)
  // The first follow record, or deleting the last one, changes the customer's status.
  onEvent(kind.followed, () => void Promise.all([follows.reload(), customer.reload()]))
  onEvent('refreshFollow', () => void Promise.all([follows.refresh(), customer.reload()]))
  onEvent('refreshProduct', customerIntentions.refresh)
  onEvent('refreshOrderList', customerIntentions.refresh)

  return { id, name, kind, opened, viewer, customer, customerIntentions, follows, owns, asksToWrite }
}

export type Detail = ReturnType<typeof useDetail>

/** For tabs without a list, next to tabs with one. */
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
