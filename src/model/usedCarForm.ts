import type { CarModel } from './carChoice'
import type { FieldError } from './missing'
import { type Amount, fixed, numberOf, times, wanOf } from './money'
import type { UsedCarDetail } from './usedCar'

export const blankUsedCarForm = () => ({
  /** URLs of the uploaded photos. */
  fileList: [] as string[],
  pinpai_id: '' as number | '',
  chexi_id: '' as number | '',
  carxing_id: '' as number | '',
  fullname: '',
  /** Guide price in yuan; 0 if unknown. */
  price: 0,
  licensed_city: '' as number | '',
  licensed_city_name: '',
  first_licensed_time: '' as number | '',
  /** In 万公里, as typed. */
  mileage: '',
  color: '',
  emission: '',
  addr: '',
  addr_province: '',
  addr_city: '',
  addr_area: '',
  addr_longitude: 0,
  addr_latitude: 0,
  /** 1 private, 2 company. */
  propertyright_type: 1,
  /** 1 private, 2 commercial. */
  use_nature: 1,
  transfer_num: '',
  desc: '',
  /** Both in 万元, as typed. */
  trade_price: '',
  marketing_price: '',
  /** Also shown to customers. */
  is_sync: true,
  /** Also posted in the dealers' circle. */
  sync_business: true,
})

export type UsedCarForm = ReturnType<typeof blankUsedCarForm>

const TEN_THOUSAND = 10_000
const inWan = (amount: number) => fixed(wanOf(amount))

/** Form values of an offer, with rounded amounts. */
export const usedCarFormOf = (car: UsedCarDetail): UsedCarForm => ({
  ...blankUsedCarForm(),
  fileList: car.gallery.map(({ img_path }) => img_path),
  carxing_id: car.carxing_id,
  fullname: car.carxing.fullname,
  price: car.carxing.price,
  licensed_city: car.licensed_city || '',
  licensed_city_name: car.licensed_city_name,
  first_licensed_time: car.first_licensed_time || '',
  mileage: inWan(car.mileage),
  color: car.color,
  emission: car.emission,
  addr: car.addr,
  addr_province: car.addr_province,
  addr_city: car.addr_city,
  addr_area: car.addr_area,
  addr_longitude: car.addr_longitude,
  addr_latitude: car.addr_latitude,
  propertyright_type: car.propertyright_type,
  use_nature: car.use_nature,
  transfer_num: String(car.transfer_num),
  desc: car.desc,
  trade_price: car.trade_price > 0 ? inWan(car.trade_price) : '',
  marketing_price: car.marketing_price > 0 ? inWan(car.marketing_price) : '',
  is_sync: car.is_sync !== 0,
})

/** Form values for another model: colour and prices are reset. */
export const withModel = (model: Partial<CarModel>): Partial<UsedCarForm> => ({
  carxing_id: model.id || '',
  pinpai_id: model.pinpai_id || '',
  chexi_id: model.chexi_id || '',
  fullname: model.fullname ?? '',
  price: model.price ?? 0,
  color: '',
  trade_price: '',
  marketing_price: '',
})

/** Request body. Unchanged amounts are sent as they were, not rounded. */
export function usedCarBody(form: UsedCarForm, before?: UsedCarDetail) {
  const shown = before && usedCarFormOf(before)
  const kept = <Field extends 'mileage' | 'trade_price' | 'marketing_price' | 'transfer_num'>(field: Field) =>
    shown && shown[field] === form[field] ? before[field] : undefined
  const amount = (field: 'mileage' | 'trade_price' | 'marketing_price') =>
    kept(field) ?? times(form[field], TEN_THOUSAND)
  return {
    licensed_city: form.licensed_city,
    first_licensed_time: form.first_licensed_time,
    mileage: amount('mileage'),
    color: form.color,
    picture: form.fileList,
    is_sync: form.is_sync ? 1 : 0,
    sync_business: form.sync_business ? 1 : 0,
    emission: form.emission,
    desc: form.desc,
    addr: form.addr,
    propertyright_type: form.propertyright_type,
    use_nature: form.use_nature,
    transfer_num: kept('transfer_num') ?? (form.transfer_num || 0),
    marketing_price: amount('marketing_price'),
    trade_price: amount('trade_price'),
    // Omit missing parts of the address.
    addr_province: form.addr_province || undefined,
    addr_city: form.addr_city || undefined,
    addr_area: form.addr_area || undefined,
    addr_longitude: form.addr_longitude || undefined,
    addr_latitude: form.addr_latitude || undefined,
    ...(before ? { resourceID: before.id } : { resourceID: '', carxing_id: form.carxing_id }),
  }
}

export type UsedCarBody = ReturnType<typeof usedCarBody>

export const priceNames = { trade_price: '同行价', marketing_price: '销售价' } as const
export const prices = ['trade_price', 'marketing_price'] as const
type Priced = Pick<UsedCarForm, 'price' | (typeof prices)[number]>

const MIN_PRICE = 1000
const MAX_SHARE_OF_GUIDE = 1.5

/** Error for a price in 万元. */
export function priceError(price: keyof typeof priceNames, typed: string, guide: Amount) {
  const name = priceNames[price]
  const yuan = times(typed, TEN_THOUSAND)
  const max = times(Math.trunc(numberOf(guide)), MAX_SHARE_OF_GUIDE)
  if (yuan === 0) return `${name}不能为空`
  if (yuan < MIN_PRICE) return `${name}不能低于1000元，请确定输入是否正确`
  if (max && yuan > max) return `${name}不能高于指导价的50%，请重新输入`
}

function firstError(car: Priced, named: readonly (typeof prices)[number][]): FieldError | undefined {
  for (const name of named) {
    const message = priceError(name, car[name], car.price)
    if (message) return { name, message }
  }
  return undefined
}

/** Prices that were changed. The others stay valid. */
export const typedPrices = (car: Priced, before?: Priced) =>
  prices.filter((price) => car[price] !== (before?.[price] ?? ''))

/** Whether a price is missing or invalid, so that the form can't be sent yet. One valid price is enough. */
export function lacksPrice(car: Priced, before?: Priced) {
  const typed = typedPrices(car, before)
  return (!before && typed.length === 0) || firstError(car, typed) !== undefined
}

export function pricesError(car: Priced, before?: Priced) {
  const typed = typedPrices(car, before)
  return firstError(
    car,
    prices.filter((price) => !car[price] || typed.includes(price)),
  )
}
