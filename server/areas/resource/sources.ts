import { hasEnded } from '../../../src/model/sourceDetail'
import { DAY, MINUTE, nth } from '../../sample'
import { defineState } from '../../state'
import type { World } from '../../world'
import { brands, type Brand } from '../car/brands'
import { carxing, idsOf, interiors, paints } from '../car/looks'
import { modelAt, rareModelAt } from '../car/models'
import { bigAreas, provinceNamed, provinces, type Province } from '../index/provinces'
import { dealers, providers, storeNamed, type OwnerIds } from '../shop/owners'

/** Location of a car, or a region where it may be sold. */
export interface Location {
  id: number
  location_name: string
  big_area_id: number
  big_area_name: string
  province_id: number
  province_name: string
}

/** A new car for sale. Responses also contain its store and employee. */
export interface CarSource extends OwnerIds {
  id: number
  pinpai_id: number
  chexi_id: number
  carxing_id: number
  carxing: { fullname: string; fengmian_image: string }
  carxing_price: number
  purchase_price: number
  discount: number
  color_name: string
  interior_color_name: string
  stock: number
  remark: string
  is_preferential: 0 | 1
  is_recommend: 0 | 1
  /** 1 on sale, -1 withdrawn. */
  status: 1 | -1
  releasetime: number
  createtime: number
  overtime: number
  resourceLocation: Location[]
  /** Empty for the whole country. */
  salesLocation: Location[]
  /** Codes. See `terms` in publishing.ts. */
  insurance: number
  procedure_type: number
  resource_status: number
  /** 1 if private buyers can see it. */
  is_sync: 0 | 1
}

const notes = ['', '手续齐，可开专票', '', '店内现车，当天可提', '', '两台一起拿可以再谈', '']
/** Difference from the guide price in percent. */
const changes = [-7.5, -4, -5.2, 0, -9, 1.6, -3, -6.4]

const locationIn = ({ id, shortname, name, big_area_id, big_area_name }: Province): Location => ({
  id,
  location_name: `${big_area_name} ${shortname}`,
  big_area_id,
  big_area_name,
  province_id: id,
  province_name: name,
})

/** A whole region; 0 for the whole country. */
export function regionAt(id: number): Location {
  const name = bigAreas.find(({ value }) => value === id)?.name ?? '全国'
  return { id, location_name: name, big_area_id: id, big_area_name: name, province_id: 0, province_name: '' }
}

/** A province, or a whole region if `province_id` is 0. */
export function placeAt({ big_area_id, province_id }: { big_area_id: number; province_id: number }): Location {
  const province = provinces.find(({ id }) => id === province_id)
  return province ? locationIn(province) : regionAt(big_area_id)
}

/** Some lists have other names for the colours. */
export const withColours = ({ color_name, interior_color_name }: CarSource) => ({
  colorName: color_name,
  interiorColorName: interior_color_name,
})

/** Newest first, including withdrawn offers. */
export const sourcesOf = defineState((world): CarSource[] => {
  const now = world.now()
  const own = providers(world)
  const sellers = [
    ...own,
    ...dealers(world).slice(0, 3),
    ...['远帆汽车资源', '海棠路汽车城', '禾岸汽车南湖店'].map((name) => storeNamed(world, name)),
  ]

  const source = (index: number): CarSource => {
    const model = index < 160 || index % 3 === 0 ? modelAt(index) : rareModelAt(index)
    const [color_name, paint] = nth(paints, index)
    const isSpecial = index < 12
    const discount = Math.round((model.price * (isSpecial ? -7.5 : nth(changes, index))) / 10000) * 100
    const time = now - index * 38 * MINUTE - 5 * MINUTE
    const seller = nth(isSpecial ? own : sellers, index)
    const province = provinceNamed(world.store(seller.shop_id)?.addr_province ?? '')
    const here = province ? [locationIn(province)] : []
    return {
      id: 5000 - index,
      ...idsOf(model),
      carxing: carxing(model, paint),
      carxing_price: model.price,
      purchase_price: model.price + discount,
      discount,
      color_name,
      interior_color_name: nth(interiors, index),
      stock: 1 + ((index * 5 + 2) % 9),
      remark: nth(notes, index),
      is_preferential: isSpecial ? 1 : 0,
      is_recommend: !isSpecial && discount < 0 && index % 5 === 3 ? 1 : 0,
      status: index % 11 === 10 ? -1 : 1,
      releasetime: time,
      createtime: time,
      overtime: now + (2 + (index % 6)) * DAY,
      resourceLocation: here,
      salesLocation: index % 4 === 1 ? here : index % 4 === 2 ? [1, 2, 4].map(regionAt) : [],
      insurance: nth([1, 0, 2, 1], index),
      procedure_type: 1 + ((index * 3) % 4),
      resource_status: index % 7 === 4 ? 2 : 1,
      is_sync: 0,
      ...seller,
    }
  }

  return Array.from({ length: 460 }, (_, index) => source(index))
})

export const isOnSale = (world: World, source: CarSource) =>
  source.status === 1 && !hasEnded(source, world.now() * 1000)

export const sourcesOnSale = (world: World) => sourcesOf(world).filter((source) => isOnSale(world, source))

/** The lowest offer for a model; `null` if there is none. */
export function lowestOffer(world: World, model: number) {
  const offers = sourcesOnSale(world).filter(({ carxing_id }) => carxing_id === model)
  const [lowest] = offers.sort((a, b) => a.purchase_price - b.purchase_price)
  return lowest ? { purchase_price: lowest.purchase_price, overtime: lowest.overtime } : null
}

export function countBy<Key extends string>(rows: Record<Key, number>[], key: Key): Map<number, number> {
  const counts = new Map<number, number>()
  for (const { [key]: id } of rows) counts.set(id, (counts.get(id) ?? 0) + 1)
  return counts
}

/** Brands by number of cars, highest first. */
export function hotBrands(cars: { pinpai_id: number }[]): Brand[] {
  const counts = countBy(cars, 'pinpai_id')
  const countOf = ({ id }: Brand) => counts.get(id) ?? 0
  return brands.filter(countOf).sort((a, b) => countOf(b) - countOf(a))
}
