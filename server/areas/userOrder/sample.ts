import { part } from '../../part'
import { DAY, HOUR, nth } from '../../sample'
import type { World } from '../../world'
import { LOST, POTENTIAL } from '../customer/choices'
import type { Customer } from '../customer/records'
import { customersOf } from '../customer/sample'

/** What a customer has ordered. */
export interface Order {
  id: number
  shop_id: number
  out_trade_no: string
  /** The wish that became this order. */
  intention_product_id: number
  business_type: string
  status: number
  carxing_id: number
  carxing_name: string
  old_carxing_name: string
  create_type: '1' | '2'
  source: string
  commission_partner_id: number
  commission_id: number
  usedCoupon: { id: number; couponInfo: { amount: number; coupon: { title: string } } }[]
  customer_id: number
  /** His account in the customers' app; 0 for none. */
  user_id: number
  sub_account_id: number
  create_time: number
}

const DELIVERED = 5
const underway = [1, 2, 3, 4, 99, -1]
const coupon = { id: 1, couponInfo: { amount: 500, coupon: { title: '到店礼券' } } }

/** Whoever has bought has a delivered order for each of his wishes; of the others some are about to. */
function ordersFor(world: World, customer: Customer): Omit<Order, 'id'>[] {
  const { id, shop_id, status, follows, intentions, sub_account_id, user_id } = customer
  const hasBought = status !== POTENTIAL && status !== LOST
  if (customer.is_temporary || !sub_account_id || follows.length === 0) return []
  if (!hasBought && id % 3 > 0) return []
  return intentions.slice(0, hasBought ? 3 : 1).map((wish, place) => {
    const create_time = Math.min(world.now() - HOUR, wish.update_time + DAY)
    const isOwn = (id + place) % 4 > 0
    const hasPartner = customer.recommender !== ''
    return {
      shop_id,
      out_trade_no: `${create_time}${id}${place}`,
      intention_product_id: wish.id,
      business_type: wish.business_type,
      status: hasBought ? DELIVERED : nth(underway, id / 3),
      carxing_id: wish.carxing_id,
      carxing_name: wish.carxing_fullname,
      old_carxing_name: wish.old_carxing_fullname,
      create_type: isOwn ? '1' : '2',
      source: isOwn ? '客户详情-意向产品' : '客户小程序',
      commission_partner_id: hasPartner ? 7 : 0,
      commission_id: hasPartner && id % 2 ? 15 : 0,
      usedCoupon: (id + place) % 5 === 0 ? [coupon] : [],
      customer_id: id,
      user_id,
      sub_account_id,
      create_time,
    }
  })
}

/** Newest first. */
export const ordersOf = part((world: World): Order[] =>
  customersOf(world)
    .flatMap((customer) => ordersFor(world, customer))
    .toSorted((a, b) => b.create_time - a.create_time)
    .map((order, index, { length }) => ({ id: 8000 + length - index, ...order })),
)

/** What became of a wish. */
export const orderOfWish = (world: World, intentionID: number) =>
  ordersOf(world).find(({ intention_product_id }) => intention_product_id === intentionID)
