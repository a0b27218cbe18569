import { minus, numberOf, plus, type Amount } from './money'
import { CANCELLED, WITHDRAWN } from './order'

/** Every amount of an order that is worked out stands here: the app's pages and the back end count alike. */

type UsedCoupon = { couponInfo: { amount: Amount } }

export const couponSum = (used: UsedCoupon[]): number => plus(...used.map(({ couponInfo }) => couponInfo.amount))

/** What the contract of a trade-in is about; below 0 the store pays. */
export const tradeInSum = (order: { order_price: Amount; old_discount_price: Amount; usedCoupon: UsedCoupon[] }) =>
  minus(minus(order.order_price, order.old_discount_price), couponSum(order.usedCoupon))

/** What the customer owes by a contract of this amount. That of a trade-in has the coupons taken off already. */
export const receivable = (order: { business_type: string; usedCoupon: UsedCoupon[] }, contractSum: Amount): number =>
  order.business_type === 'displace' ? numberOf(contractSum) : minus(contractSum, couponSum(order.usedCoupon))

/** What is still to be paid: nothing before there is a contract, nor after the order was given up. Below 0 the store pays. */
export const awaiting = (order: {
  status: number
  contract_id: number
  actualPayment: Amount
  receivedAmount: Amount
}): number =>
  order.contract_id > 0 && order.status !== WITHDRAWN && order.status !== CANCELLED
    ? minus(order.actualPayment, order.receivedAmount)
    : 0
