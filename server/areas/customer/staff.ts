import { BOSS } from '../../positions'
import type { Account } from '../../records'
import type { World } from '../../world'

/** The boss's subordinates are the whole store, others' those in the departments that they manage. */
const isBelow = (account: Account, other: Account) =>
  other.shop_id === account.shop_id &&
  other.position_id > account.position_id &&
  (account.position_id === BOSS || account.department_ids.includes(other.department_id))

export const subordinatesOf = (world: World, account: Account): Set<number> =>
  new Set(world.accounts.filter((other) => isBelow(account, other)).map(({ id }) => id))

export const colleague = (world: World, { shop_id }: Account, id: number) =>
  world.accounts.find((other) => other.id === id && other.shop_id === shop_id)
