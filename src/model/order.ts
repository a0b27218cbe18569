import { recordLike } from './rows'

const blankOrder = {
  id: 0,
  out_trade_no: '',
  business_type: '',
  /** See `orderStatuses`. */
  status: 0,
  /** Of a trade-in the new car. */
  carxing_name: '',
  /** What a trade-in is paid with in part. */
  old_carxing_name: '',
  /** "1" made by staff, "2" by the customer. */
  create_type: '',
  /** Where it comes from, in words. */
  source: '',
  /** Who earns a rebate by it; 0 for nobody. */
  commission_partner_id: 0,
  /** The rebate, once it is paid. */
  commission_id: 0,
  usedCoupon: [{ id: 0 }],
  /** The customer in his own app. */
  user: { username: '' },
  subAccount: { name: '' },
  create_time: 0,
}

/** A car sold, or about to be. */
export type UserOrder = typeof blankOrder
export const orderFrom = (sent: unknown): UserOrder => recordLike(blankOrder, sent)

const DELIVERED = 5

/** In the order in which an order goes through them; the last two end it early. */
export const orderStatuses = [
  { value: 1, text: '待交定', tone: 'open' },
  { value: 2, text: '待确认合同', tone: 'open' },
  { value: 3, text: '待付尾款', tone: 'open' },
  { value: 4, text: '待交车', tone: 'open' },
  { value: DELIVERED, text: '已交车', tone: 'ended' },
  { value: 99, text: '退单', tone: 'ended' },
  { value: -1, text: '已取消', tone: 'dropped' },
] as const

export const orderStatus = ({ status }: Pick<UserOrder, 'status'>) =>
  orderStatuses.find(({ value }) => value === status)

const pictures: Record<string, string> = {
  new_car: '/static/common/order-new.png',
  buy_used_car: '/static/common/order-used.png',
  displace: '/static/common/order-displace.png',
}
export const orderPicture = ({ business_type }: Pick<UserOrder, 'business_type'>) => pictures[business_type]

export const isTradeIn = ({ business_type }: Pick<UserOrder, 'business_type'>) => business_type === 'displace'

export const orderOrigin = ({ create_type, source }: Pick<UserOrder, 'create_type' | 'source'>) =>
  create_type === '1' ? '销售创建' : source

/** Whether the partner who brought the customer has got his share; nothing before the car is delivered. */
export const rebateState = ({ status, commission_partner_id, commission_id }: UserOrder) =>
  status === DELIVERED && commission_partner_id > 0 ? (commission_id > 0 ? '已返佣' : '未返佣') : ''

declare module '@/runtime/bus' {
  interface BusEvents {
    /** An order was made. */
    refreshOrderList: undefined
  }
}
