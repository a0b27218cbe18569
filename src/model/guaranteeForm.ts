import { fromJson, isRecord } from '@/utils/record'
import type { AccountRecord } from './account'
import { fixed, numberOf, times, type Amount } from './money'
import type { SourceDetail } from './sourceDetail'
import type { CarQuote, WantedCarDetail } from './wantedCar'

/** Form of a new guaranteed trade, in the order of the request body. */
export const blankTrade = (minimum: number | string = '') => ({
  /** Total deposit, in the format of the setting until it is computed. */
  pay_money: minimum,
  com_name: '',
  buy_phone: '',
  outside_color: '',
  inside_color: '',
  big_area_id: '' as number | string,
  ticket_type: '0',
  /** Planned day of the handover in Unix seconds. */
  appoint_submittime: '' as number | '',
  to_store: '0',
  remark: '',
  shop_resource_id: '' as number | '',
  install_type: '3' as '3' | 4,
  single: '',
  xunche_offer_id: '' as number | '',
  buy_number: 1,
  /** Deposit per car. */
  deposit: minimum,
})

export type TradeForm = ReturnType<typeof blankTrade>

/** A car to buy under guarantee: its seller, the data shown, and values for the form. */
export interface CarToBuy {
  seller: { company: string; name: string; phone: string }
  name: string
  guidePrice: Amount
  guige: string
  area: string
  price: Amount
  form: Partial<TradeForm>
}

interface SellingStore {
  shop: { name: string; op_name: string; op_phone: string }
  subAccount: { id: number; name: string; phone: string }
}

const sellerIn = ({ shop, subAccount }: SellingStore) => ({
  company: shop.name,
  name: subAccount.id ? subAccount.name : shop.op_name,
  phone: subAccount.id ? subAccount.phone : shop.op_phone,
})

export const carOnOffer = (source: SourceDetail, buyer: AccountRecord | null): CarToBuy => ({
  seller: sellerIn(source),
  name: source.carxing.fullname,
  guidePrice: source.carxing_price,
  guige: source.carxing.guige,
  area: source.big_area,
  price: source.purchase_price,
  form: {
    com_name: buyer?.name ?? '',
    buy_phone: buyer?.phone ?? '',
    outside_color: source.colorName,
    inside_color: source.interiorColorName,
    big_area_id: source.big_area_id,
    shop_resource_id: source.id,
  },
})

/** The buyer is the employee who requested the car, otherwise the store. */
export const quotedCar = (wantedCar: WantedCarDetail, quote: CarQuote, buyer: AccountRecord | null): CarToBuy => {
  const asker = wantedCar.subAccount.name || wantedCar.subAccount.phone ? wantedCar.subAccount : buyer?.shop
  return {
    seller: sellerIn(quote),
    name: wantedCar.pinpai_name + wantedCar.chexi_name + wantedCar.carxing_name,
    guidePrice: wantedCar.price,
    guige: wantedCar.guige,
    area: wantedCar.quyuyaoqiu,
    price: quote.offer_price,
    form: {
      com_name: asker?.name ?? '',
      buy_phone: asker?.phone ?? '',
      outside_color: wantedCar.waiguan,
      inside_color: wantedCar.neishi,
      big_area_id: wantedCar.big_area_id,
      xunche_offer_id: quote.id,
      install_type: 4,
    },
  }
}

export const wholeDeposit = ({ deposit, buy_number }: Pick<TradeForm, 'deposit' | 'buy_number'>) =>
  fixed(times(deposit, buy_number))

export const isTooLow = (deposit: Amount, minimum: Amount) => numberOf(deposit) < numberOf(minimum)

export const ALIPAY = 2

/** Order data for the phone's payment app. For WeChat an object, possibly as JSON in `result`; for Alipay a string. */
export function paymentOrder(sent: unknown, payType: number): unknown {
  if (!isRecord(sent)) return undefined
  const { result } = sent
  if (payType === ALIPAY) return typeof result === 'string' && result ? result : undefined
  const order = isRecord(result) ? result : typeof result === 'string' && result ? fromJson(result) : sent
  return isRecord(order) && Object.keys(order).length > 0 ? order : undefined
}
