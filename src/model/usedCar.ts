import { isRecord } from '@/utils/record'
import { recordLike } from './rows'

/** A used car on offer, as lists show it. Amounts are in yuan. */
const blankUsedCar = {
  id: 0,
  carxing: { fullname: '' },
  cover_image: '',
  /** The month of its first plates, in Unix seconds; 0 for a car that never had any. */
  first_licensed_time: 0,
  /** Kilometres. */
  mileage: 0,
  addr_city: '',
  trade_price: 0,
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
