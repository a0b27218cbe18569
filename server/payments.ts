import type { SimulatedEvent } from './events'
import { defineState } from './state'
import type { World } from './world'

interface Bill {
  number: string
  subject: string
  /** In yuan. */
  amount: string
  /** Called when the payment arrives. */
  paid: () => void
}

/** Unpaid bills by number. */
const billsOf = defineState(() => new Map<string, Bill>())

const ALIPAY = 2

/**
 * Returns the data that a phone needs for a payment. A bill can be paid only once, even if requested several times.
 *
 * @example
 * ok(billFor(world, body.number('payType'), { number, subject, amount, paid: () => … }))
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

export const payment = (world: World): SimulatedEvent => ({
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
