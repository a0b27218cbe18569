import { ok, fail, type Envelope, type Area, type SignedCall } from '../calls'
import { accountField } from '../common-events'
import type { World } from '../world'
import { privateCarFor, privateCarsOf } from './ershouche'
import { partnersOf } from './partner/partners'
import { appUsersOf } from './user'

/** Whether the user is a customer, a partner or the seller of a used car. */
const isKnownUser = (world: World, user: number) =>
  appUsersOf(world).some(({ id }) => id === user) ||
  partnersOf(world).some(({ id }) => id === user) ||
  privateCarsOf(world).some(({ user_id }) => user_id === user)

// The app expects 1 as `data` for success, and the reason for an error in `msg`.
const refuse = (msg: string) => ({ ...fail(msg, 1, 0), msg })

export const calls: Area = (app, world) => {
  const reward = ({ account, body }: SignedCall): Envelope & { msg: string } => {
    const store = world.store(account.shop_id)
    const coins = body.number('coin_count')
    if (!store || !isKnownUser(world, body.number('user_id'))) return refuse('奖励对象不存在')
    if (!Number.isInteger(coins) || coins <= 0) return refuse('请选择奖励金额')
    if (coins > store.shopcoin) return refuse('当前可用金币不足')
    store.shopcoin -= coins
    return { ...ok(1, '奖励成功'), msg: '奖励成功' }
  }
  app.post('coinsystem/coin_to_user', reward)
  app.post('coinsystem/coin_to_user_xiansuo', reward)
  app.post('coinsystem/coin_to_user_ershouche', (call) => {
    const car = privateCarFor(world, call.account, call.body.number('ershouche_id'))
    if (!car) return refuse('车源不存在')
    if (car.fanyong_status === 1) return refuse('已奖励过金币')
    const answer = reward(call)
    if (answer.code === 0) Object.assign(car, { fanyong_status: 1, fanyong_coin: call.body.number('coin_count') })
    return answer
  })

  world.simulatedEvents.push({
    name: 'giveCoins',
    label: '金币到账',
    fields: [accountField, { name: 'coins', label: '金币' }],
    run(input) {
      const store = world.store(world.requireAccount(input.text('account')).shop_id)
      if (!store) throw new Error('该账号还没有门店')
      store.shopcoin += input.number('coins')
    },
  })
}
