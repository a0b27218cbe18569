import { minus, numberOf, plus, type Amount } from './money'

/** Every amount of an order that is worked out stands here: the app's pages and the back end count alike. */

type UsedCoupon = { couponInfo: { amount: Amount } }

export const couponSum = (used: UsedCoupon[]): number => plus(...used.map(({ couponInfo }) => couponInfo.amount))

/** What the contract of a trade-in is about; below 0 the store pays. */
export const tradeInSum = (order: { order_price: Amount; old_discount_price: Amount; usedCoupon: UsedCoupon[] }) =>
  minus(minus(order.order_price, order.old_discount_price), couponSum(order.usedCoupon))

/** What the customer owes by a contract of this amount. That of a trade-in has the coupons taken off already. */
export const receivable = (order: { business_type: string; usedCoupon: UsedCoupon[] }, contractSum: Amount): number =>
  order.business_type === 'displace' ? numberOf(contractSum) : minus(contractSum, couponSum(order.usedCoupon))

/** What is still to be paid; without a contract nothing is owed yet. */
export const awaiting = (order: { contract_id: number; actualPayment: Amount; receivedAmount: Amount }): number =>
  minus(order.contract_id > 0 ? order.actualPayment : 0, order.receivedAmount)
