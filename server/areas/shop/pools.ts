import { fail, ok, type Area } from '../../calls'
import { recyclingOf } from '../customer/recycling'
import { isBoss } from '../subAccount/rules'

const keys = ['customer_high_seas', 'clue_high_seas']

/** Whether neglected customers and leads return to the pool automatically. */
export const calls: Area = (app, world) => {
  const settings = recyclingOf(world)

  app.get('shop/getShopSetting', ({ account, query }) => {
    const value = settings.get(`${account.shop_id} ${query.text('key')}`)
    return ok(value === undefined ? '' : { setting_key: query.text('key'), setting_value: value ? 1 : 0 })
  })

  app.post('shop/shopSetting', ({ account, body }) => {
    if (!isBoss(account)) return fail('只有店总可以设置')
    if (!keys.includes(body.text('key'))) return fail('没有这个设置')
    const key = `${account.shop_id} ${body.text('key')}`
    if (body.number('value') !== 1) settings.set(key, 0)
    else if (settings.get(key) === 0) settings.set(key, world.now())
    return ok(null, '设置成功')
  })
}
