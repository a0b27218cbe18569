import { MAX_RECOMMENDED } from '../../../src/model/recommendCar'
import { rights } from '../../../src/model/rights'
import { fail, ok, paged, type Area } from '../../calls'
import type { Fields } from '../../fields'
import { phoneOf } from '../../people'
import type { Account } from '../../records'
import { DAY, HOUR, nth } from '../../sample'
import { defineState } from '../../state'
import { lowestOffer } from '../resource/sources'
import { dealers, person, type OwnerIds } from '../shop/owners'
import { registerTransferable } from '../subAccount/transfers'
import { pictureOf } from './looks'
import { modelAt, modelOf } from './models'

/** A model that a store recommends, with its own price. */
export interface Recommended extends OwnerIds {
  id: number
  carxing_id: number
  appearance_color: string
  interior_color: string
  recommend_price: number
  reason: string
  create_time: number
  update_time: number
}

const reasons = [
  '展厅现车，当天可提。两年免息，首保免费，老客户再送一次保养。&#128663;',
  '通勤一公里不到一毛钱，空间比同级大一圈，家里第二台车选它最省心。',
  '月底冲量，价格到底。置换再补三千，旧车上门评估。',
  '七座 MPV，二排独立座椅，带老人孩子出门不挤。现车两台，先到先得&#127881;',
]
/** Difference from the guide price in percent. */
const changes = [-8, -12.5, 0, 2]

/** Newest first. The sample store has one fewer than allowed. */
export const recommendedOf = defineState((world): Recommended[] => {
  const own = [phoneOf.boss, phoneOf.manager, '13800000101', '13800000106'].map((phone) => person(world, phone))
  const others = dealers(world).filter(({ shop_id }) => shop_id !== own[0]?.shop_id)
  return [...own, ...others].map((owner, index) => {
    const model = modelAt(index)
    const time = world.now() - index * 2 * DAY - 3 * HOUR
    return {
      id: 4100 - index,
      carxing_id: model.id,
      appearance_color: nth(['暮光银', '', ''], index),
      interior_color: nth(['黑色', '', ''], index),
      recommend_price: Math.round((model.price * (100 + nth(changes, index))) / 10000) * 100,
      reason: nth(reasons, index),
      create_time: time,
      update_time: time,
      ...owner,
    }
  })
})

function recommendedCar(car: Recommended) {
  const model = modelOf(car.carxing_id)
  const { id, fullname, price } = model ?? { id: car.carxing_id, fullname: '', price: 0 }
  return {
    ...car,
    carxing: { id, fullname, price, fengmian_image: model ? pictureOf(model, 'silver') : '' },
    discount: car.recommend_price - price,
  }
}

const mayRecommend = ({ auth_ids }: Account) => auth_ids.includes(rights.recommendModels)

function readForm(body: Fields) {
  const error = body.missing({ recommendPrice: '请输入门店销售价', reason: '请输入推荐语' })
  if (error) return error
  const recommend_price = body.number('recommendPrice')
  return recommend_price > 0 ? { recommend_price, reason: body.text('reason') } : '门店销售价有误'
}

export const calls: Area = (app, world) => {
  registerTransferable(world, { rows: () => recommendedOf(world), owner: 'sub_account_id' })

  const ofStore = ({ shop_id }: Account) => recommendedOf(world).filter((car) => car.shop_id === shop_id)
  const requestedCar = (account: Account, request: Fields) =>
    ofStore(account).find(({ id }) => id === request.number('recommendID'))

  app.get('car/getRecommendList', ({ account, query }) => {
    const { data, total } = paged(ofStore(account), query)
    return ok({ data: data.map(recommendedCar), total })
  })

  app.get('car/getRecommendInfo', ({ account, query }) => {
    const car = requestedCar(account, query)
    return car ? ok({ ...recommendedCar(car), resource: lowestOffer(world, car.carxing_id) }) : fail('推荐不存在')
  })

  app.post('car/recommendCar', ({ account, body }) => {
    if (!mayRecommend(account)) return fail('您当前无推荐车型权限')
    const model = modelOf(body.number('carxingID'))
    if (!model) return fail('请选择车型')
    const form = readForm(body)
    if (typeof form === 'string') return fail(form)
    if (ofStore(account).length >= MAX_RECOMMENDED) return fail(`最多可推荐${MAX_RECOMMENDED}款车型`)
    const now = world.now()
    recommendedOf(world).unshift({
      id: world.newId(),
      shop_id: account.shop_id,
      sub_account_id: account.id,
      carxing_id: model.id,
      appearance_color: '',
      interior_color: '',
      create_time: now,
      update_time: now,
      ...form,
    })
    return ok(null, '发布成功')
  })

  app.post('car/editRecommendCar', ({ account, body }) => {
    if (!mayRecommend(account)) return fail('您当前无推荐车型权限')
    const car = requestedCar(account, body)
    if (!car) return fail('推荐不存在')
    const form = readForm(body)
    if (typeof form === 'string') return fail(form)
    Object.assign(car, form, { update_time: world.now() })
    return ok(null, '编辑成功')
  })

  app.delete('car/delRecommendCar', ({ account, query }) => {
    if (!mayRecommend(account)) return fail('您当前无推荐车型权限')
    const car = requestedCar(account, query)
    if (!car) return fail('推荐不存在')
    const all = recommendedOf(world)
    all.splice(all.indexOf(car), 1)
    return ok(null, '移除成功')
  })
}
