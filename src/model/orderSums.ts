import { minus, numberOf, plus, type Amount } from './money'
import { CANCELLED, WITHDRAWN } from './order'

/** All computed amounts of an order, shared by the pages and the back end. */

type UsedCoupon = { couponInfo: { amount: Amount } }

export const couponSum = (used: UsedCoupon[]): number => plus(...used.map(({ couponInfo }) => couponInfo.amount))

/** The total of a trade-in contract; negative if the store pays. */
export const tradeInSum = (order: { order_price: Amount; old_discount_price: Amount; usedCoupon: UsedCoupon[] }) =>
  minus(minus(order.order_price, order.old_discount_price), couponSum(order.usedCoupon))

/** Amount that the customer owes for a contract total. That of a trade-in already includes the coupons. */
export const receivable = (order: { business_type: string; usedCoupon: UsedCoupon[] }, contractSum: Amount): number =>
  order.business_type === 'displace' ? numberOf(contractSum) : minus(contractSum, couponSum(order.usedCoupon))

/** Open amount: 0 without a contract or after a cancellation, negative if the store pays. */
export const openAmount = (order: {
  status: number
  contract_id: number
  actualPayment: Amount
  receivedAmount: Amount
}): number =>
  order.contract_id > 0 && order.status !== WITHDRAWN && order.status !== CANCELLED
    ? minus(order.actualPayment, order.receivedAmount)
    : 0
