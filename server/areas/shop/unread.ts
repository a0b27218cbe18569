import { ok, type Area } from '../../calls'
import { defineState } from '../../state'
import type { World } from '../../world'
import type { OwnerIds } from './owners'

/** Lists with changes that a store hasn't seen yet, as "shop_id list". */
const unreadListsOf = defineState(() => new Set<string>())

export const markUnread = (world: World, { shop_id }: Pick<OwnerIds, 'shop_id'>, list: string) =>
  unreadListsOf(world).add(`${shop_id} ${list}`)

const lists = ['myPage_resource_carOrder', 'myPage_xunche_carOrder', 'myPage_xunche_offer']

export const calls: Area = (app, world) => {
  app.get('shop/myPage', ({ account }) => {
    const isUnread = (list: string) => unreadListsOf(world).has(`${account.shop_id} ${list}`)
    return ok(Object.fromEntries(lists.map((list) => [list, isUnread(list) ? 1 : ''])))
  })

  app.post('shop/cleanUnreadSign', ({ account, body }) => {
    unreadListsOf(world).delete(`${account.shop_id} ${body.text('type')}`)
    return ok()
  })
}
