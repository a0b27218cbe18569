import { ok, fail, type Envelope, type Area, type SignedCall } from '../calls'
import { accountField } from '../common-events'
import { notify } from '../notify'
import { phoneOf } from '../people'
import type { Account } from '../records'
import { DAY, nth } from '../sample'
import { defineState } from '../state'
import { clockAt } from '../times'
import type { World } from '../world'
import { photographed } from './car/looks'
import { models } from './car/models'
import { storeContact } from './shop/owners'

/** A private seller's car that the platform has assigned to a store. */
interface PrivateCar {
  id: number
  shop_id: number
  user_id: number
  number: string
  thetime: string
  jiaoyi_status: string
  fanyong_status: 0 | 1
  fanyong_coin: number
  jiaoyi_lianxiren: string
  jiaoyi_phone: string
  car_full_name: string
  xincheng: number
  shangpai_date: string
  car_addr_province: string
  car_addr_city: string
  shangpai_province: string
  shangpai_city: string
  isshangmen: 0 | 1
  car_gaiguang: string
  remark: string
  images: string
}

/** Id of the car that the workbench links to. */
export const FIRST_PRIVATE_CAR = 4401

const sellers = ['姚先生', '顾女士', '秦先生', '白女士', '贺先生']
const overviews = ['', '家用代步，周末才开，全程按时保养。', '换了新能源，这台闲着，价格好商量。', '右前保险杠补过漆。']

function privateCar(world: World, shop_id: number, id: number, index: number): PrivateCar {
  const model = nth(
    models.filter(({ year }) => Number(year) < 2024),
    index * 61 + 7,
  )
  const time = world.now() - index * 2 * DAY - 3000
  return {
    id,
    shop_id,
    user_id: 7100 + index,
    number: `ES${clockAt(time).slice(0, 10).replaceAll('-', '')}${id}`,
    thetime: clockAt(time),
    jiaoyi_status: `${index % 4}`,
    fanyong_status: 0,
    fanyong_coin: 0,
    jiaoyi_lianxiren: nth(sellers, index),
    jiaoyi_phone: `1390000${6100 + index}`,
    car_full_name: model.fullname,
    xincheng: 52000 + index * 8700,
    shangpai_date: `${model.year}-0${1 + (index % 9)}`,
    car_addr_province: '浙江省',
    car_addr_city: '杭州市',
    shangpai_province: '浙江省',
    shangpai_city: nth(['杭州市', '湖州市'], index),
    isshangmen: index % 2 ? 0 : 1,
    car_gaiguang: nth(overviews, index + 1),
    remark: '',
    images: ['side', 'front', 'rear', 'inside']
      .map((view) => `/static/sample/photos/${photographed[model.form]}-${view}.png`)
      .join(','),
  }
}

export const privateCarsOf = defineState((world): PrivateCar[] => {
  const shop = world.requireAccount(phoneOf.boss).shop_id
  return Array.from({ length: 6 }, (_, index) => privateCar(world, shop, FIRST_PRIVATE_CAR + index, index))
})

export const privateCarFor = (world: World, { shop_id }: Account, id: number) =>
  privateCarsOf(world).find((car) => car.id === id && car.shop_id === shop_id)

const isTradeState = (sent: string) => /^[0-3]$/.test(sent)

/** Cars of private sellers. Successful changes return 1 as `data`. */
export const calls: Area = (app, world) => {
  app.post('ershouche/detail', ({ account, body }) => {
    const car = privateCarFor(world, account, body.number('ershou_id'))
    const store = car && world.store(car.shop_id)
    return ok(
      car && {
        ...car,
        shop_name: store?.name,
        shop_phone: store && storeContact(world, store).op_phone,
        shops: { shop_id: car.shop_id },
      },
    )
  })

  const changeHandler =
    (change: (car: PrivateCar, call: SignedCall) => boolean) =>
    (call: SignedCall): Envelope => {
      const car = privateCarFor(world, call.account, call.body.number('ershou_id'))
      return car && change(car, call) ? ok(1) : fail('修改失败', 1, 0)
    }

  app.post(
    'ershouche/edit_status',
    changeHandler((car, { body }) => {
      const jiaoyi_status = body.text('jiaoyi_status')
      // Sold and expired cars keep their status.
      if (!isTradeState(jiaoyi_status) || Number(car.jiaoyi_status) > 1) return false
      car.jiaoyi_status = jiaoyi_status
      return true
    }),
  )

  app.post(
    'ershouche/edit_remark',
    changeHandler((car, { body }) => {
      car.remark = body.text('remark').slice(0, 300)
      return car.remark !== ''
    }),
  )

  world.simulatedEvents.push({
    name: 'sellPrivateCar',
    label: '个人卖车（通知门店）',
    fields: [accountField],
    run(input) {
      const { id, shop_id } = world.requireAccount(input.text('account'))
      const car = privateCar(world, shop_id, world.newId(), 0)
      privateCarsOf(world).unshift(car)
      const message = `${car.jiaoyi_lianxiren}想卖${car.car_full_name}`
      notify(world, id, message, `/pages/client/usedCarDetail/usedCarDetail?id=${car.id}`)
    },
  })
}
