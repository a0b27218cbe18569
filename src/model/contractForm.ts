import type { Contract } from './contract'
import type { BusinessType } from './customerIntention'
import type { Needs } from './missing'
import { stripSeparators } from './mobile'
import { inCents, numberOf } from './money'
import type { UserOrder } from './order'
import { receivable, tradeInSum } from './orderSums'
import { INSTALMENTS, planOf, type Sale } from './sale'

/** Each business type has its own form; "general" suits any order. */
export type ContractKind = BusinessType | 'general'

/** An order always has a price, so 0 means that none was entered. */
const priceText = (amount: number) => (amount ? inCents(`${amount}`) : '')
/** Other numbers may be 0: only an empty one is missing. */
const optionalNumber = (amount: string) => amount && `${numberOf(amount)}`
const optionalCents = (yuan: string) => inCents(optionalNumber(yuan))

/** Initial values of a contract, from its order. */
export function saleOf(order: UserOrder): Partial<Sale> {
  const byInstalments = order.hire_purchase === INSTALMENTS
  return {
    username: order.username,
    phone: stripSeparators(order.phone),
    license_time: order.license_time || '',
    mileage: optionalNumber(order.mileage),
    license_city: order.license_city,
    old_carxing_license_time: order.old_carxing_license_time || '',
    old_carxing_mileage: optionalNumber(order.old_carxing_mileage),
    old_carxing_license_city: order.old_carxing_license_city,
    car_frame_number: order.car_frame_number,
    order_price: priceText(order.order_price),
    old_discount_price: optionalCents(order.old_discount_price),
    deposit: priceText(order.deposit),
    // Optional in the order, but required here.
    hire_purchase: byInstalments || order.hire_purchase === 0 ? order.hire_purchase : '',
    ...(byInstalments && {
      down_payment: optionalCents(order.down_payment),
      monthly_payment: optionalCents(order.monthly_payment),
      number_of_periods: order.number_of_periods || 24,
    }),
  }
}

/** Values of an existing contract that replace the order's. */
export const contractValues = ({ sign_time, total_amount, remark }: Contract): Partial<Sale> => ({
  sign_time,
  total_amount: inCents(`${total_amount}`),
  shop_remark: remark,
})

/** Amount that the customer will owe; negative if the store has to pay. */
export const amountOwed = (order: UserOrder, kind: ContractKind, sale: Sale) =>
  kind === 'displace'
    ? tradeInSum({ ...sale, usedCoupon: order.usedCoupon })
    : receivable(order, sale.total_amount || sale.order_price)

// Required fields, in the order of their messages.

const buyer = { username: '请输入客户名称', phone: '请输入客户手机' } as const

const byInstalments = (field: 'down_payment' | 'monthly_payment', message: string) => (sale: Sale) =>
  sale.hire_purchase === INSTALMENTS && !sale[field].trim() && message

const plan: Needs<Sale> = {
  hire_purchase: '请选择购车方案',
  down_payment: byInstalments('down_payment', '请输入分期首付'),
  monthly_payment: byInstalments('monthly_payment', '请输入分期月供'),
}

const amount: Needs<Sale> = {
  total_amount({ total_amount, deposit }) {
    if (!total_amount.trim()) return '请输入合同金额'
    return numberOf(total_amount) <= numberOf(deposit) && '合同金额必须大于定金金额'
  },
}

export const contractNeeds: Record<ContractKind, Needs<Sale>> = {
  // The number of periods is marked as required, but never empty.
  new_car: { ...buyer, ...plan, number_of_periods: () => false, ...amount },
  buy_used_car: {
    ...buyer,
    license_time: '请选择上牌时间',
    mileage: '请输入行驶里程',
    license_city: '请选择上牌城市',
    car_frame_number: '请输入车架号',
    ...plan,
    ...amount,
  },
  displace: {
    ...buyer,
    old_carxing_license_time: '请输入上牌时间',
    old_carxing_mileage: '请输入行驶里程',
    old_carxing_license_city: '请输入上牌城市',
    old_discount_price: '请输入旧车折价',
    order_price: '请输入新车价格',
    ...plan,
  },
  general: amount,
}

// Request body.

const carFacts: Record<ContractKind, (sale: Sale) => object> = {
  new_car: () => ({}),
  buy_used_car: ({ license_time, mileage, license_city, car_frame_number }) => ({
    license_time,
    mileage,
    license_city,
    car_frame_number,
  }),
  displace: (sale) => ({
    old_carxing_license_time: sale.old_carxing_license_time,
    old_carxing_mileage: sale.old_carxing_mileage,
    old_carxing_license_city: sale.old_carxing_license_city,
    car_frame_number: sale.car_frame_number,
    // The total is computed from these prices, so they are needed when the contract is opened again.
    order_price: sale.order_price,
    old_discount_price: sale.old_discount_price,
  }),
  general: () => ({}),
}

/** The total of a trade-in is computed from its prices. */
export const contractBody = (order: UserOrder, kind: ContractKind, sale: Sale) => ({
  signTime: sale.sign_time,
  username: sale.username,
  ...(kind !== 'general' && { phone: sale.phone, ...carFacts[kind](sale), ...planOf(sale) }),
  totalAmount: kind === 'displace' ? amountOwed(order, kind, sale) : sale.total_amount,
  remark: sale.shop_remark,
})
