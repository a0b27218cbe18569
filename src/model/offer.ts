import type { CarModel } from './carChoice'
import type { AskingPrice, Price } from './price'
import { areaOf, blankArea, daysOffered, endAfter, locationOf } from './priceTerms'
import type { SourceDetail } from './sourceDetail'

/** Form for the offer of a new car. */
export const blankOffer = () => ({
  carxing: '',
  pinpai_id: 0,
  chexi_id: 0,
  /** 0 for a custom model. */
  carxing_id: 0,
  /** Guide price; empty until a car is chosen. */
  price: '' as number | '',
  /** Colours; 不限 has the id 0. */
  waiguan: '',
  color_id: 0,
  neishi: '',
  neishi_color_id: 0,
  baoxian: '交强险',
  baoxianValue: 1 as number | string,
  /** Validity in days. */
  youxiaoqiValue: '7',
  chengjiaojia: '' as Price,
  /** 1 in stock, 2 on order, 0 not chosen. */
  carStatusValue: 1,
  shouxuValue: '2',
  remark: '',
  /** Location, and where the car may be sold. */
  location: blankArea(),
  sale: blankArea(),
  /** The only province in the older form. */
  area: '',
  area_id: 0,
  /** Also offered to private buyers. */
  isSynced: false,
})

export type Offer = ReturnType<typeof blankOffer>

const option = (value: string, name: string) => ({ name, value })

export const validities = ['1', '3', '7', '15'].map((days) => option(days, `${days}天`))

export const paperwork = [
  option('1', '手续随车'),
  option('2', '手续3-7天'),
  option('3', '手续15天内'),
  option('4', '手续15天以上'),
]

const insurances = ['裸车', '交强险', '店保']

/** Form values of a published offer. The server sends labels where the form has codes. */
export function offerFrom(source: SourceDetail): Offer {
  const { pinpai_id, chexi_id, carxing_id, color_id, neishi_color_id, remark, area, area_id } = source
  return {
    pinpai_id,
    chexi_id,
    carxing_id,
    color_id,
    neishi_color_id,
    remark,
    area,
    area_id,
    carxing: source.carxing.fullname,
    price: source.carxing_price,
    waiguan: source.colorName,
    neishi: source.interiorColorName,
    baoxian: source.insurance,
    baoxianValue: Math.max(0, insurances.indexOf(source.insurance)),
    youxiaoqiValue: String(Math.max(0, daysOffered(source.overtime, source.releasetime))),
    chengjiaojia: source.purchase_price,
    carStatusValue: source.resource_status === '现货' ? 1 : 2,
    shouxuValue: paperwork.find(({ name }) => name === source.procedure_type)?.value ?? '',
    location: areaOf(source.resourceLocation),
    sale: areaOf(source.salesLocation),
    isSynced: source.is_sync === 1,
  }
}

/** The asking price and the guide price. */
export const askingPriceOf = ({ price, chengjiaojia }: Offer): AskingPrice => ({ guide: price, price: chengjiaojia })

/** Form values for another model: colours and price are reset. */
export const withModel = ({ id, full_name, price, pinpai_id = 0, chexi_id = 0 }: CarModel) =>
  ({
    carxing: full_name,
    pinpai_id,
    chexi_id,
    carxing_id: id,
    price,
    chengjiaojia: '',
    waiguan: '',
    color_id: 0,
    neishi: '',
    neishi_color_id: 0,
  }) satisfies Partial<Offer>

const ANYWHERE = [{ big_area_id: 0, province_id: 0 }]

/** Terms that both forms send. The validity starts now. */
export const termsOf = (offer: Offer) => ({
  color_id: offer.color_id,
  neishi_color_id: offer.neishi_color_id,
  overtime: endAfter(offer.youxiaoqiValue),
  remark: offer.remark,
  purchase_price: offer.chengjiaojia,
  resource_status: offer.carStatusValue === 1 ? 1 : 2,
  procedure_type: offer.shouxuValue,
  insurance: offer.baoxianValue,
})

const placesOf = (area: Offer['sale']) => (area.name || area.places.length > 0 ? locationOf(area) : ANYWHERE)

export const offerBody = (offer: Offer) => ({
  pinpai_id: offer.pinpai_id,
  carxing_id: offer.carxing_id,
  ...termsOf(offer),
  resourceLocation: placesOf(offer.location),
  salesLocation: placesOf(offer.sale),
})
