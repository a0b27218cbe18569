import { type Amount, minus, numberOf } from './money'

/** A province, or with `province_id` 0 a whole region, where a car is or may be sold. */
export interface Place {
  big_area_id: number
  province_id: number
  province_name: string
}

/** The current region, and provinces chosen from it or from earlier ones. */
export interface Area {
  /** Empty if no region is chosen. The whole country is a region with id 0. */
  name: string
  id: number
  places: Place[]
}

export const blankArea = (): Area => ({ name: '', id: 0, places: [] })

/** Area of a saved record. Its first place determines the region. */
export const areaOf = (places: (Place & { big_area_name: string })[]): Area => ({
  name: places[0]?.big_area_name ?? '',
  id: places[0]?.big_area_id ?? 0,
  places: places.map(({ big_area_id, province_id, province_name }) => ({ big_area_id, province_id, province_name })),
})

/** Switches the region. Provinces are kept, but a whole region is replaced. */
export const withRegion = ({ places }: Area, name: string, id: number): Area => ({
  name,
  id,
  places: places.filter(({ province_id }) => province_id !== 0),
})

/** Adds a province. If its region was chosen as a whole, the province replaces it. */
export function withProvince(area: Area, province_id: number, province_name: string): Area {
  if (area.places.some((place) => place.province_id === province_id)) return area
  const others = area.places.filter((place) => place.province_id !== 0 || place.big_area_id !== area.id)
  return { ...area, places: [...others, { big_area_id: area.id, province_id, province_name }] }
}

export const withoutProvince = (area: Area, province_id: number): Area => ({
  ...area,
  places: area.places.filter((place) => place.province_id !== province_id),
})

/** For the server: the provinces, otherwise the whole region. */
export function locationOf({ name, id, places }: Area): Pick<Place, 'big_area_id' | 'province_id'>[] {
  if (places.length > 0) return places.map(({ big_area_id, province_id }) => ({ big_area_id, province_id }))
  return name ? [{ big_area_id: id, province_id: 0 }] : []
}

const DAY = 86400

/** Duration of an offer in days. */
export const daysOffered = (overtime: Amount, releasetime: Amount) =>
  Math.round(numberOf(minus(overtime, releasetime)) / DAY)

/** End of an offer in Unix seconds. */
export const endAfter = (days: Amount, now = Date.now()) => Math.floor(now / 1000) + numberOf(days) * DAY

interface Quoter {
  sub_account_id: number
  subAccount?: { name: string } | null
  shop_name: string
}

/** Name shown for a quote: the employee's, otherwise the store's with all but the first character hidden. */
export function quoterName({ sub_account_id, subAccount, shop_name }: Quoter): string {
  if (sub_account_id) return subAccount?.name || shop_name
  const [first = '', ...rest] = shop_name
  return first + '*'.repeat(rest.length)
}
