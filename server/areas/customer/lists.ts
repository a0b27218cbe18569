import { ok, paged, fail, type Envelope, type Area } from '../../calls'
import { mobile } from '../../checks'
import { Fields } from '../../fields'
import type { Account } from '../../records'
import type { World } from '../../world'
import { followedAt, infoOf, inOrder, isOwn, matches, rowOf, type Customer } from './records'
import { customersOf } from './sample'
import { subordinatesOf } from './staff'

/** Page size for calls without a page, such as the phone book's. */
const WITHOUT_LIMIT = 500

interface Wanted {
  lead?: boolean
  pool?: boolean
}

/** A page of the store's customers or leads, filtered by `whose`. */
export function customerList(
  world: World,
  { account, body }: { account: Account; body: Fields },
  whose: (customer: Customer) => boolean,
  { lead = false, pool = false }: Wanted = {},
): Envelope {
  const isWanted = matches(body)
  const found = customersOf(world).filter(
    (customer) =>
      customer.shop_id === account.shop_id &&
      customer.is_temporary === Number(lead) &&
      whose(customer) &&
      isWanted(customer),
  )
  const { data, total } = paged(inOrder(found, body), new Fields({ limit: WITHOUT_LIMIT, ...body.all }))
  return ok({ data: data.map((customer) => rowOf(world, customer, pool && !lead)), total })
}

/** Finds a customer of the account's store. */
export const findCustomer = (world: World, { shop_id }: Account, id: number) =>
  customersOf(world).find((customer) => customer.id === id && customer.shop_id === shop_id)

export const findByPhone = (world: World, { shop_id }: Account, typed: string) =>
  customersOf(world).find((customer) => customer.shop_id === shop_id && customer.phone === mobile(typed))

/** Number of own customers or leads without a follow-up. */
export const countWithoutFollowUp = (world: World, account: Account, lead: boolean) =>
  customersOf(world).filter(
    (customer) => isOwn(customer, account) && customer.is_temporary === Number(lead) && followedAt(customer) === 0,
  ).length

export const NOT_FOUND = '该客户已被删除'

export const calls: Area = (app, world) => {
  app.post('customer/list', (call) => customerList(world, call, (customer) => isOwn(customer, call.account)))

  app.post('customer/subordinateList', (call) => {
    const below = subordinatesOf(world, call.account)
    return customerList(world, call, ({ sub_account_id }) => below.has(sub_account_id))
  })

  app.post('customer/assistantList', (call) =>
    customerList(world, call, ({ assistant_sub_account_id }) => assistant_sub_account_id === call.account.id),
  )

  app.post('customer/poolList', (call) =>
    customerList(world, call, ({ sub_account_id }) => sub_account_id === 0, { pool: true }),
  )

  app.get('customer/info', ({ account, query }) => {
    const customer = findCustomer(world, account, query.number('id'))
    return customer ? ok(infoOf(world, customer)) : fail(NOT_FOUND)
  })

  app.post('customer/checkExists', ({ account, body }) => {
    const customer = findByPhone(world, account, body.text('phone'))
    if (!customer) return ok([])
    const owner = world.account(customer.sub_account_id)
    return ok({ ...infoOf(world, customer), subAccount: owner ? { id: owner.id, name: owner.name } : null })
  })
}
