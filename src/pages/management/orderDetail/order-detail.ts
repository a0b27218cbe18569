import { computed, reactive, shallowRef } from 'vue'
import { partner as partnerOf } from '@/calls/partner'
import { application as applicationWith } from '@/calls/subAccount'
import { collections, contract as contractOf, orderAttachments, userOrder } from '@/calls/userOrder'
import type { Application } from '@/model/application'
import type { Contract } from '@/model/contract'
import { orderFrom, rebateIsDue, stepsDone, type Collection, type UserOrder } from '@/model/order'
import type { Partner } from '@/model/partner'
import { withBusyButton, useRecord } from '@/runtime/ui'
import { useJuser } from '@/store'
import { showTips } from '@/utils'
import type { Answer } from '@/runtime/answer'

/** Reloads the order after an error, as the displayed one may be outdated. */
export async function reloadOnError<Of>(sent: Promise<Answer<Of>>, reload: () => void): Promise<Answer<Of>> {
  const answer = await sent
  if ('failed' in answer) reload()
  return answer
}

/** An order with its contract, payments, attachments and rebate. Loaded data stays until the next response. */
export function useOrderDetail(orderID: string, applyID: string) {
  const account = useJuser()
  const state = reactive({
    steps: 0,
    contract: undefined as Contract | undefined,
    /** Error message if the contract failed to load. */
    contractError: '',
    collections: [] as Collection[],
    collectionsError: '',
    vouchers: [] as string[],
    /** The partner who gets the rebate. */
    partner: undefined as Partner | undefined,
    /** An employee's request that the boss pays the rebate. */
    application: undefined as Application | undefined,
    paysRebate: false,
  })
  const isOwnerOf = (one: UserOrder) => one.sub_account_id === account.JuserInfo?.id

  /**
   * Counts loaded orders: responses that belong to an earlier one are dropped. A failed reload doesn't affect pending
   * ones.
   */
  let loadCount = 0
  async function take<Of>(asked: Promise<Answer<Of>>, use: (data: Of) => void, tells = false) {
    const loadId = loadCount
    const answer = await asked
    if (loadId !== loadCount) return
    if ('data' in answer) use(answer.data)
    else if (tells) showTips(answer.failed)
  }

  async function loadContract(id: number) {
    const loadId = loadCount
    const answer = await contractOf(id)
    if (loadId !== loadCount) return
    if ('data' in answer) state.contract = answer.data
    state.contractError = 'data' in answer ? '' : answer.failed || '加载失败'
  }

  const order = useRecord(
    () => {
      state.paysRebate = false
      return userOrder(orderID)
    },
    { lazy: true, onLoad: loadRest, preview: orderFrom },
  )

  function loadRest(one: UserOrder) {
    loadCount++
    state.steps = stepsDone(one, state.steps)
    if (one.contract_id > 0) void loadContract(one.contract_id)
    if (rebateIsDue(one) && (applyID || isOwnerOf(one))) void openRebate(one)
    const loadId = loadCount
    void collections(one.id).then((sent) => {
      if (loadId !== loadCount) return
      if ('data' in sent) state.collections = sent.data
      state.collectionsError = 'data' in sent ? '' : sent.failed || '加载失败'
    })
    void take(orderAttachments(one.id), (rows) => (state.vouchers = rows.map(({ file_path }) => file_path)))
  }

  /** The rebate sheet needs the partner and, if there is one, the employee's request. */
  const rebateIsKnown = computed(() => state.partner !== undefined && (!applyID || state.application !== undefined))
  async function openRebate({ user }: UserOrder) {
    state.paysRebate = true
    await Promise.all([
      take(partnerOf(user.parent_id), (data) => (state.partner = data), true),
      applyID && take(applicationWith(applyID), (data) => (state.application = data), true),
    ])
  }
  /** Opens the rebate sheet. Missing data is loaded again first. */
  function tapRebate() {
    if (rebateIsKnown.value) state.paysRebate = true
    else if (order.record) void withBusyButton(openRebate(order.record))
  }

  return {
    order,
    rebateIsKnown,
    tapRebate,
    state,
    isOwner: computed(() => order.record !== undefined && isOwnerOf(order.record)),
    tab: shallowRef(0),
  }
}
