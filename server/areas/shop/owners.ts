import { ok, paged } from '../../calls'
import type { Fields } from '../../fields'
import { phoneOf } from '../../people'
import type { Account, Store } from '../../records'
import type { World } from '../../world'

/** The store behind a record, and usually one of its employees. */
export interface OwnerIds {
  shop_id: number
  /** 0 for the store itself. */
  sub_account_id: number
}

export const person = (world: World, phone: string): OwnerIds => {
  const { id, shop_id } = world.requireAccount(phone)
  return { shop_id, sub_account_id: id }
}

export const storeNamed = (world: World, wanted: string): OwnerIds => ({
  shop_id: world.stores.find(({ name }) => name === wanted)?.id ?? 0,
  sub_account_id: 0,
})

/** Staff of a store that sells to dealers, in the sample data. */
export const providers = (world: World) =>
  [phoneOf.provider, phoneOf.providerStaff].map((phone) => person(world, phone))

/** Staff of several dealers, in the sample data. */
export const dealers = (world: World) =>
  [phoneOf.dealer, phoneOf.otherDealer, phoneOf.manager, '13800000043', '13800000044'].map((phone) =>
    person(world, phone),
  )

/** The staff of all other stores. */
export const peersOf = (world: World, { shop_id: own }: Account) =>
  world.accounts.filter(({ shop_id }) => shop_id && shop_id !== own)

/** Contact of a store: its boss, or the store itself if it has none. */
export function storeContact(world: World, store: Store) {
  const { name, phone } = world.account(store.manager_id) ?? store
  return { op_name: name, op_phone: phone }
}

/** The store and employee behind a record, with their current data. */
export function ownerInfo(world: World, { shop_id, sub_account_id }: OwnerIds) {
  const store = world.store(shop_id)
  const account = world.account(sub_account_id)
  return {
    shop: store && {
      id: store.id,
      name: store.name,
      op_name: storeContact(world, store).op_name,
      addr_city: store.addr_city,
      is_resource: store.is_resource,
      head_image: store.shop_head_image,
    },
    subAccount: account ? { id: account.id, name: account.name, head_image: account.head_image } : null,
  }
}

/** A page of rows, each with its store and employee. */
export function pageWithOwners<Row extends OwnerIds>(
  world: World,
  rows: Row[],
  query: Fields,
  more: (row: Row) => object = () => ({}),
) {
  const { data, total } = paged(rows, query)
  return ok({ data: data.map((row) => ({ ...row, ...ownerInfo(world, row), ...more(row) })), total })
}
