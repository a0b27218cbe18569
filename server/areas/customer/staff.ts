import { BOSS } from '../../people'
import type { Account } from '../../records'
import type { World } from '../../world'

export const isBoss = ({ position_id }: Account) => position_id === BOSS

/** Whoever stands below an account, in its own store. */
export const subordinatesOf = (world: World, account: Account): Set<number> => {
  const below = world.accounts.filter(
    (other) => other.shop_id === account.shop_id && other.position_id > account.position_id,
  )
  return new Set(below.map(({ id }) => id))
}

export const colleague = (world: World, { shop_id }: Account, id: number) =>
  world.accounts.find((other) => other.id === id && other.shop_id === shop_id)
