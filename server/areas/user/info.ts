import { JhalfHiddenPhone } from '../../../src/utils/Jtools/texts'
import { fail, ok, type Area } from '../../calls'
import type { Account } from '../../records'
import type { World } from '../../world'
import { cardVisitsOf } from '../card/visits'
import { customersOf } from '../customer/sample'
import { appUsersOf } from '../user'

/**
 * A store can't see the phone numbers of other stores' customers, unless they have opened one of its business cards.
 */
function mayCall(world: World, { shop_id }: Account, user: number): boolean {
  const records = customersOf(world).filter(({ user_id }) => user_id === user)
  const visits = cardVisitsOf(world).filter(({ user_id }) => user_id === user)
  return (
    records.length === 0 ||
    records.some((record) => record.shop_id === shop_id) ||
    visits.some((visit) => visit.shop_id === shop_id)
  )
}

export const calls: Area = (app, world) => {
  app.get('user/info', ({ account, query }) => {
    const user = appUsersOf(world).find(({ id }) => id === query.number('userID'))
    if (!user) return fail('没有找到该用户')
    return ok(mayCall(world, account, user.id) ? user : { ...user, phone: JhalfHiddenPhone(user.phone) })
  })
}
