import { type Amount, minus, numberOf } from './money'

/** A province, or with `province_id` 0 a whole region, where a car stands or may be sold. */
export interface Place {
  big_area_id: number
  province_id: number
  province_name: string
}

/** A region and the provinces chosen under it, or under another one before. */
export interface Area {
  /** Empty as long as no region is chosen; the whole country is one, too, with the id 0. */
  name: string
  id: number
  places: Place[]
}

export const blankArea = (): Area => ({ name: '', id: 0, places: [] })

/** As a saved record names its places: the first tells the region. */
export const areaOf = (places: (Place & { big_area_name: string })[]): Area => ({
  name: places[0]?.big_area_name ?? '',
  id: places[0]?.big_area_id ?? 0,
  places: places.map(({ big_area_id, province_id, province_name }) => ({ big_area_id, province_id, province_name })),
})

/** Another region. Provinces stay, each with its own region; a region that was meant as a whole gives way. */
export const withRegion = ({ places }: Area, name: string, id: number): Area => ({
  name,
  id,
  places: places.filter(({ province_id }) => province_id !== 0),
})

/** One more province of the region, which is then no longer meant as a whole. */
export function withProvince(area: Area, province_id: number, province_name: string): Area {
  if (area.places.some((place) => place.province_id === province_id)) return area
  const others = area.places.filter((place) => place.province_id !== 0 || place.big_area_id !== area.id)
  return { ...area, places: [...others, { big_area_id: area.id, province_id, province_name }] }
}

export const withoutProvince = (area: Area, province_id: number): Area => ({
  ...area,
  places: area.places.filter((place) => place.province_id !== province_id),
})

/** What is sent: the provinces, else the whole region; nothing where no region was chosen. */
export function locationOf({ name, id, places }: Area): Pick<Place, 'big_area_id' | 'province_id'>[] {
  if (places.length > 0) return places.map(({ big_area_id, province_id }) => ({ big_area_id, province_id }))
  return name ? [{ big_area_id: id, province_id: 0 }] : []
}

const DAY = 86400

/** For how many days an offer was made. */
export const daysOffered = (overtime: Amount, releasetime: Amount) =>
  Math.round(numberOf(minus(overtime, releasetime)) / DAY)

/** When an offer of so many days ends, in Unix seconds. */
export const endAfter = (days: Amount, now = Date.now()) => Math.floor(now / 1000) + numberOf(days) * DAY

interface Quoter {
  sub_account_id: number
  subAccount?: { name: string } | null
  shop_name: string
}

/** A quote by a member of staff bears a name; of a store that quoted without one others see the first character. */
export function quoterName({ sub_account_id, subAccount, shop_name }: Quoter): string {
  if (sub_account_id) return subAccount?.name || shop_name
  const [first = '', ...rest] = shop_name
  return first + '*'.repeat(rest.length)
}
