import { isRecord } from '@/utils/record'
import type { Fact } from './facts'
import { recordLike } from './rows'

/** A dealer's request for a new car. Amounts in yuan, times in Unix seconds. */
export const blankWantedCar = {
  id: 0,
  pinpai_id: 0,
  chexi_id: 0,
  carxing_id: 0,
  pinpai_name: '',
  chexi_name: '',
  carxing_name: '',
  pinpai: { logo_image: '' },
  carxing: { fullname: '', fengmian_image: '' },
  /** Guide price. */
  price: 0,
  /** Exterior and interior colour. */
  waiguan: '',
  neishi: '',
  /** Place of registration. */
  shangpai_addr: '',
  /** Maximum distance for picking up the car. */
  tichejuli: '',
  /** Regions that the car may come from. */
  quyuyaoqiu: '',
  big_area_id: 0,
  /** Validity in hours. */
  youxiaoqi: 0,
  /** Last renewal; 0 if never renewed. */
  releasetime: 0,
  createtime: 0,
  /** Time of expiry. */
  expire_time: 0,
  /** "0" no quote yet, "1" quotes received, "2" expired, "3" dealt. */
  status: '0',
  total_offer: 0,
  total_offer_people_num: 0,
  /** Number of matching offers. */
  match_count: 0,
  remark: '',
}

export type WantedCar = typeof blankWantedCar

/** Some responses have logo and full name at the top level, others inside brand and model. */
const withParts = (sent: unknown) => {
  const given = isRecord(sent) ? sent : {}
  return {
    ...given,
    pinpai: isRecord(given.pinpai) ? given.pinpai : { logo_image: given.logo_image ?? given.pinpai_logo },
    carxing: isRecord(given.carxing)
      ? given.carxing
      : { fullname: given.fullname, fengmian_image: given.fengmian_image },
  }
}

export const wantedCarOf = (sent: unknown): WantedCar => recordLike(blankWantedCar, withParts(sent))

/** A quote for a requested car. */
export const blankQuote = {
  id: 0,
  shop_id: 0,
  shop_name: '',
  /** The store and its manager. */
  shop: { name: '', op_name: '', op_phone: '' },
  /** 0 if the store quoted without naming an employee. */
  sub_account_id: 0,
  subAccount: { id: 0, name: '', phone: '' },
  offer_price: 0,
  /** Difference from the guide price; negative if cheaper. */
  discount: 0,
  /** Number of quotes by this store for the car. */
  num: 0,
  createtime: 0,
  /** 0 open, 1 accepted, negative if expired. */
  status: 0,
  remark: '',
}

export type CarQuote = typeof blankQuote

/** A request with its author and its quotes. */
const blankDetail = {
  ...blankWantedCar,
  shop_id: 0,
  guige: '',
  subAccount: { name: '', phone: '' },
  /** In the server's order: a deal refers to a quote by its index. */
  offerList: [blankQuote],
}

export type WantedCarDetail = typeof blankDetail

export const wantedCarDetailOf = (sent: unknown): WantedCarDetail => recordLike(blankDetail, withParts(sent))

/** Preview of the details, from a list row. Rows of the market search lack price and validity, so they give none. */
export function wantedCarPreview(row: unknown): WantedCarDetail | undefined {
  const wantedCar = wantedCarDetailOf(row)
  return wantedCar.price > 0 && wantedCar.youxiaoqi > 0 ? wantedCar : undefined
}

/** A quote by the own store, with the car it is for. */
const blankOwnQuote = {
  id: 0,
  status: 0,
  offer_price: 0,
  freight: '',
  remark: '',
  createtime: 0,
  subAccount: { name: '', department: { name: '' } },
  xunche: { ...blankWantedCar, subAccount: { phone: '' } },
}

export type OwnQuote = typeof blankOwnQuote

export const ownQuoteOf = (sent: unknown): OwnQuote => recordLike(blankOwnQuote, sent)

export const wantedCarName = ({ pinpai_name, chexi_name, carxing_name }: WantedCar) =>
  `${pinpai_name} ${chexi_name}${carxing_name}`

export const spacedCarName = ({ pinpai_name, chexi_name, carxing_name }: WantedCar) =>
  [pinpai_name, chexi_name, carxing_name].filter(Boolean).join(' ')

const wantedColours = ({ waiguan, neishi }: WantedCar) => (neishi ? `${waiguan}/${neishi}` : waiguan)

/** Whether quotes are still accepted. */
export const isWanted = ({ status }: WantedCar) => status === '0' || status === '1'
export const isExpired = ({ status }: WantedCar) => status === '2'
export const isDealt = ({ status }: WantedCar) => status === '3'

/** Lists and details have different labels for a completed request. */
export const wantedCarState = (wantedCar: WantedCar, dealt: '已成交' | '已完成') =>
  isWanted(wantedCar) ? '寻车中' : isExpired(wantedCar) ? '已过期' : isDealt(wantedCar) ? dealt : ''

/** A quote was accepted, but the seller hasn't signed yet. The request may expire meanwhile. */
export const isInTrade = (wantedCar: WantedCarDetail) =>
  !isDealt(wantedCar) && wantedCar.offerList.some(({ status }) => status === 1)

const HOUR = 3600

const startOf = ({ releasetime, createtime }: WantedCar) => (releasetime > 0 ? releasetime : createtime)

/** End of the validity in Unix seconds; 0 if the request is closed. */
export const wantedUntil = (wantedCar: WantedCar) =>
  isWanted(wantedCar) ? startOf(wantedCar) + HOUR * wantedCar.youxiaoqi : 0

/** Marks a request as expired if its validity has ended since it was loaded. `now` in Unix seconds. */
export function wantedCarAt(now: number, wantedCar: WantedCar): WantedCar {
  const until = wantedUntil(wantedCar)
  return isWanted(wantedCar) && until <= now ? { ...wantedCar, status: '2', expire_time: until } : wantedCar
}

/** The same for a quote, which expires together with the request. */
export const quoteAt = (now: number, quote: OwnQuote): OwnQuote =>
  quote.status === 0 && wantedUntil(quote.xunche) <= now ? { ...quote, status: -1 } : quote

/** Matches are announced only on the day when the validity started. */
export const hasFreshMatches = (wantedCar: WantedCar, now = new Date()) =>
  isWanted(wantedCar) &&
  wantedCar.match_count > 0 &&
  new Date(startOf(wantedCar) * 1000).toDateString() === now.toDateString()

/** Prefills a new request for the same car. */
export const prefillFrom = (wantedCar: WantedCar) => ({
  pinpai_id: wantedCar.pinpai_id,
  carxing_id: wantedCar.carxing_id,
  chexi_id: wantedCar.chexi_id,
  carxing: wantedCar.pinpai_name + wantedCar.chexi_name + wantedCar.carxing_name,
  waiguan: wantedCar.waiguan,
  neishi: wantedCar.neishi,
  car_price: wantedCar.price,
})

export const wantedCarFacts = (wantedCar: WantedCar): Fact[] => [
  ['外观/内饰', wantedColours(wantedCar)],
  ['上牌地点', wantedCar.shangpai_addr],
  ['提车距离', wantedCar.tichejuli],
  ['区域要求', wantedCar.quyuyaoqiu],
]

declare module '@/runtime/bus' {
  interface BusEvents {
    /** A request of the own store was added or closed. */
    refreshXunche: undefined
    refreshOwnQuotes: undefined
  }
}
