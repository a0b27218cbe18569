import { plus } from '../../../src/model/money'
import { DELIVERED } from '../../../src/model/order'
import { openAmount, couponSum, receivable } from '../../../src/model/orderSums'
import type { Fields } from '../../fields'
import type { Account } from '../../records'
import { DAY } from '../../sample'
import type { World } from '../../world'
import { pictureOf } from '../car/looks'
import { modelOf } from '../car/models'
import { customersOf } from '../customer/sample'

export interface Collection {
  id: number
  collection_type: 'deposit' | 'retainage'
  pay_type: number
  pay_amount: number
  /** 0 while unpaid. */
  pay_time: number
  create_time: number
  username: string
  attachment: { id: number; file_path: string }[]
}

/** Payment plan of an order and its contract. */
export interface Plan {
  hire_purchase: number
  down_payment: number | ''
  monthly_payment: number | ''
  number_of_periods: number | ''
}

export interface Contract extends Plan {
  id: number
  out_trade_no: string
  status: -1 | 0 | 1
  sign_time: number
  username: string
  phone: string
  total_amount: number
  remark: string
}

/** An order. Totals are computed when needed. */
export interface Order extends Plan {
  id: number
  shop_id: number
  out_trade_no: string
  /** The intention that led to this order. */
  intention_product_id: number
  business_type: string
  status: number
  create_type: '1' | '2'
  source: string
  username: string
  phone: string
  customer_id: number
  /** Account in the customers' app, and the partner who referred the customer; 0 for none. */
  user_id: number
  partner_id: number
  sub_account_id: number
  create_time: number
  /** Time of delivery, and the employee in charge. */
  delivered: { time: number; by: number } | null

  carxing_id: number
  carxing_name: string
  carxing_appearance: string
  carxing_interior: string
  car_num: number
  license_time: number
  mileage: number | ''
  license_city: string
  car_frame_number: string
  old_carxing_id: number
  old_carxing_name: string
  old_carxing_appearance: string
  old_carxing_interior: string
  old_carxing_license_time: number
  old_carxing_mileage: number | ''
  old_carxing_license_city: string

  order_price: number
  old_discount_price: number
  deposit: number
  usedCoupon: { id: number; couponInfo: { amount: number; coupon: { title: string } } }[]
  shop_remark: string
  /** The rebate, once paid. */
  commission_id: number
  contract: Contract | null
  /** Whether the contract was sent to the customer for confirmation. */
  send_contract: 0 | 1
  collections: Collection[]
  attachment: { id: number; file_path: string }[]
}

export const received = ({ collections }: Order) =>
  plus(...collections.map(({ pay_time, pay_amount }) => (pay_time > 0 ? pay_amount : 0)))

/** Totals of an order, computed from its prices, contract and payments. */
export function sumsOf(order: Order) {
  const { contract, order_price } = order
  const total = contract ? contract.total_amount : plus(order_price, -order.old_discount_price)
  return {
    status: order.status,
    contract_id: contract?.id ?? 0,
    discount_amount: couponSum(order.usedCoupon),
    actualPayment: contract ? receivable(order, total) : plus(total, -couponSum(order.usedCoupon)),
    receivedAmount: received(order),
  }
}

export const owed = (order: Order) => openAmount(sumsOf(order))

/** An order in the app's format. */
export function recordOf(world: World, order: Order) {
  const { contract: _contract, collections, attachment: _attachment, partner_id, ...more } = order
  const { shop_id: _shop, delivered: _delivered, ...fields } = more
  const customer = customersOf(world).find(({ id }) => id === order.customer_id)
  const model = modelOf(order.carxing_id)
  return {
    ...fields,
    ...sumsOf(order),
    collection_id: collections.findLast(({ pay_time }) => pay_time === 0)?.id ?? 0,
    commission_partner_id: partner_id,
    customer: customer && {
      id: customer.id,
      is_temporary: customer.is_temporary,
      customer_name: customer.customer_name,
    },
    user: order.user_id
      ? { id: order.user_id, username: order.username, phone: order.phone, parent_id: partner_id }
      : null,
    subAccount: { id: order.sub_account_id, name: world.account(order.sub_account_id)?.name ?? '' },
    carxing: {
      fullname: order.carxing_name,
      price: model?.price ?? 0,
      fengmian_image: model ? pictureOf(model, 'silver') : '',
    },
    car_color_name: order.carxing_appearance,
    car_interior_color_name: order.carxing_interior,
  }
}

/** Includes the order's data about the cars. */
export const contractOf = (order: Order, contract: Contract) => ({
  ...Object.fromEntries(
    Object.entries(order).filter(([key]) => /^(old_)?carxing_|^car_|^license_|^mileage$|^deposit$/.test(key)),
  ),
  ...contract,
})

/** Parses a range. Empty ends are unlimited. */
const span = (text: string) => {
  const [from = '', until = ''] = text.split(',')
  return { isOpen: !text, from: Number(from), until: until ? Number(until) : Infinity }
}

/** Filter of a list. Empty fields are ignored, and the last day of a period is included. */
export function matches(search: Fields): (order: Order) => boolean {
  const [keyword, status, type, rebate] = ['keyword', 'status', 'businessType', 'commissionStatus'].map((key) =>
    search.text(key).trim(),
  )
  const days = span(search.text('createTime'))
  const amount = span(search.text('totalAmount'))
  const inAmount = ({ contract }: Order) =>
    contract !== null && contract.total_amount >= amount.from && contract.total_amount <= amount.until
  return (order) =>
    (!keyword || order.username.includes(keyword) || order.out_trade_no.includes(keyword)) &&
    (!status || `${order.status}` === status) &&
    (!type || order.business_type === type) &&
    (days.isOpen || (order.create_time >= days.from && order.create_time < days.until + DAY)) &&
    (amount.isOpen || inAmount(order)) &&
    (!rebate || (order.status === DELIVERED && order.partner_id > 0 && order.commission_id > 0 === (rebate === '2')))
}

export const isOwner = ({ sub_account_id }: Order, { id }: Account) => sub_account_id === id
