import { ok, paged, type Area } from '../../calls'
import type { Store } from '../../records'
import type { World } from '../../world'
import { brands } from '../car/brands'

/** Coordinates of the cities of the sample stores. */
const cities: Record<string, [latitude: number, longitude: number]> = {
  杭州市: [30.274, 120.155],
  上海市: [31.23, 121.474],
  苏州市: [31.299, 120.585],
  合肥市: [31.821, 117.227],
  嘉兴市: [30.746, 120.756],
  宁波市: [29.86, 121.622],
  无锡市: [31.491, 120.312],
  绍兴市: [30.03, 120.58],
  芜湖市: [31.353, 118.433],
  广州市: [23.129, 113.264],
}

/** Coordinates of a store; 0 without an address. Stores in the same city are slightly apart. */
export function placeOf(world: World, store: Store): [latitude: number, longitude: number] {
  if (!store.addr_city) return [0, 0]
  const [lat, lng] = cities[store.addr_city] ?? [30.274, 120.155]
  const index = world.stores.indexOf(store)
  return [lat + index * 0.004, lng - index * 0.003]
}

const EARTH_RADIUS = 6_371_000
const radians = (degrees: number) => (degrees * Math.PI) / 180

/** Metres between two places. */
export function distance([lat, lng]: [number, number], [lat2, lng2]: [number, number]) {
  const half = (from: number, to: number) => Math.sin(radians(to - from) / 2) ** 2
  const part = half(lat, lat2) + Math.cos(radians(lat)) * Math.cos(radians(lat2)) * half(lng, lng2)
  return Math.round(2 * EARTH_RADIUS * Math.asin(Math.sqrt(part)))
}

export const calls: Area = (app, world) => {
  app.get('shop/nearbyShop', ({ account, query }) => {
    const here: [number, number] = [query.number('lat'), query.number('lng')]
    const keyword = query.text('keyword').trim()
    const found = world.stores
      .filter(({ id, addr_city }) => id !== account.shop_id && addr_city)
      .filter(({ name, main_business }) => `${name} ${main_business}`.includes(keyword))
      .map((store) => {
        const { id, name, shop_head_image, lianying, addr_province, addr_city, addr_area, addr_detail } = store
        return {
          ...{ id, name, shop_head_image, lianying, addr_province, addr_city, addr_area, addr_detail },
          distance: distance(here, placeOf(world, store)),
          brand_list: brands.filter((brand) => store.main_business.includes(brand.name)),
        }
      })
      .sort((a, b) => a.distance - b.distance)
    return ok(paged(found, query))
  })
}
