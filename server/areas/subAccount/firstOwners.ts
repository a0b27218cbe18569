import { part } from '../../part'
import type { World } from '../../world'

/** Who looked after a record before it passed to a colleague: reports count it as his work. */
const firstOwners = part(() => new WeakMap<object, number>())

/** Called before a record passes on. One from a pool, whose owner is 0, counts for who takes it first. */
export function keepOwner(world: World, row: object, owner: number) {
  const known = firstOwners(world)
  if (owner && !known.has(row)) known.set(row, owner)
}

export const firstOwner = (world: World, row: { sub_account_id: number }) =>
  firstOwners(world).get(row) ?? row.sub_account_id

/** A lead that becomes a customer counts once more, for who has him now. */
export const beginAgain = (world: World, row: object) => void firstOwners(world).delete(row)
