import {
  AWAITS_BALANCE,
  AWAITS_CONTRACT,
  AWAITS_DELIVERY,
  AWAITS_DEPOSIT,
  CANCELLED,
  DELIVERED,
  OFFLINE,
  ONLINE,
  WITHDRAWN,
} from '../../../src/model/order'
import { tradeInSum } from '../../../src/model/orderSums'
import { notify } from '../../notify'
import { orderPage } from '../../pages'
import { phoneOf } from '../../people'
import { DAY, HOUR, MINUTE, nth } from '../../sample'
import { defineState } from '../../state'
import type { World } from '../../world'
import { interiors, paints } from '../car/looks'
import { modelAt, modelOf } from '../car/models'
import { LOST, POTENTIAL } from '../customer/choices'
import type { Customer, Intention } from '../customer/records'
import { customersOf } from '../customer/sample'
import { referrerOf } from '../partner/partners'
import { firstOwner } from '../subAccount/firstOwners'
import { papers } from './papers'
import { owed, type Collection, type Order } from './records'

const underway = [AWAITS_DEPOSIT, AWAITS_CONTRACT, AWAITS_BALANCE, AWAITS_DELIVERY, WITHDRAWN, CANCELLED]
const ended = [WITHDRAWN, CANCELLED]
const coupon = { id: 1, couponInfo: { amount: 500, coupon: { title: '到店礼券' } } }
const cities = ['浙江省杭州市', '浙江省宁波市', '江苏省苏州市', '上海市']
const remarks = ['', '客户希望月底前提车。', '', '送首保和全车贴膜，已和客户确认。', '']

const paint = (index: number) => nth(paints, index)[0]
const lining = (index: number) => nth(interiors, index)
const hundreds = (yuan: number) => Math.round(yuan / 100) * 100

const kinds = ['new_car', 'displace', 'buy_used_car', 'displace', 'new_car'] as const

/** Id in the customers' app of a customer who has paid there. */
export const payingUser = (customerID: number) => 80000 + customerID

/** The customer's intention, changed to another business type. */
function withBusinessType(intention: Intention, business_type: Intention['business_type']): Intention {
  const old = business_type === 'displace' ? modelAt((intention.id % 97) + 20) : undefined
  return { ...intention, id: 0, business_type, old_carxing_id: old?.id ?? 0, old_carxing_fullname: old?.fullname ?? '' }
}

/** Sample order for a customer's intention. */
function sampleOrder(
  world: World,
  customer: Customer,
  intention: Intention,
  seed: number,
): Omit<Order, 'id' | 'status'> {
  const isUsed = intention.business_type === 'buy_used_car'
  const isTradeIn = intention.business_type === 'displace'
  const guide = modelOf(intention.carxing_id)?.price ?? intention.carxing_price
  // Some prices with decimals.
  const order_price = hundreds(guide * (isUsed ? 0.62 : 0.97)) + (seed % 3 === 1 ? 88.5 : 0)
  const old_price = Math.min((modelOf(intention.old_carxing_id)?.price ?? 0) * 0.35, order_price / 2)
  const create_time = Math.min(world.now() - 2 * HOUR, intention.update_time + DAY)
  const registered = create_time - (create_time % DAY) - (700 + (seed % 900)) * DAY
  // Links the customer to the account that the order was paid with.
  const user_id = (customer.user_id ||= seed % 7 === 3 ? 0 : payingUser(customer.id))
  const isOwn = !user_id || seed % 4 > 0
  const { plan } = intention
  return {
    shop_id: customer.shop_id,
    out_trade_no: `${create_time}${customer.id}${intention.id % 10}`,
    intention_product_id: intention.id,
    business_type: intention.business_type,
    create_type: isOwn ? '1' : '2',
    source: isOwn ? (intention.id ? '客户详情-意向产品' : '工作台-订单管理') : '客户小程序',
    username: customer.customer_name,
    phone: customer.phone,
    customer_id: customer.id,
    user_id,
    partner_id: referrerOf(world, { shop_id: customer.shop_id, user_id }),
    sub_account_id: customer.sub_account_id,
    create_time,
    delivered: null,
    carxing_id: intention.carxing_id,
    carxing_name: intention.carxing_fullname,
    carxing_appearance: paint(seed),
    carxing_interior: lining(seed),
    car_num: 1,
    license_time: isUsed ? registered : 0,
    mileage: isUsed ? 1.5 + (seed % 60) / 10 : '',
    license_city: isUsed ? nth(cities, seed) : '',
    car_frame_number: isUsed || isTradeIn ? `LSVAM4187C2${180000 + (seed % 9999)}` : '',
    old_carxing_id: intention.old_carxing_id,
    old_carxing_name: intention.old_carxing_fullname,
    old_carxing_appearance: isTradeIn ? paint(seed + 2) : '',
    old_carxing_interior: isTradeIn ? lining(seed + 1) : '',
    old_carxing_license_time: isTradeIn ? registered : 0,
    old_carxing_mileage: isTradeIn ? 3 + (seed % 70) / 10 : '',
    old_carxing_license_city: isTradeIn ? nth(cities, seed + 1) : '',
    order_price,
    old_discount_price: isTradeIn ? hundreds(old_price) : 0,
    deposit: isUsed ? 2000 : 5000,
    usedCoupon: seed % 5 === 0 ? [coupon] : [],
    shop_remark: nth(remarks, seed),
    hire_purchase: plan ? 1 : seed % 2 ? 0 : -1,
    down_payment: plan?.down_payment ?? '',
    monthly_payment: plan?.monthly_payment ?? '',
    number_of_periods: plan?.number_of_periods ?? '',
    commission_id: 0,
    contract: null,
    send_contract: 0,
    collections: [],
    attachment: [],
  }
}

/** Creates the payments and the contract that match an order's status. `index` counts the orders with this status. */
function addPayments(world: World, order: Order, index: number) {
  const { id, status } = order
  const owner = world.account(order.sub_account_id)?.name ?? ''
  const interval = Math.min(DAY, (world.now() - order.create_time) / 6)
  const timeOf = (step: number) => Math.floor(order.create_time + step * interval)
  const paper = papers(world)
  const pay = (step: number, collection: Pick<Collection, 'collection_type' | 'pay_amount' | 'pay_type'>) =>
    order.collections.push({
      id: id * 10 + order.collections.length,
      create_time: timeOf(step),
      pay_time: timeOf(step) + 9 * MINUTE,
      username: owner,
      attachment: collection.pay_type === OFFLINE ? [{ id: 1, file_path: paper.receipt }] : [],
      ...collection,
    })

  if (status === CANCELLED) return
  if (status === AWAITS_DEPOSIT) {
    // Some deposits have been requested, but not paid.
    if (id % 2 === 0) pay(1, { collection_type: 'deposit', pay_amount: order.deposit, pay_type: ONLINE })
    for (const collection of order.collections) collection.pay_time = 0
    return
  }
  pay(1, { collection_type: 'deposit', pay_amount: order.deposit, pay_type: ONLINE })
  if (status === AWAITS_CONTRACT && index % 2 === 0) return

  if (order.hire_purchase < 0) order.hire_purchase = 0
  const isConfirmed = status !== AWAITS_CONTRACT
  order.contract = {
    id: 300000 + id,
    out_trade_no: `HT${order.out_trade_no.slice(0, 10)}${id}`,
    status: isConfirmed ? 1 : 0,
    sign_time: timeOf(2),
    username: order.username,
    phone: order.phone,
    total_amount: order.business_type === 'displace' ? tradeInSum(order) : order.order_price,
    hire_purchase: order.hire_purchase,
    down_payment: order.down_payment,
    monthly_payment: order.monthly_payment,
    number_of_periods: order.number_of_periods,
    remark: id % 3 === 0 ? '含购置税和上牌服务，不含保险。' : '',
  }
  order.send_contract = isConfirmed || index % 4 === 1 ? 1 : 0
  if (isConfirmed) order.attachment = [paper.contract, paper.receipt].map((file_path, n) => ({ id: n + 1, file_path }))

  if (status === AWAITS_BALANCE && id % 2)
    pay(3, { collection_type: 'retainage', pay_amount: 20000, pay_type: OFFLINE })
  if (status === AWAITS_DELIVERY || status === DELIVERED)
    pay(3, { collection_type: 'retainage', pay_amount: owed(order), pay_type: id % 2 ? OFFLINE : ONLINE })
  if (status === DELIVERED) order.delivered = { time: timeOf(4), by: order.sub_account_id }
  if (status === DELIVERED && order.partner_id && id % 2) order.commission_id = 400000 + id
}

/**
 * Sample orders, newest first. Buyers have a delivered order for each intention; most of the others have an open one.
 */
export const ordersOf = defineState((world: World): Order[] => {
  /** The first three employees have orders in all states. The others have none open, so they can leave the store. */
  const busy = [phoneOf.boss, phoneOf.manager, phoneOf.salesperson].map((phone) => world.requireAccount(phone).id)
  const orderCounts = new Map<number, number>()
  const next = (seller: number) => {
    const index = orderCounts.get(seller) ?? 0
    orderCounts.set(seller, index + 1)
    return { status: nth(busy.includes(seller) ? underway : ended, index), type: nth(kinds, index) }
  }

  const ordersFor = (customer: Customer): Omit<Order, 'id'>[] => {
    const { id, status, follows, intentions, sub_account_id } = customer
    const hasBought = status !== POTENTIAL && status !== LOST
    if (customer.is_temporary || !sub_account_id || follows.length === 0) return []
    if (!hasBought && id % 3 === 0) return []
    if (hasBought)
      return intentions
        .slice(0, 3)
        .map((intention, index) => ({ ...sampleOrder(world, customer, intention, id + index), status: DELIVERED }))
    return intentions.slice(0, 1).map((intention) => {
      const { status, type } = next(sub_account_id)
      return {
        ...sampleOrder(
          world,
          customer,
          intention.business_type === type ? intention : withBusinessType(intention, type),
          id,
        ),
        status,
      }
    })
  }

  const orders = customersOf(world)
    .flatMap(ordersFor)
    .toSorted((a, b) => b.create_time - a.create_time)
    .map((order, index, { length }) => ({ id: 8000 + length - index, ...order }))
  const counts = new Map<number, number>()
  for (const order of orders) {
    const index = counts.get(order.status) ?? 0
    counts.set(order.status, index + 1)
    addPayments(world, order, index)
  }
  return orders
})

/** A customer's orders that aren't completed. */
export const openOrders = (world: World, { id }: Pick<Customer, 'id'>) =>
  ordersOf(world).filter(
    ({ customer_id, status }) => customer_id === id && status >= AWAITS_DEPOSIT && status <= AWAITS_DELIVERY,
  )

/**
 * An unpaid order whose salesperson has lost the customer. The customer's next order cancels it. Orders transferred to
 * a colleague without their customer don't count.
 */
export function isAbandoned(world: World, order: Order) {
  const owner = customersOf(world).find(({ id }) => id === order.customer_id)?.sub_account_id
  return order.status === AWAITS_DEPOSIT && owner !== order.sub_account_id && owner !== firstOwner(world, order)
}

/** The order for an intention. Cancelled and abandoned orders are ignored, so that it can be ordered again. */
export const orderOfIntention = (world: World, intentionID: number) =>
  ordersOf(world).find(
    (order) =>
      order.intention_product_id === intentionID &&
      order.status !== CANCELLED &&
      order.status !== WITHDRAWN &&
      !isAbandoned(world, order),
  )

/** Cancels an order before its deposit is paid. */
export function cancelUnpaid(world: World, order: Order) {
  if (order.status !== AWAITS_DEPOSIT) throw new Error('该订单不在待交定状态')
  order.status = CANCELLED
  order.collections = []
  notify(world, order, `客户${order.username}的订单已取消`, orderPage(order.id))
}
