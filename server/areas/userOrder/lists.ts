import { ok, paged, type Area } from '../../calls'
import type { World } from '../../world'
import { customersOf } from '../customer/sample'
import { ordersOf, type Order } from './sample'

const rowOf = (world: World, order: Order) => {
  const customer = customersOf(world).find(({ id }) => id === order.customer_id)
  return {
    ...order,
    user: order.user_id && customer ? { id: order.user_id, username: customer.customer_name } : null,
    subAccount: { id: order.sub_account_id, name: world.account(order.sub_account_id)?.name ?? '' },
  }
}

export const calls: Area = (app, world) => {
  app.post('userOrder/userOrderList', ({ account, body }) => {
    const user = body.record('search').number('userID')
    // Who has no account in the customers' app must not be taken for everybody without one.
    const own = ordersOf(world).filter(
      ({ shop_id, user_id }) => user !== 0 && user_id === user && shop_id === account.shop_id,
    )
    if (own.length === 0) return ok([])
    const { data, total } = paged(own, body)
    return ok({ data: data.map((order) => rowOf(world, order)), total })
  })
}
