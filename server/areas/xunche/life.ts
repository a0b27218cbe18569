import { ok, refuse, type Area, type SignedCall } from '../../calls'
import type { Fields } from '../../fields'
import { HOUR } from '../../sample'
import type { World } from '../../world'
import { modelOf } from '../car/models'
import { handsOver } from '../subAccount/holdings'
import { carOf, findCarsOf, findCarWith, isWanted, type FindCar } from './findCars'

const texts = ['waiguan', 'neishi', 'shangpai_addr', 'tichejuli', 'quyuyaoqiu', 'remark'] as const

/** Selects a request in the forms at /world. */
export const wishField = { name: 'id', label: '寻车编号（留空为最新一条）' }
export function wishIn(world: World, input: Fields): FindCar {
  const wish = findCarWith(world, input.number('id', findCarsOf(world)[0]?.id))
  if (!wish) throw new Error('没有这条寻车')
  return wish
}

export const calls: Area = (app, world) => {
  handsOver(world, { rows: () => findCarsOf(world), owner: 'sub_account_id' })

  app.post('xunche', ({ account, body }) => {
    const model = modelOf(body.number('carxing_id'))
    if (!model) return refuse('请选择寻车车型')
    const missing = body.missing({ shangpai_addr: '请选择上牌地点', quyuyaoqiu: '请选择区域要求' })
    if (missing) return refuse(missing)
    const hours = body.number('youxiaoqi')
    if (hours <= 0) return refuse('请选择寻车有效期')
    const now = world.now()
    const id = world.newId()
    findCarsOf(world).unshift({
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
  const changing = (change: (wish: FindCar) => void) => (call: SignedCall) => {
    const wish = findCarWith(world, call.body.number('id'))
    if (!wish || wish.shop_id !== call.account.shop_id) return refuse('该寻车信息不存在')
    if (!isWanted(world, wish)) return refuse(wish.isDealt ? '该寻车已成交' : '该寻车已过期')
    change(wish)
    return ok()
  }
  app.post(
    'xunche/cancel',
    changing((wish) => (wish.cancelled = world.now())),
  )
  app.post(
    'xunche/update',
    changing((wish) => (wish.releasetime = world.now())),
  )

  world.outside.push({
    name: 'endFindCar',
    label: '寻车到期',
    fields: [wishField],
    run(input) {
      const wish = wishIn(world, input)
      wish.releasetime = world.now() - wish.youxiaoqi * HOUR
    },
  })
}
