import { chatsOf } from './areas/communication/conversations'
import type { OwnerIds } from './areas/shop/owners'
import type { World } from './world'

export const bossOf = (world: World, shop_id: number): number => world.store(shop_id)?.manager_id ?? 0

/** The employee in charge, or the boss if there is none. */
export const ownerOf = (world: World, { shop_id, sub_account_id }: OwnerIds): number =>
  sub_account_id || bossOf(world, shop_id)

/**
 * Sends a notice to an account, or to the employee in charge of a record. A tap opens the page. Every notice is
 * listed in `tests/app/notices.test.ts`.
 *
 * @example
 * notify(world, order, '客户已付款', orderPage(order.id))
 */
export function notify(world: World, who: number | OwnerIds, message: string, page: string) {
  const account = typeof who === 'number' ? who : ownerOf(world, who)
  if (account) chatsOf(world).notify(account, message, page)
}
