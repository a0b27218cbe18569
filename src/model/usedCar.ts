import { isRecord } from '@/utils/record'
import { chosenMonth } from '@/utils/times'
import { fixed, wanOf } from './money'
import { recordLike } from './rows'

/** A used car on offer, as lists show it. Amounts are in yuan, times in Unix seconds. */
const blankUsedCar = {
  id: 0,
  /** Its number for people. */
  unique_id: '',
  carxing: { fullname: '' },
  cover_image: '',
  /** 1 on sale, -1 taken off, -2 taken off for good. */
  status: 1,
  /** The month of its first plates; 0 for a car that never had any. */
  first_licensed_time: 0,
  /** Kilometres. */
  mileage: 0,
  addr_city: '',
  /** For other dealers, and for customers; 0 when there is none. */
  trade_price: 0,
  marketing_price: 0,
  update_time: 0,
  /** How often it changed hands. */
  transfer_num: 0,
  /** Metres from here, where the list was asked with a place. */
  distance: '',
}

export type UsedCar = typeof blankUsedCar

/** The search over the whole market has names of its own. */
export function usedCarOf(sent: unknown): UsedCar {
  const given = isRecord(sent) ? sent : {}
  return recordLike(blankUsedCar, {
    ...given,
    carxing: isRecord(given.carxing) ? given.carxing : { fullname: given.fullname },
    cover_image: given.cover_image ?? given.fengmian_image,
    addr_city: given.addr_city ?? given.licensed_city_name,
  })
}

/** All that is known of a used car. */
const blankUsedCarDetail = {
  ...blankUsedCar,
  carxing_id: 0,
  /** With the guide price of the new car. */
  carxing: { fullname: '', price: 0 },
  gallery: [{ id: 0, img_path: '' }],
  /** Where it got its first plates. */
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
  /** 1 a person's, 2 a company's. */
  propertyright_type: 1,
  /** 1 private, 2 commercial. */
  use_nature: 1,
  /** 1 when customers see it too. */
  is_sync: 0,
  create_time: 0,
  /** Under which the viewer keeps it; 0 when he doesn't. */
  collection_id: 0,
  sub_account_id: 0,
  /** Who offers it; without an id when the store itself does. */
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
    /** One of the store's own used cars was offered or changed. */
    refreshOwnUsedCars: undefined
  }
}

/** Kilometres as dealers say them: 52300 is 5.23万公里. */
export const mileageText = (kilometres: number) => `${kilometres ? fixed(wanOf(kilometres)) : 0}万公里`

/** Metres as a list or a page below handed them on; nothing where nobody knows. */
export const distanceText = (metres: string | undefined) => (Number(metres) ? `${fixed(Number(metres) / 1000)}km` : '')

type Known = Pick<UsedCar, 'first_licensed_time' | 'mileage' | 'addr_city'>

/** The line under a car's name: age, mileage and place, as far as they are known. */
export const usedCarFacts = ({ first_licensed_time, mileage, addr_city }: Known, distance = mileageText(mileage)) =>
  [first_licensed_time && `${chosenMonth(first_licensed_time)}上牌`, mileage && distance, addr_city]
    .filter(Boolean)
    .join('/')
