import type { Customer } from './customer'
import type { BusinessType } from './customerIntention'
import type { Needs } from './missing'
import { MOBILE } from './mobile'
import { numberOf } from './money'

/** An id, a choice or a time in Unix seconds; empty if not set. */
type Chosen = number | ''
const none = '' as Chosen

/** Fields of the forms for orders and contracts, named as in an order. Each form shows some of them. */
export const blankSale = () => ({
  username: '',
  phone: '',
  /** In a trade-in, the new car. */
  carxing_id: none,
  carxing_name: '',
  carxing_price: '',
  year: '',
  carxing_appearance: '',
  carxing_interior: '',
  // For the sale of a used car. Distances are in 万公里.
  license_time: none,
  mileage: '',
  license_city: '',
  // The trade-in.
  old_carxing_id: none,
  old_carxing_name: '',
  old_carxing_appearance: '',
  old_carxing_interior: '',
  old_carxing_license_time: none,
  old_carxing_mileage: '',
  old_carxing_license_city: '',
  old_discount_price: '',
  /** For either used car. */
  car_frame_number: '',
  order_price: '',
  deposit: '',
  /** One of `plans`. */
  hire_purchase: none,
  down_payment: '',
  number_of_periods: 24,
  monthly_payment: '',
  // For contracts only.
  sign_time: none,
  total_amount: '',
  shop_remark: '',
})

export type Sale = ReturnType<typeof blankSale>

// Payment

export const INSTALMENTS = 1
const UNDECIDED = -1
export const plans = [
  { name: '全款', value: 0 },
  { name: '分期', value: INSTALMENTS },
  { name: '未知', value: UNDECIDED },
] as const
export const months = [12, 24, 36, 48, 60].map((value) => ({ value, name: `${value}` }))

/** Instalments typed for another plan stay in the form, but aren't sent. */
export const planOf = ({ hire_purchase, down_payment, number_of_periods, monthly_payment }: Sale) => ({
  hire_purchase: hire_purchase === '' ? UNDECIDED : hire_purchase,
  ...(hire_purchase === INSTALMENTS
    ? { down_payment, number_of_periods, monthly_payment }
    : { down_payment: '', number_of_periods: '', monthly_payment: '' }),
})

// Required fields of an order, in the order of the checks.

const buyer = {
  username: '客户名称不能为空！',
  phone: ['客户手机不能为空！', MOBILE, '请输入正确的手机号码'],
} as const satisfies Needs<Sale>

const deposit = {
  deposit: ['定金不能为空', (typed: string) => numberOf(typed) > 0, '定金必须大于0'],
} as const satisfies Needs<Sale>

const car = {
  carxing_id: '请选择产品',
  carxing_appearance: '请选择外观',
  carxing_interior: '请选择内饰',
} as const satisfies Needs<Sale>

export const orderNeeds: Record<BusinessType, Needs<Sale>> = {
  new_car: { ...buyer, ...car, order_price: '请输入报价', ...deposit },
  buy_used_car: {
    ...buyer,
    ...car,
    license_time: '请选择上牌时间',
    mileage: '请输入行驶里程',
    license_city: '请选择上牌城市',
    order_price: '请输入报价',
    ...deposit,
  },
  displace: {
    ...buyer,
    old_carxing_id: '请选择旧车型',
    old_carxing_appearance: '请选择旧车外观',
    old_carxing_interior: '请选择旧车内饰',
    old_carxing_license_time: '请选择上牌时间',
    old_carxing_mileage: '请输入行驶里程',
    old_carxing_license_city: '请选择上牌城市',
    carxing_id: '请选择新车型',
    carxing_appearance: '请选择新车外观',
    carxing_interior: '请选择新车内饰',
    order_price: '请输入新车价格',
    old_discount_price: '请输入旧车折价',
    ...deposit,
  },
}

/** Details of the cars by business type. */
const carFacts = {
  new_car: () => ({}),
  buy_used_car: ({ license_time, license_city, mileage, car_frame_number }: Sale) => ({
    license_time,
    license_city,
    mileage,
    car_frame_number,
  }),
  displace: (sale: Sale) => ({
    old_carxing_id: sale.old_carxing_id,
    old_carxing_name: sale.old_carxing_name,
    old_carxing_appearance: sale.old_carxing_appearance,
    old_carxing_interior: sale.old_carxing_interior,
    old_carxing_license_time: sale.old_carxing_license_time,
    old_carxing_mileage: sale.old_carxing_mileage,
    old_carxing_license_city: sale.old_carxing_license_city,
    car_frame_number: sale.car_frame_number,
    old_discount_price: sale.old_discount_price,
  }),
}

/** The page that the order was started from, and the customer's intention. */
interface Origin {
  source: string
  intention_product_id: string
}

export const newOrder = (business_type: BusinessType, sale: Sale, { source, intention_product_id }: Origin) => ({
  channel: 1,
  source,
  create_type: 1,
  business_type,
  username: sale.username,
  phone: sale.phone,
  carxing_id: sale.carxing_id,
  carxing_name: sale.carxing_name,
  carxing_appearance: sale.carxing_appearance,
  carxing_interior: sale.carxing_interior,
  car_num: 1,
  ...carFacts[business_type](sale),
  order_price: sale.order_price,
  deposit: sale.deposit,
  shop_remark: sale.shop_remark,
  order_type: 'common',
  intention_product_id,
  ...planOf(sale),
})

/** The owner of a phone number's customer. Orders can be created directly for own customers only. */
export function ownerOf(customer: Customer | undefined, account: number): 'nobody' | 'pool' | 'colleague' | 'self' {
  if (!customer) return 'nobody'
  if (!customer.sub_account_id) return 'pool'
  return customer.sub_account_id === account ? 'self' : 'colleague'
}
