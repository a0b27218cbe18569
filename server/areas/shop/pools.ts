import { ok, refuse, type Area } from '../../calls'
import { recyclingOf } from '../customer/neglected'
import { isBoss } from '../subAccount/rules'

const keys = ['customer_high_seas', 'clue_high_seas']

/** Whether records that nobody follows go back to their pool by themselves. */
export const calls: Area = (app, world) => {
  const settings = recyclingOf(world)

  app.get('shop/getShopSetting', ({ account, query }) => {
    const value = settings.get(`${account.shop_id} ${query.text('key')}`)
    return ok(value === undefined ? '' : { setting_key: query.text('key'), setting_value: value })
  })

  app.post('shop/shopSetting', ({ account, body }) => {
    if (!isBoss(account)) return refuse('只有店总可以设置')
    if (!keys.includes(body.text('key'))) return refuse('没有这个设置')
    settings.set(`${account.shop_id} ${body.text('key')}`, body.number('value') === 1 ? 1 : 0)
    return ok(null, '设置成功')
  })
}
