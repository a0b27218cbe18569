import { computed, shallowReactive, shallowRef } from 'vue'
import { partner as partnerOf } from '@/calls/partner'
import { application as applicationWith } from '@/calls/subAccount'
import { collections as collectionsOf, contract as contractOf, orderAttachments, userOrder } from '@/calls/userOrder'
import { orderFrom, rebateIsDue, stepsDone, type UserOrder } from '@/model/order'
import type { Answer } from '@/runtime/answer'
import { withBusyButton, useRecord } from '@/runtime/ui'
import { useJuser } from '@/store'
import { showTips } from '@/utils/system'

/** Reloads the order after an error, as the displayed one may be outdated. */
export async function reloadOnError<Of>(sent: Promise<Answer<Of>>, reload: () => void): Promise<Answer<Of>> {
  const answer = await sent
  if ('failed' in answer) reload()
  return answer
}

/**
 * Data that loads after the order and stays until the next response. It isn't a `useRecord`, as actions would wait for
 * it: they depend on the order alone.
 */
function usePart<Of>(request: (order: UserOrder) => Promise<Answer<Of>>) {
  const part = shallowReactive({ data: undefined as Of | undefined, failed: '' })
  let requestId = 0
  async function load(order: UserOrder) {
    const id = ++requestId
    part.failed = ''
    const answer = await request(order)
    // Responses can arrive out of order.
    if (id !== requestId) return
    if ('data' in answer) part.data = answer.data
    else part.failed = answer.failed || '加载失败'
  }
  return Object.assign(part, { load })
}

/** An order with its contract, payments, attachments and rebate. */
export function useOrderDetail(orderID: string, applyID: string) {
  const account = useJuser()
  const isOwnerOf = (loaded: UserOrder) => loaded.sub_account_id === account.JuserInfo?.id

  const stepCount = shallowRef(0)
  const paysRebate = shallowRef(false)
  const order = useRecord(
    () => {
      paysRebate.value = false
      return userOrder(orderID)
    },
    { lazy: true, onLoad: loadRest, preview: orderFrom },
  )

  const contract = usePart(({ contract_id }) => contractOf(contract_id))
  const collections = usePart(({ id }) => collectionsOf(id))
  const vouchers = usePart(({ id }) => orderAttachments(id))
  /** The partner who gets the rebate. */
  const partner = usePart(({ user }) => partnerOf(user.parent_id))
  /** An employee's request that the boss pays the rebate. */
  const application = usePart(() => applicationWith(applyID))

  function loadRest(loaded: UserOrder) {
    stepCount.value = stepsDone(loaded, stepCount.value)
    if (loaded.contract_id > 0) void contract.load(loaded)
    if (rebateIsDue(loaded) && (applyID || isOwnerOf(loaded))) void openRebate(loaded)
    void collections.load(loaded)
    void vouchers.load(loaded)
  }

  /** Reloads all that has failed, for any of the page's 重试 buttons. */
  const retry = (loaded: UserOrder) =>
    [contract, collections, vouchers].forEach((part) => part.failed && void part.load(loaded))

  /** The rebate sheet needs the partner and, if there is one, the employee's request. */
  const rebateParts = applyID ? [partner, application] : [partner]
  const rebateIsKnown = computed(() => rebateParts.every(({ data }) => data !== undefined))
  async function openRebate(loaded: UserOrder) {
    paysRebate.value = true
    await Promise.all(rebateParts.map((part) => part.load(loaded)))
    const error = rebateParts.find(({ failed }) => failed)?.failed
    if (error && paysRebate.value) showTips(error)
  }
  /** Opens the rebate sheet. Missing data is loaded again first. */
  function tapRebate() {
    if (rebateIsKnown.value) paysRebate.value = true
    else if (order.record) void withBusyButton(openRebate(order.record))
  }

  return {
    order,
    stepCount,
    contract,
    collections,
    vouchers,
    retry,
    partner,
    application,
    paysRebate,
    rebateIsKnown,
    tapRebate,
    isOwner: computed(() => order.record !== undefined && isOwnerOf(order.record)),
  }
}
