import { isRecord } from '@/utils/record'
import { chosenMonth } from '@/utils/times'
import { fixed, wanOf } from './money'
import { recordLike } from './rows'

/** An offer for a used car, in lists. Amounts in yuan, times in Unix seconds. */
const blankUsedCar = {
  id: 0,
  /** Number shown to users. */
  unique_id: '',
  carxing: { fullname: '' },
  cover_image: '',
  /** 1 on sale, -1 taken off, -2 taken off permanently. */
  status: 1,
  /** Month of the first registration; 0 if never registered. */
  first_licensed_time: 0,
  /** Kilometres. */
  mileage: 0,
  addr_city: '',
  /** Prices for dealers and for customers; 0 if there is none. */
  trade_price: 0,
  marketing_price: 0,
  update_time: 0,
  /** Number of previous transfers. */
  transfer_num: 0,
  /** Metres, if the list was requested with a location. */
  distance: '',
}

export type UsedCar = typeof blankUsedCar

/** The market search uses other field names. */
export function usedCarOf(sent: unknown): UsedCar {
  const given = isRecord(sent) ? sent : {}
  return recordLike(blankUsedCar, {
    ...given,
    carxing: isRecord(given.carxing) ? given.carxing : { fullname: given.fullname },
    cover_image: given.cover_image ?? given.fengmian_image,
    addr_city: given.addr_city ?? given.licensed_city_name,
  })
}

const blankUsedCarDetail = {
  ...blankUsedCar,
  carxing_id: 0,
  /** `price` is the guide price of the new car. */
  carxing: { fullname: '', price: 0 },
  gallery: [{ id: 0, img_path: '' }],
  /** City of the first registration. */
  licensed_city: 0,
  licensed_city_name: '',
  color: '',
  emission: '',
  desc: '',
  addr: '',
  addr_province: '',
  addr_area: '',
  addr_longitude: 0,
  addr_latitude: 0,
  /** 1 private, 2 company. */
  propertyright_type: 1,
  /** 1 private, 2 commercial. */
  use_nature: 1,
  /** 1 if customers can see it too. */
  is_sync: 0,
  create_time: 0,
  /** Id of the viewer's favourite; 0 if it isn't one. */
  collection_id: 0,
  sub_account_id: 0,
  /** The seller; id 0 if it is the store itself. */
  subAccount: { id: 0, name: '', head_image: '', phone: '', isFriends: false },
  shop: {
    id: 0,
    name: '',
    head_image: '',
    op_name: '',
    op_phone: '',
    is_resource: 0,
    authentication_type: 0,
    shopstar: 0,
  },
}

export type UsedCarDetail = typeof blankUsedCarDetail

export const usedCarDetailOf = (sent: unknown): UsedCarDetail => recordLike(blankUsedCarDetail, sent)

declare module '@/runtime/bus' {
  interface BusEvents {
    /** A used car of the own store was added or changed. */
    refreshOwnUsedCars: undefined
  }
}

/** 52300 kilometres are 5.23万公里. */
export const mileageText = (kilometres: number) => `${kilometres ? fixed(wanOf(kilometres)) : 0}万公里`

/** `metres` comes from a list or another page; empty if unknown. */
export const distanceText = (metres: string | undefined) => (Number(metres) ? `${fixed(Number(metres) / 1000)}km` : '')

type Known = Pick<UsedCar, 'first_licensed_time' | 'mileage' | 'addr_city'>

/** Age, mileage and place, as far as known. */
export const usedCarFacts = ({ first_licensed_time, mileage, addr_city }: Known, distance = mileageText(mileage)) =>
  [first_licensed_time && `${chosenMonth(first_licensed_time)}上牌`, mileage && distance, addr_city]
    .filter(Boolean)
    .join('/')
