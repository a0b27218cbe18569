import { defineState } from '../../state'
import type { World } from '../../world'

/** First owners of transferred records. Reports count these as their work. */
const firstOwners = defineState(() => new WeakMap<object, number>())

/**
 * Call this before transferring a record. A record from the pool, with owner 0, counts for the first employee who
 * takes it.
 */
export function keepFirstOwner(world: World, row: object, owner: number) {
  const known = firstOwners(world)
  if (owner && !known.has(row)) known.set(row, owner)
}

export const firstOwner = (world: World, row: { sub_account_id: number }) =>
  firstOwners(world).get(row) ?? row.sub_account_id

/** After a lead has become a customer, the customer counts for the current owner. */
export const resetFirstOwner = (world: World, row: object) => void firstOwners(world).delete(row)
