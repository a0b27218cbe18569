import { computed, reactive, shallowRef } from 'vue'
import { partner as partnerOf } from '@/calls/partner'
import { application as applicationWith } from '@/calls/subAccount'
import { collections, contract as contractOf, orderAttachments, userOrder } from '@/calls/userOrder'
import type { Application } from '@/model/application'
import type { Contract } from '@/model/contract'
import { orderFrom, rebateIsDue, stepsDone, type Collection, type UserOrder } from '@/model/order'
import type { Partner } from '@/model/rebate'
import { useRecord } from '@/runtime/ui'
import { useJuser } from '@/store'
import { showTips } from '@/utils'
import type { Answer } from '@/runtime/answer'

/** An order with all that hangs on it. What has come stays until the next answer. */
export function useOrderDetail(orderID: string, applyID: string) {
  const account = useJuser()
  const state = reactive({
    steps: 0,
    contract: undefined as Contract | undefined,
    /** Why there is none to be seen. */
    contractFault: '',
    collections: [] as Collection[],
    vouchers: [] as string[],
    /** Who is owed a rebate. */
    partner: undefined as Partner | undefined,
    /** What somebody has asked the boss to pay him. */
    application: undefined as Application | undefined,
    paysRebate: false,
  })
  const isOwnerOf = (one: UserOrder) => one.sub_account_id === account.JuserInfo?.id

  /** Only the last question is answered. */
  let question = 0
  async function take<Of>(asked: Promise<Answer<Of>>, use: (data: Of) => void, tells = false) {
    const mine = question
    const answer = await asked
    if (mine !== question) return
    if ('data' in answer) use(answer.data)
    else if (tells) showTips(answer.failed)
  }

  async function loadContract(id: number) {
    const mine = question
    const answer = await contractOf(id)
    if (mine !== question) return
    if ('data' in answer) state.contract = answer.data
    state.contractFault = 'data' in answer ? '' : answer.failed || '加载失败'
  }

  const order = useRecord(
    () => {
      question++
      state.paysRebate = false
      return userOrder(orderID)
    },
    { lazy: true, onLoad: loadRest, known: orderFrom },
  )

  function loadRest(one: UserOrder) {
    state.steps = stepsDone(one, state.steps)
    if (one.contract_id > 0) void loadContract(one.contract_id)
    if (rebateIsDue(one) && (applyID || isOwnerOf(one))) {
      state.paysRebate = true
      void take(partnerOf(one.user.parent_id), (data) => (state.partner = data), true)
      if (applyID) void take(applicationWith(applyID), (data) => (state.application = data), true)
    }
    const mine = question
    void collections(one.id).then((sent) => {
      if (mine === question && !('failed' in sent)) state.collections = sent.data
    })
    void take(orderAttachments(one.id), (rows) => (state.vouchers = rows.map(({ file_path }) => file_path)))
  }

  return {
    order,
    state,
    isOwner: computed(() => order.record !== undefined && isOwnerOf(order.record)),
    tab: shallowRef(0),
  }
}
