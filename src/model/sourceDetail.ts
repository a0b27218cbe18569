import { isRecord } from '@/utils/record'
import { listFrom, recordLike } from './rows'

/** Location or sales region of a car. */
const blankLocation = { location_name: '', big_area_id: 0, big_area_name: '', province_id: 0, province_name: '' }

export type SourceLocation = typeof blankLocation

/** Details of an offer for a new car. Amounts in yuan, times in Unix seconds. */
const blankSourceDetail = {
  id: 0,
  pinpai_id: 0,
  chexi_id: 0,
  carxing_id: 0,
  carxing: { fullname: '', guige: '' },
  carxing_price: 0,
  purchase_price: 0,
  /** Difference from the guide price; negative if cheaper. */
  discount: 0,
  /** Empty for any colour. */
  colorName: '',
  interiorColorName: '',
  color_id: 0,
  neishi_color_id: 0,
  /** Labels, not codes. */
  insurance: '',
  procedure_type: '',
  resource_status: '',
  /** 0 for an unlimited offer. */
  overtime: 0,
  releasetime: 0,
  number: '',
  /** 1 on sale, -1 taken down. */
  status: 0,
  is_preferential: 0,
  /** Id of the viewer's favourite; 0 if it isn't one. */
  collection_id: 0,
  remark: '',
  /** The only province and region in the older form. */
  area: '',
  area_id: 0,
  big_area: '',
  big_area_id: 0,
  resourceLocation: [blankLocation],
  salesLocation: [blankLocation],
  is_sync: 0,
  sub_account_id: 0,
  subAccount: { id: 0, name: '', head_image: '', phone: '' },
  shop: { id: 0, name: '', addr: '', authentication_type: 0, op_name: '', op_phone: '' },
}

/** `images`: URLs of the model's pictures. */
export type SourceDetail = typeof blankSourceDetail & { images: string[] }

export function sourceDetailOf(sent: unknown): SourceDetail {
  const carxing = isRecord(sent) && isRecord(sent.carxing) ? sent.carxing : {}
  const images = listFrom(carxing.collect_images).filter((image) => typeof image === 'string')
  return { ...recordLike(blankSourceDetail, sent), images }
}

/** Whether the viewer can trade an offer, or why not: it is their own, was taken down or has expired. */
export function dealOn(source: SourceDetail, ownShop: number | undefined): 'open' | 'own' | 'down' | 'ended' {
  if (source.status !== 1) return 'down'
  if (hasEnded(source)) return 'ended'
  return source.shop.id === ownShop ? 'own' : 'open'
}

/** Unlimited offers don't expire. */
export const hasEnded = ({ overtime }: Pick<SourceDetail, 'overtime'>, now = Date.now()) =>
  overtime > 0 && overtime < Math.floor(now / 1000)

export const shareSummary = (source: SourceDetail) =>
  [
    source.colorName,
    source.interiorColorName,
    source.carxing.guige,
    source.insurance,
    source.area,
    source.procedure_type,
    source.big_area,
    source.resource_status,
    source.remark,
  ].join('/')
