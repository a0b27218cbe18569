import { notify } from '../../notify'
import { customerPage } from '../../pages'
import type { Account } from '../../records'
import type { World } from '../../world'
import type { Customer } from './records'

/** 客户张三 or 线索张三. */
export const customerTitle = ({ is_temporary, customer_name }: Customer) =>
  `${is_temporary ? '线索' : '客户'}${customer_name}`
export const poolName = ({ is_temporary }: Customer) => (is_temporary ? '公共线索池' : '客户公海')

/** Notifies an account of newly assigned customers. */
export function notifyAssigned(world: World, to: Account, customers: Customer[]) {
  const [first, ...others] = customers
  if (!first) return
  if (others.length === 0)
    return notify(world, to.id, `${customerTitle(first)}已转给您，请及时跟进`, customerPage(first))
  for (const [lead, list, kind] of [
    [0, 'customer', '客户'],
    [1, 'clue', '线索'],
  ] as const) {
    const count = customers.filter(({ is_temporary }) => is_temporary === lead).length
    const page = `/pages/management/${list}/${list}?isFollow=0`
    if (count > 0) notify(world, to.id, `${count}位${kind}已转给您，请及时跟进`, page)
  }
}

/** Notifies an owner whose customer was returned to the pool. The notice opens the record there. */
export function notifyReturned(world: World, customer: Customer, why: string) {
  const page = customerPage(customer).replace(/&type=.*/, '&isPublic=true')
  notify(world, customer, `${customerTitle(customer)}${why}`, page)
}
