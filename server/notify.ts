import { chatsOf } from './areas/communication/conversations'
import type { Signed } from './areas/shop/signers'
import type { World } from './world'

export const bossOf = (world: World, shop_id: number): number => world.store(shop_id)?.manager_id ?? 0

/** Who looks after something: one of the staff, or the boss where a store does it itself. */
export const keeperOf = (world: World, { shop_id, sub_account_id }: Signed): number =>
  sub_account_id || bossOf(world, shop_id)

/**
 * Tells an account, or who looks after something, what he waits for. A tap opens the page where he goes on:
 * `notify(world, order, '客户已付款', orderPage(order.id))`. Each has a line in `tests/app/notices.test.ts`.
 */
export function notify(world: World, who: number | Signed, words: string, page: string) {
  const account = typeof who === 'number' ? who : keeperOf(world, who)
  if (account) chatsOf(world).notify(account, words, page)
}
