import { isRecord } from '@/utils/record'
import type { Fact } from './facts'
import { recordLike } from './rows'

/** A new car that a dealer looks for. Amounts are in yuan, times in Unix seconds. */
export const blankFindCar = {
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
  /** Colour outside and inside. */
  waiguan: '',
  neishi: '',
  /** Where it is to be registered. */
  shangpai_addr: '',
  /** How far the dealer goes to fetch it. */
  tichejuli: '',
  /** Where the car may come from. */
  quyuyaoqiu: '',
  big_area_id: 0,
  /** For how many hours quotes are taken. */
  youxiaoqi: 0,
  /** When it was last renewed; 0 for what never was. */
  releasetime: 0,
  createtime: 0,
  /** When it ran out. */
  expire_time: 0,
  /** "0" no quote yet, "1" quotes received, "2" expired, "3" dealt. */
  status: '0',
  total_offer: 0,
  total_offer_people_num: 0,
  /** Cars on offer that would do. */
  match_count: 0,
  remark: '',
}

export type FindCar = typeof blankFindCar

/** Logo and full name come by themselves in some answers, and in others with the brand and the model. */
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

export const findCarOf = (sent: unknown): FindCar => recordLike(blankFindCar, withParts(sent))

/** A quote on such a car. */
export const blankQuote = {
  id: 0,
  shop_id: 0,
  shop_name: '',
  /** The store, and who runs it. */
  shop: { name: '', op_name: '', op_phone: '' },
  /** 0 when the store quoted without a member of its staff. */
  sub_account_id: 0,
  subAccount: { id: 0, name: '', phone: '' },
  offer_price: 0,
  /** Against the guide price: below zero for a cheaper car. */
  discount: 0,
  /** How many times this store has quoted on the car. */
  num: 0,
  createtime: 0,
  /** 0 stands, 1 dealt, below zero expired. */
  status: 0,
  remark: '',
}

export type CarQuote = typeof blankQuote

/** A car that is looked for, with who looks for it and the quotes on it. */
const blankDetail = {
  ...blankFindCar,
  shop_id: 0,
  guige: '',
  subAccount: { name: '', phone: '' },
  /** In the server's order: a deal names a quote by its place. */
  offerList: [blankQuote],
}

export type FindCarDetail = typeof blankDetail

export const findCarDetailOf = (sent: unknown): FindCarDetail => recordLike(blankDetail, withParts(sent))

/** What a row knew, for a head; the search over the whole market says neither the price nor until when. */
export function findCarKnown(row: unknown): FindCarDetail | undefined {
  const wish = findCarDetailOf(row)
  return wish.price > 0 && wish.youxiaoqi > 0 ? wish : undefined
}

/** One of the store's own quotes, with the car that it is for. */
const blankOwnQuote = {
  id: 0,
  status: 0,
  offer_price: 0,
  freight: '',
  remark: '',
  createtime: 0,
  subAccount: { name: '', department: { name: '' } },
  xunche: { ...blankFindCar, subAccount: { phone: '' } },
}

export type OwnQuote = typeof blankOwnQuote

export const ownQuoteOf = (sent: unknown): OwnQuote => recordLike(blankOwnQuote, sent)

/** The wanted car in one line. */
export const wantedCar = ({ pinpai_name, chexi_name, carxing_name }: FindCar) =>
  `${pinpai_name} ${chexi_name}${carxing_name}`

export const wantedCarApart = ({ pinpai_name, chexi_name, carxing_name }: FindCar) =>
  [pinpai_name, chexi_name, carxing_name].filter(Boolean).join(' ')

const wantedColours = ({ waiguan, neishi }: FindCar) => (neishi ? `${waiguan}/${neishi}` : waiguan)

/** Whether quotes are still taken. */
export const isWanted = ({ status }: FindCar) => status === '0' || status === '1'
export const isExpired = ({ status }: FindCar) => status === '2'
export const isDealt = ({ status }: FindCar) => status === '3'

/** Lists and details have different words for a car that was found. */
export const findCarState = (wish: FindCar, dealt: '已成交' | '已完成') =>
  isWanted(wish) ? '寻车中' : isExpired(wish) ? '已过期' : isDealt(wish) ? dealt : ''

/** A trade runs on one of its quotes, and the seller hasn't signed yet; meanwhile the search itself may run out. */
export const isInTrade = (wish: FindCarDetail) => !isDealt(wish) && wish.offerList.some(({ status }) => status === 1)

const HOUR = 3600

const startOf = ({ releasetime, createtime }: FindCar) => (releasetime > 0 ? releasetime : createtime)

/** Until when quotes are taken, in Unix seconds; 0 for a search that is over, however long it might have run. */
export const wantedUntil = (wish: FindCar) => (isWanted(wish) ? startOf(wish) + HOUR * wish.youxiaoqi : 0)

/** Cars that would do are worth a word on the day when the search began. */
export const hasFreshMatches = (wish: FindCar, now = new Date()) =>
  isWanted(wish) && wish.match_count > 0 && new Date(startOf(wish) * 1000).toDateString() === now.toDateString()

/** With what the form for a new search begins where the car is known already. */
export interface FindCarPrefill extends Record<string, string> {
  pinpai_id: string
  chexi_id: string
  carxing_id: string
  /** The model's full name. */
  carxing: string
  car_price: string
  waiguan: string
  neishi: string
}

/** The same car, looked for once more. */
export const prefillFrom = (wish: FindCar) => ({
  pinpai_id: wish.pinpai_id,
  carxing_id: wish.carxing_id,
  chexi_id: wish.chexi_id,
  carxing: wish.pinpai_name + wish.chexi_name + wish.carxing_name,
  waiguan: wish.waiguan,
  neishi: wish.neishi,
  car_price: wish.price,
})

/** What the dealer asks for, for a list of facts. */
export const wishedFacts = (wish: FindCar): Fact[] => [
  ['外观/内饰', wantedColours(wish)],
  ['上牌地点', wish.shangpai_addr],
  ['提车距离', wish.tichejuli],
  ['区域要求', wish.quyuyaoqiu],
]

declare module '@/runtime/bus' {
  interface BusEvents {
    /** The own store looks for one more car, or for one less. */
    refreshXunche: undefined
    refreshOwnQuotes: undefined
  }
}
