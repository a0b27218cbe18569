import { fail, ok, type Area, type SignedCall } from '../../calls'
import type { Fields } from '../../fields'
import { HOUR } from '../../sample'
import type { World } from '../../world'
import { modelOf } from '../car/models'
import { registerTransferable } from '../subAccount/transfers'
import { acceptsQuotes, carOf, wantedCarsOf, wantedCarWith, type WantedCar } from './wantedCars'

const texts = ['waiguan', 'neishi', 'shangpai_addr', 'tichejuli', 'quyuyaoqiu', 'remark'] as const

/** Selects a request in the forms at /world. */
export const wantedCarField = { name: 'id', label: '寻车编号（留空为最新一条）' }
export function wantedCarIn(world: World, input: Fields): WantedCar {
  const wantedCar = wantedCarWith(world, input.number('id', wantedCarsOf(world)[0]?.id))
  if (!wantedCar) throw new Error('没有这条寻车')
  return wantedCar
}

export const calls: Area = (app, world) => {
  registerTransferable(world, { rows: () => wantedCarsOf(world), owner: 'sub_account_id' })

  app.post('xunche', ({ account, body }) => {
    const model = modelOf(body.number('carxing_id'))
    if (!model) return fail('请选择寻车车型')
    const missing = body.missing({ shangpai_addr: '请选择上牌地点', quyuyaoqiu: '请选择区域要求' })
    if (missing) return fail(missing)
    const hours = body.number('youxiaoqi')
    if (hours <= 0) return fail('请选择寻车有效期')
    const now = world.now()
    const id = world.newId()
    wantedCarsOf(world).unshift({
      id,
      ...carOf(model, 'white'),
      ...body.textFields(texts),
      big_area_id: body.text('big_area_id') || '0',
      youxiaoqi: hours,
      isDealt: false,
      cancelled: 0,
      releasetime: now,
      createtime: now,
      shop_id: account.shop_id,
      sub_account_id: account.id,
    })
    return ok({ id }, '发布成功')
  })

  /** Wraps a change to an open request of the own store. */
  const changeHandler = (change: (wantedCar: WantedCar) => void) => (call: SignedCall) => {
    const wantedCar = wantedCarWith(world, call.body.number('id'))
    if (!wantedCar || wantedCar.shop_id !== call.account.shop_id) return fail('该寻车信息不存在')
    if (!acceptsQuotes(world, wantedCar)) return fail(wantedCar.isDealt ? '该寻车已成交' : '该寻车已过期')
    change(wantedCar)
    return ok()
  }
  app.post(
    'xunche/cancel',
    changeHandler((wantedCar) => (wantedCar.cancelled = world.now())),
  )
  app.post(
    'xunche/update',
    changeHandler((wantedCar) => (wantedCar.releasetime = world.now())),
  )

  world.simulatedEvents.push({
    name: 'endWantedCar',
    label: '寻车到期',
    fields: [wantedCarField],
    run(input) {
      const wantedCar = wantedCarIn(world, input)
      wantedCar.releasetime = world.now() - wantedCar.youxiaoqi * HOUR
    },
  })
}
