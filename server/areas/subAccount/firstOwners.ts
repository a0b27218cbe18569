import { part } from '../../part'
import type { World } from '../../world'

/** Records pass to others, but what was done stays the work of who did it: reports ask for him. */
const firstOwners = part(() => new WeakMap<object, number>())

/** Said before a record passes on. What nobody had is the work of who takes it first. */
export function keepOwner(world: World, row: object, owner: number) {
  const known = firstOwners(world)
  if (owner && !known.has(row)) known.set(row, owner)
}

export const firstOwner = (world: World, row: { sub_account_id: number }) =>
  firstOwners(world).get(row) ?? row.sub_account_id

/** The record has become another thing, which is the work of who has it now. */
export const beginAgain = (world: World, row: object) => void firstOwners(world).delete(row)
