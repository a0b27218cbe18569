import { DAY, HOUR, MINUTE, nth } from '../../sample'
import { defineState } from '../../state'
import type { World } from '../../world'
import { carxing, idsOf, interiors, paints } from '../car/looks'
import { modelAt, rareModelAt, type Model } from '../car/models'
import { dealers, type OwnerIds } from '../shop/owners'

/** A dealer's request for a new car. Responses also contain its status and the number of quotes. */
export interface WantedCar extends OwnerIds {
  id: number
  pinpai_id: number
  chexi_id: number
  carxing_id: number
  pinpai_name: string
  chexi_name: string
  carxing_name: string
  pinpai: { logo_image: string }
  carxing: { fullname: string; fengmian_image: string }
  waiguan: string
  neishi: string
  price: number
  shangpai_addr: string
  tichejuli: string
  quyuyaoqiu: string
  big_area_id: string
  /** Validity in hours. */
  youxiaoqi: number
  remark: string
  /** A quote was accepted. */
  isDealt: boolean
  /** Time of cancellation; 0 if not cancelled. */
  cancelled: number
  releasetime: number
  createtime: number
}

export const carOf = (model: Model, paint: string) => ({
  ...idsOf(model),
  pinpai_name: model.brand.name,
  chexi_name: model.chexi,
  carxing_name: model.name,
  pinpai: { logo_image: model.brand.logo_image },
  carxing: carxing(model, paint),
  price: model.price,
})

const CURRENT_COUNT = 140
const PAST_COUNT = 60

/** Newest first. The last ones have expired or are dealt. */
export const wantedCarsOf = defineState((world): WantedCar[] => {
  const now = world.now()

  const sampleCar = (index: number): WantedCar => {
    const model = index < 36 || index % 3 ? modelAt(index + 5) : rareModelAt(index)
    const [waiguan, paint] = nth(paints, index + 2)
    const isPast = index >= CURRENT_COUNT
    const time = now - (isPast ? 8 * DAY + (index - CURRENT_COUNT) * 9 * HOUR : index * 52 * MINUTE + 12 * MINUTE)
    return {
      id: 7000 - index,
      ...carOf(model, paint),
      waiguan: index % 4 === 1 ? '不限' : waiguan,
      neishi: index % 3 === 0 ? '不限' : nth(interiors, index),
      shangpai_addr: nth(['浙江省杭州市', '江苏省苏州市', '安徽省合肥市', '上海市'], index),
      tichejuli: nth(['不限', '500公里以内', '1000公里以内'], index),
      quyuyaoqiu: index % 3 === 2 ? '东区' : '全国',
      big_area_id: index % 3 === 2 ? '1' : '0',
      youxiaoqi: 168,
      remark: nth(['', '客户这周要提车，手续要齐', '', '', '有两台最好，颜色一样'], index),
      isDealt: isPast && index % 3 === 1,
      cancelled: 0,
      releasetime: time,
      createtime: time,
      ...nth(dealers(world), index),
    }
  }

  return Array.from({ length: CURRENT_COUNT + PAST_COUNT }, (_, index) => sampleCar(index))
})

export const wantedCarWith = (world: World, id: number) => wantedCarsOf(world).find((wantedCar) => wantedCar.id === id)

/** Time at which the request expires or was cancelled. */
export const endOf = ({ releasetime, youxiaoqi, cancelled }: WantedCar) => cancelled || releasetime + youxiaoqi * HOUR

/** Whether quotes are still accepted. */
export const acceptsQuotes = (world: World, wantedCar: WantedCar) =>
  !wantedCar.isDealt && endOf(wantedCar) > world.now()

/** Open requests, last renewed first. */
export const openWantedCars = (world: World) =>
  wantedCarsOf(world)
    .filter((wantedCar) => acceptsQuotes(world, wantedCar))
    .sort((a, b) => b.releasetime - a.releasetime)
