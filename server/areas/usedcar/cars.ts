import { phoneOf } from '../../people'
import { DAY, HOUR, nth } from '../../sample'
import { defineState } from '../../state'
import type { World } from '../../world'
import { idsOf, photographed } from '../car/looks'
import { models, type Model } from '../car/models'
import { cityNamed } from '../index/cities'
import { provinceNamed } from '../index/provinces'
import { dealers, person, storeNamed, type OwnerIds } from '../shop/owners'

/** A used car for sale. Responses also contain its store and employee. */
export interface UsedCar extends OwnerIds {
  id: number
  unique_id: string
  pinpai_id: number
  chexi_id: number
  carxing_id: number
  carxing: { fullname: string; price: number }
  cover_image: string
  gallery: { id: number; img_path: string }[]
  /** 1 on sale, -1 withdrawn, -2 withdrawn for good. */
  status: 1 | -1 | -2
  /** City of first registration. */
  licensed_city: number
  licensed_city_name: string
  /** Start of the month, in Unix seconds. */
  first_licensed_time: number
  /** Kilometres. */
  mileage: number
  color: string
  emission: string
  desc: string
  addr: string
  addr_province: string
  addr_city: string
  addr_area: string
  addr_longitude: number
  addr_latitude: number
  /** Province, for filtering lists. */
  area_id: number
  /** 1 private owner, 2 company. */
  propertyright_type: 1 | 2
  /** 1 private, 2 commercial. */
  use_nature: 1 | 2
  transfer_num: number
  /** Prices for customers and for other dealers, in yuan; 0 if there is none. */
  marketing_price: number
  trade_price: number
  /** 1 if customers can see it. */
  is_sync: 0 | 1
  create_time: number
  update_time: number
}

export const bodyColours = ['白色', '黑色', '银灰色', '深灰色', '蓝色', '红色', '绿色', '棕色', '香槟色', '其他']
/** Colours of the cars in the sample photos, by body type. */
const photographedColours = { sedan: '银灰色', suv: '深灰色', mpv: '蓝色', hatch: '红色' }

const views = ['side', 'front', 'rear', 'inside', 'wheel', 'lamp', 'front', 'rear']

const conditions = [
  '一手车，全程保养记录，内饰干净，随时看车。',
  '原版原漆，轮胎去年换过，支持第三方检测。',
  '客户置换车，右后门补过漆，其他原厂。\n全程在品牌店保养，记录可查，无事故、无泡水。\n四条轮胎去年十月换新，两把钥匙齐全。\n支持第三方检测，价格当面谈。&#128663;',
  '',
]

const used = models.filter(({ year, series }) => Number(year) < 2025 && (series.id <= 318 || series.id % 5 === 0))
const modelAt = (index: number): Model => nth(used, index * 53 + 11)

const cities: Record<string, [longitude: number, latitude: number]> = {
  杭州市: [120.1536, 30.3188],
  苏州市: [120.6312, 31.2638],
  宁波市: [121.5551, 29.8868],
  无锡市: [120.2839, 31.5271],
  芜湖市: [118.3852, 31.3407],
  绍兴市: [120.5821, 30.0023],
}

/** Each seller has withdrawn one in six cars, the oldest ones for good. */
const statusOf = (round: number, seller: number) => ((round + seller) % 6 < 5 ? 1 : round < 12 ? -1 : -2)

/** Newest first, including withdrawn cars. */
export const usedCarsOf = defineState((world): UsedCar[] => {
  const now = world.now()
  const markets = ['松间二手车市场', '海棠路汽车城'].map((name) => storeNamed(world, name))
  const sellers = [...dealers(world), ...markets, person(world, phoneOf.boss)]

  return Array.from({ length: 180 }, (_, index) => {
    const model = modelAt(index)
    const seller = nth(sellers, index)
    const { addr_province = '', addr_city = '', addr_area = '', addr_detail = '' } = world.store(seller.shop_id) ?? {}
    const [addr_longitude, addr_latitude] = cities[addr_city] ?? [120.1536, 30.3188]
    const month = new Date(Date.UTC(Number(model.year), (index * 5) % 12, 1) - 8 * HOUR * 1000).getTime() / 1000
    const years = Math.max(0.5, (now - month) / (365 * DAY))
    const trade_price = Math.round((model.price * 0.86 ** (years + 0.8)) / 1000) * 1000
    const photos = views
      .slice(0, index % 3 ? views.length : 4)
      .map((view) => `/static/sample/photos/${photographed[model.form]}-${view}.png`)
    const time = now - index * 5 * HOUR - 17 * 60
    const id = 8000 - index
    return {
      id,
      unique_id: `E${20260000 + id}`,
      ...idsOf(model),
      carxing: { fullname: model.fullname, price: model.price },
      cover_image: photos[0] ?? '',
      gallery: photos.map((img_path, at) => ({ id: id * 10 + at, img_path })),
      status: statusOf(Math.floor(index / sellers.length), index % sellers.length),
      licensed_city: cityNamed(addr_city)?.id ?? 0,
      licensed_city_name: addr_city,
      first_licensed_time: month,
      mileage: Math.round(years * (9000 + ((index * 37) % 70) * 100)),
      color: photographedColours[model.form],
      emission: Number(model.year) > 2019 ? '国六' : '国五',
      desc: nth(conditions, index + Math.floor(index / sellers.length)),
      addr: [addr_province, addr_city, addr_area, addr_detail].join(''),
      addr_province,
      addr_city,
      addr_area,
      addr_longitude,
      addr_latitude,
      area_id: provinceNamed(addr_province)?.id ?? 0,
      propertyright_type: index % 6 === 5 ? 2 : 1,
      use_nature: index % 17 === 16 ? 2 : 1,
      transfer_num: index % 3,
      marketing_price: Math.round((trade_price * 1.06) / 1000) * 1000,
      trade_price: index % 19 === 18 ? 0 : trade_price,
      is_sync: index % 2 ? 0 : 1,
      create_time: time,
      update_time: time,
      ...seller,
    }
  })
})

export const usedCarAt = (world: World, id: number) => usedCarsOf(world).find((car) => car.id === id)

export const usedCarsOnSale = (world: World) => usedCarsOf(world).filter(({ status }) => status === 1)
