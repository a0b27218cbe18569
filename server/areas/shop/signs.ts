import { ok, type Area } from '../../calls'
import { part } from '../../part'
import type { World } from '../../world'
import type { Signed } from './signers'

/** What a store has not looked at since something happened there, as "store list". */
export const signsOf = part(() => new Set<string>())

export const raiseSign = (world: World, { shop_id }: Signed, list: string) => signsOf(world).add(`${shop_id} ${list}`)

export const calls: Area = (app, world) => {
  app.post('shop/cleanUnreadSign', ({ account, body }) => {
    signsOf(world).delete(`${account.shop_id} ${body.text('type')}`)
    return ok()
  })
}
