import { nextTick, reactive } from 'vue'
import { guaranteeOrder, startTrade } from '@/calls/guarantee'
import { askBoss, depositRequest } from '@/calls/subAccount'
import { useSubmit } from '@/forms/submit'
import { stageOf } from '@/model/guarantee'
import type { CarToBuy, TradeForm } from '@/model/guaranteeForm'
import { numberOf } from '@/model/money'
import { together, type Answer } from '@/runtime/answer'
import { replacePage, useRestored, usePage } from '@/runtime/pages'
import { withLoading, showModal, type Loaded } from '@/runtime/ui'
import { formatMoney } from '@/utils/filters'
import { usePayment } from './paying'
import { kinds } from './trade-kinds'

interface TradeProps {
  kind: keyof typeof kinds
  /** The loaded record that contains the car. */
  of: Loaded<unknown>
  car?: CarToBuy | undefined
}

/** Creates an order from the form, and opens it once the deposit is paid or the boss has been asked to pay it. */
export function useTradeStart(props: Readonly<TradeProps>, form: TradeForm) {
  const page = usePage()

  function openOrder({ id }: { id: number }) {
    page.formSent()
    void replacePage(`/pages/client/buyDanbaobusinessDetail/buyDanbaobusinessDetail?orderID=${id}`)
  }

  /**
   * Restored after a restart, as the phone may close the app while the user pays in another one. The order then shows
   * whether it is paid, and isn't created twice.
   */
  const started = useRestored('begun', reactive({ id: 0, isPaying: false }))
  if (started.isPaying) openOrder(started)

  /**
   * Reloads the price, which the seller may have changed since the page was opened. The user has to confirm a new
   * one.
   */
  async function confirmPrice(): Promise<Answer<boolean>> {
    const before = props.car?.price
    await page.whenVisible(withLoading(props.of.reload()))
    await nextTick()
    if (props.of.failed) return { failed: props.of.failed, isShown: true }
    const now = props.car?.price
    if (now === undefined) return { failed: '该报价已失效' }
    if (numberOf(now) === numberOf(before)) return { data: true }
    const content = `卖方已将车价从${formatMoney(before)}万改为${formatMoney(now)}万，是否继续？`
    return { data: (await page.whenVisible(showModal({ title: '价格变动', content }))) === 'confirm' }
  }

  /**
   * Creates an order and settles its deposit. If an earlier attempt seemed to fail but was settled, its order is
   * opened instead.
   */
  async function trade(
    isSettled: (id: number) => Promise<Answer<boolean>>,
    settle: (id: number) => Promise<Answer<unknown>>,
  ) {
    const earlier = started.id ? await page.whenVisible(withLoading(isSettled(started.id))) : { data: false }
    if ('failed' in earlier) return earlier
    if (!earlier.data) {
      const price = await confirmPrice()
      if ('failed' in price) return price
      if (!price.data) return
      const created = await withLoading(startTrade(form))
      if ('failed' in created) return created
      started.id = created.data.id
      const settled = await settle(started.id)
      // Safe to repeat: the next attempt first checks whether this one has worked.
      if ('failed' in settled) return { ...settled, unconfirmed: undefined }
    }
    return { data: { id: started.id } }
  }

  const pay = usePayment()
  const payNow = useSubmit(
    ({ payType }: { payType: number }) =>
      trade(
        (id) => together({ order: guaranteeOrder(`${id}`) }, ({ order }) => stageOf(order) !== 'unpaid'),
        async (orderID) => {
          started.isPaying = true
          const error = await pay({ orderID, payMoney: form.pay_money }, payType, kinds[props.kind])
          started.isPaying = error === undefined
          return error === undefined ? { data: null } : { failed: error }
        },
      ),
    { leave: openOrder },
  )

  const ask = useSubmit(
    () =>
      trade(
        (id) => together({ request: depositRequest(id) }, ({ request }) => request.id > 0),
        (id) => withLoading(askBoss('guarantee_pay', id)),
      ),
    { toast: '申请完成,待店总确认', leave: openOrder },
  )

  return { payNow, ask }
}
