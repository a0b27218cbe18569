import { ok, type Area } from '../../calls'
import { part } from '../../part'
import { MINUTE, nth } from '../../sample'
import { brandIndex } from '../car/brands'
import { isWantedCar } from '../car/filter'
import { carxing, idsOf, interiors, paints } from '../car/looks'
import { modelAt, rareModelAt } from '../car/models'
import { dealers, signedPage, type Signed } from '../shop/signers'

/** A new car that a dealer looks for. */
export interface FindCar extends Signed {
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
  /** Hours. */
  youxiaoqi: number
  remark: string
  status: '0' | '1' | '2' | '3'
  total_offer: number
  total_offer_people_num: number
  releasetime: number
  createtime: number
}

/** What dealers look for, newest first. */
export const findCarsOf = part((world): FindCar[] => {
  const now = world.now()

  const findCar = (index: number): FindCar => {
    const model = index < 36 || index % 3 ? modelAt(index + 5) : rareModelAt(index)
    const [waiguan, paint] = nth(paints, index + 2)
    const offers = (index * 3) % 7
    const time = now - index * 52 * MINUTE - 12 * MINUTE
    return {
      id: 7000 - index,
      ...idsOf(model),
      pinpai_name: model.brand.name,
      chexi_name: model.chexi,
      carxing_name: model.name,
      pinpai: { logo_image: model.brand.logo_image },
      carxing: carxing(model, paint),
      waiguan: index % 4 === 1 ? '不限' : waiguan,
      neishi: index % 3 === 0 ? '不限' : nth(interiors, index),
      price: model.price,
      shangpai_addr: nth(['浙江省杭州市', '江苏省苏州市', '安徽省合肥市', '上海市'], index),
      tichejuli: nth(['不限', '500公里以内', '1000公里以内'], index),
      quyuyaoqiu: index % 3 === 2 ? '东区' : '全国',
      big_area_id: index % 3 === 2 ? '1' : '0',
      youxiaoqi: 168,
      remark: nth(['', '客户这周要提车，手续要齐', '', '', '有两台最好，颜色一样'], index),
      status: offers ? '1' : '0',
      total_offer: offers,
      total_offer_people_num: offers,
      releasetime: time,
      createtime: time,
      ...nth(dealers(world), index),
    }
  }

  return Array.from({ length: 140 }, (_, index) => findCar(index))
})

const terms = { 一天: 24, 三天: 72, 七天: 168, 十五天: 360, 三十天: 720 }

export const calls: Area = (app, world) => {
  app.get('xunche', ({ query }) => {
    const isWanted = isWantedCar(query)
    const found = findCarsOf(world).filter(({ big_area_id, ...request }) => {
      const area = query.text('big_area_id')
      return isWanted(request) && (!area || area === '0' || big_area_id === area)
    })
    return signedPage(world, found, query)
  })
  app.get('xunche/termOfValidity', () =>
    ok(Object.entries(terms).map(([name, hours]) => ({ name, value: `${hours}` }))),
  )
  app.get('xunche/getBrand', () => ok(brandIndex(findCarsOf(world).map(({ pinpai_id }) => pinpai_id))))
}
