import { withCities } from './address'
import type { Contract } from './contract'
import { recordLike } from './rows'

const blankOrder = {
  id: 0,
  out_trade_no: '',
  business_type: '',
  /** See `orderStatuses`. */
  status: 0,
  /** "1" created by staff, "2" by the customer. */
  create_type: '',
  /** Label of the order's origin. */
  source: '',
  create_time: 0,
  /** The salesperson in charge. */
  sub_account_id: 0,
  subAccount: { name: '' },
  /** As entered in the order. */
  username: '',
  phone: '',
  customer: { id: 0, is_temporary: 0, customer_name: '' },
  user_id: 0,
  /** The customer's account in the customers' app, and the partner who referred them. */
  user: { username: '', phone: '', parent_id: 0 },

  /** The car being bought. */
  carxing_id: 0,
  carxing_name: '',
  carxing: { fullname: '', price: 0, fengmian_image: '' },
  carxing_appearance: '',
  carxing_interior: '',
  car_color_name: '',
  car_interior_color_name: '',
  car_num: 0,
  /** For used cars. In a trade-in, the frame number is the old car's. */
  license_time: 0,
  /** In 万公里. Text, like all optional numbers: empty means unknown, 0 is a value. */
  mileage: '',
  license_city: '',
  car_frame_number: '',

  /** The trade-in. */
  old_carxing_id: 0,
  old_carxing_name: '',
  old_carxing_appearance: '',
  old_carxing_interior: '',
  old_carxing_license_time: 0,
  old_carxing_mileage: '',
  old_carxing_license_city: '',
  old_discount_price: '',

  /** All amounts are in yuan. */
  order_price: 0,
  deposit: 0,
  discount_amount: 0,
  usedCoupon: [{ id: 0, couponInfo: { amount: 0, coupon: { title: '' } } }],
  /** Amount owed by the contract. */
  actualPayment: 0,
  receivedAmount: 0,
  /** 1 by instalments, 0 in full, -1 unknown. */
  hire_purchase: -1,
  down_payment: '',
  monthly_payment: '',
  number_of_periods: 0,
  shop_remark: '',

  contract_id: 0,
  /** Whether the contract was sent to the customer for confirmation. */
  send_contract: 0,
  /** The pending payment request. */
  collection_id: 0,
  /** Partner who gets a rebate; 0 for none. */
  commission_partner_id: 0,
  /** The rebate, once paid. */
  commission_id: 0,
}

/** A car sale, from deposit to delivery. */
export type UserOrder = typeof blankOrder

export function orderFrom(sent: unknown): UserOrder {
  const order = withCities(recordLike(blankOrder, sent))
  return { ...order, carxing_name: order.carxing_name || order.carxing.fullname }
}

/** Buyers without an account in the customers' app are in the store's customer list. */
export const buyerName = ({ user, customer, username }: Pick<UserOrder, 'user' | 'customer' | 'username'>) =>
  user.username || customer.customer_name || username || '暂无'

export const AWAITS_DEPOSIT = 1
export const AWAITS_CONTRACT = 2
export const AWAITS_BALANCE = 3
export const AWAITS_DELIVERY = 4
export const DELIVERED = 5
export const WITHDRAWN = 99
export const CANCELLED = -1

/** In the order of the process. The last two end it early. */
export const orderStatuses = [
  { value: AWAITS_DEPOSIT, name: '待交定', tone: 'open' },
  { value: AWAITS_CONTRACT, name: '待确认合同', tone: 'open' },
  { value: AWAITS_BALANCE, name: '待付尾款', tone: 'open' },
  { value: AWAITS_DELIVERY, name: '待交车', tone: 'open' },
  { value: DELIVERED, name: '已交车', tone: 'ended' },
  { value: WITHDRAWN, name: '退单', tone: 'ended' },
  { value: CANCELLED, name: '已取消', tone: 'dropped' },
] as const

export const orderStatus = ({ status }: Pick<UserOrder, 'status'>) =>
  orderStatuses.find(({ value }) => value === status)

export const orderSteps = ['交定金', '确认合同', '付尾款', '交车']

/** Number of completed steps. A withdrawn order keeps the last known number. */
export const stepsDone = ({ status }: Pick<UserOrder, 'status'>, before = 0): number =>
  status === WITHDRAWN ? before : status === CANCELLED ? 0 : Math.max(0, status - 1)

const businesses: Record<string, string> = {
  new_car: '新车',
  buy_used_car: '买二手车',
  used_car: '卖二手车',
  displace: '以旧换新',
}
export const orderBusiness = ({ business_type }: Pick<UserOrder, 'business_type'>) => businesses[business_type] ?? ''

const pictures: Record<string, string> = {
  new_car: '/static/common/order-new.png',
  buy_used_car: '/static/common/order-used.png',
  displace: '/static/common/order-displace.png',
}
export const orderPicture = ({ business_type }: Pick<UserOrder, 'business_type'>) => pictures[business_type]

export const isTradeIn = ({ business_type }: Pick<UserOrder, 'business_type'>) => business_type === 'displace'

const makers: Record<string, string> = { 1: '销售创建', 2: '用户创建' }
export const orderMaker = ({ create_type }: Pick<UserOrder, 'create_type'>) => makers[create_type] ?? ''

/** Origin of an order. For those created by customers, the server knows more. */
export const orderOrigin = (order: Pick<UserOrder, 'create_type' | 'source'>) =>
  order.create_type === '1' ? orderMaker(order) : order.source

const plans: Record<string, string> = { 0: '全款', 1: '分期' }
export const buyPlan = ({ hire_purchase }: Pick<UserOrder, 'hire_purchase'>) => plans[hire_purchase] ?? '未知'

/** Whether the referring partner was paid; empty before delivery. */
export const rebateState = ({ status, commission_partner_id, commission_id }: UserOrder) =>
  status === DELIVERED && commission_partner_id > 0 ? (commission_id > 0 ? '已返佣' : '未返佣') : ''

const isOpen = ({ status }: UserOrder) => status >= AWAITS_DEPOSIT && status <= AWAITS_DELIVERY

/** The next step of an order, for its owner only. */
export function nextAction({ status, contract_id }: UserOrder, isOwner: boolean) {
  if (!isOwner) return
  if (status === AWAITS_DEPOSIT) return '去收定'
  if (status === AWAITS_CONTRACT) return contract_id > 0 ? undefined : '创建合同'
  if (status === AWAITS_BALANCE) return '去收尾款'
  if (status === AWAITS_DELIVERY) return '确认交车'
}

/** Before the deposit, there is nothing to withdraw. */
export const mayWithdraw = (order: UserOrder, isOwner: boolean) =>
  isOwner && isOpen(order) && order.status !== AWAITS_DEPOSIT

export const rebateIsDue = (order: UserOrder) => rebateState(order) === '未返佣'

export function footAction(order: UserOrder, isOwner: boolean) {
  if (order.commission_id > 0) return '已返佣'
  if (!isOwner) return
  if (isOpen(order)) return '上传合同凭证'
  if (rebateIsDue(order)) return '返佣'
}

export function contractActions({ status, send_contract }: UserOrder, contract: Contract, isOwner: boolean) {
  if (!isOwner || status === WITHDRAWN || contract.id === 0 || contract.status === 1) return []
  const send = send_contract > 0 ? '再次发送确认合同' : '发送至客户确认合同'
  return contract.status === 0 ? ['编辑', send] : ['编辑']
}

/** Placeholder for an order without a contract. */
export function contractMissing({ status }: UserOrder, isOwner: boolean) {
  if (status === AWAITS_CONTRACT) return isOwner ? 'create' : 'pending'
  return [AWAITS_DEPOSIT, CANCELLED, WITHDRAWN].includes(status) ? 'empty' : undefined
}

const contractPages: Record<string, 'new-car' | 'buy-used-car' | 'displace'> = {
  new_car: 'new-car',
  buy_used_car: 'buy-used-car',
  displace: 'displace',
}

/** The page of an order's contract, or its form; undefined for other business types. */
export function contractPage({ business_type }: Pick<UserOrder, 'business_type'>, kind: 'form' | 'detail') {
  const name = contractPages[business_type]
  return name && (`/pages/management/contract-${kind}/${name}` as const)
}

const blankCollection = {
  id: 0,
  /** "deposit" or "retainage" (the balance). */
  collection_type: '',
  /** 2 online, otherwise with vouchers. */
  pay_type: 0,
  pay_amount: '',
  /** 0 while unpaid. */
  pay_time: 0,
  create_time: 0,
  /** Name of the requester. */
  username: '',
  attachment: [{ file_path: '' }],
}

/** A payment of an order, made or requested. */
export type Collection = typeof blankCollection
export const collectionFrom = (sent: unknown): Collection => recordLike(blankCollection, sent)

export const ONLINE = 2
export const OFFLINE = 1

const collections: Record<string, string> = { deposit: '定金', retainage: '尾款' }
export const collectionKind = ({ collection_type }: Collection) => collections[collection_type] ?? ''

/** A paid deposit cancels the other requests for one. */
export const depositIsPaid = (all: Collection[]) =>
  all.some(({ collection_type, pay_time }) => collection_type === 'deposit' && pay_time > 0)

export const mayShare = ({ collection_type, pay_time }: Collection, { status }: UserOrder, isPaid: boolean) =>
  collection_type === 'deposit' && pay_time === 0 && !isPaid && status !== CANCELLED

/** The mini program's card for a payment. Without a payment, the customer pays the open amount. */
export function payLink({ id, carxing }: UserOrder, seller: string, collectionID?: number) {
  const payment = collectionID ? `&collectionID=${collectionID}` : ''
  return {
    type: 5,
    title: `${seller}发起一笔订单待支付`,
    imageUrl: carxing.fengmian_image,
    path: `pagesB/myOrderDetail/myOrderDetail?id=${id}${payment}&isFromShop=true`,
  }
}

declare module '@/runtime/bus' {
  interface BusEvents {
    /** An order was created. */
    refreshOrderList: undefined
    /** Vouchers were added to an order. */
    'upload-voucher-success': undefined
    contractSaved: undefined
  }
}
