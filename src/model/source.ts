import { isRecord } from '@/utils/record'
import { recordLike } from './rows'

/** An offer for a new car. Amounts in yuan. */
export const blankSource = {
  id: 0,
  carxing: { fullname: '', fengmian_image: '' },
  /** Guide price. */
  carxing_price: 0,
  purchase_price: 0,
  /** Difference from the guide price; negative if cheaper. */
  discount: 0,
  color_name: '',
  interior_color_name: '',
  /** Cars left. */
  stock: 0,
  /** The seller's staff account. */
  sub_account_id: 0,
  subAccount: { id: 0, name: '' },
  shop: { name: '', is_resource: 0 },
  releasetime: 0,
  createtime: 0,
  /** End of the offer. */
  overtime: 0,
  remark: '',
  /** Location, and where the car may be sold. Empty means the whole country. */
  resourceLocation: [{ big_area_name: '' }],
  salesLocation: [{ big_area_name: '' }],
}

export type Source = typeof blankSource

/** The first of these fields with a value. */
const firstOf = (sent: Record<string, unknown>, ...names: string[]) =>
  names.map((name) => sent[name]).find((value) => value !== undefined && value !== null && value !== '')

/** Lists use different names for the model, the colours and the store. */
export function sourceOf(sent: unknown): Source {
  const given = isRecord(sent) ? sent : {}
  const shop = isRecord(given.shop) ? given.shop : {}
  return recordLike(blankSource, {
    ...given,
    carxing: isRecord(given.carxing) ? given.carxing : given,
    color_name: firstOf(given, 'color_name', 'colorName', 'waiguanColorName', 'color'),
    interior_color_name: firstOf(given, 'interior_color_name', 'interiorColorName', 'neishiColorName', 'neishi_color'),
    shop: { ...shop, name: shop.name ?? firstOf(given, 'shop_name', 'shopName') },
  })
}

/** An offer of the own store. */
export interface OwnSource extends Source {
  area: { name: string }
  /** Sales region. */
  big_area: string
  procedure_type: string
  insurance: string
  /** Can also be offered to private buyers. */
  isSyncable: boolean
  /** Number of matching requests by dealers, and how many of them the store hasn't quoted for. */
  match: { xunche: number; wait_offer: number }
}

const ownPart = {
  area: { name: '' },
  big_area: '',
  procedure_type: '',
  insurance: '',
  match: { xunche: 0, wait_offer: 0 },
}

export const ownSourceOf = (sent: unknown): OwnSource => ({
  ...recordLike({ ...blankSource, ...ownPart }, sourceOf(sent)),
  isSyncable: isRecord(sent) && sent.canSync === 1,
})

/** Matches are announced on the day of the offer only. */
export const hasFreshWantedCars = ({ releasetime, match }: OwnSource, now = new Date()) =>
  new Date(releasetime * 1000).toDateString() === now.toDateString() && match.xunche + match.wait_offer > 0

/** The employee who offers the car, otherwise the store. */
export const sellerOf = ({ subAccount, shop }: Source) => subAccount.name || shop.name

/** 车在华东区 销全国 */
export const placesOf = ({ resourceLocation, salesLocation }: Source) =>
  `车在${resourceLocation[0]?.big_area_name || '全国'} 销${salesLocation[0]?.big_area_name || '全国'}`

export const blankSourceCounts = { newly_added_total: 0, on_sale_total: 0, total: 0 }

declare module '@/runtime/bus' {
  interface BusEvents {
    /** A brand and series were selected as a filter for the store's own cars. */
    screenCarSeries: { pinpai_id: number; chexi_id: number }
    /** An offer of the own store was saved. */
    refreshSources: undefined
  }
}
