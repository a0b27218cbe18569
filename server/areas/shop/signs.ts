import { ok, type Area } from '../../calls'
import { part } from '../../part'
import type { World } from '../../world'
import type { Signed } from './signers'

/** Lists with changes that a store hasn't seen yet, as "shop_id list". */
const signsOf = part(() => new Set<string>())

export const raiseSign = (world: World, { shop_id }: Pick<Signed, 'shop_id'>, list: string) =>
  signsOf(world).add(`${shop_id} ${list}`)

const lists = ['myPage_resource_carOrder', 'myPage_xunche_carOrder', 'myPage_xunche_offer']

export const calls: Area = (app, world) => {
  app.get('shop/myPage', ({ account }) => {
    const isRaised = (list: string) => signsOf(world).has(`${account.shop_id} ${list}`)
    return ok(Object.fromEntries(lists.map((list) => [list, isRaised(list) ? 1 : ''])))
  })

  app.post('shop/cleanUnreadSign', ({ account, body }) => {
    signsOf(world).delete(`${account.shop_id} ${body.text('type')}`)
    return ok()
  })
}
