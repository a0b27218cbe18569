import type { OutsideEvent } from './events'
import { part } from './part'
import type { World } from './world'

interface Bill {
  number: string
  subject: string
  /** In yuan. */
  amount: string
  /** What the money brings about. */
  paid: () => void
}

/** What waits for its money, by the number under which the payment service knows it. */
const billsOf = part(() => new Map<string, Bill>())

const ALIPAY = 2

/**
 * What a phone needs to pay: `ok(billFor(world, body.number('payType'), { number, subject, amount, paid: () => … }))`.
 * A bill is paid once, however often it was asked for.
 */
export function billFor(world: World, payType: number, bill: Bill) {
  billsOf(world).set(bill.number, bill)
  const notify_url = '/world/paid'
  const { number: out_trade_no, subject, amount: total_amount } = bill
  if (payType === ALIPAY) {
    const biz_content = JSON.stringify({ subject, out_trade_no, total_amount })
    return { result: new URLSearchParams({ method: 'app.pay', notify_url, biz_content }).toString() }
  }
  const order = { partnerid: '1600000026', prepayid: `wx${out_trade_no}`, out_trade_no, total_amount, notify_url }
  return { ...order, result: JSON.stringify(order) }
}

/** The payment service tells of money that has come in. */
export const payment = (world: World): OutsideEvent => ({
  name: 'paid',
  label: '支付平台通知已付款',
  fields: [{ name: 'out_trade_no', label: '付款单号' }],
  run(input) {
    const number = input.text('out_trade_no')
    const bill = billsOf(world).get(number)
    if (!bill) throw new Error('该订单已支付或不存在')
    billsOf(world).delete(number)
    bill.paid()
  },
})
