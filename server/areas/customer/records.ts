import type { Fields } from '../../fields'
import type { Account } from '../../records'
import { DAY } from '../../sample'
import type { World } from '../../world'
import { firstOwner, keepFirstOwner, resetFirstOwner } from '../subAccount/firstOwners'
import { interestOf, sources, stages, statuses, tagsOf } from './choices'

/** A customer's interest in a car. */
export interface Intention {
  id: number
  business_type: 'new_car' | 'buy_used_car' | 'displace'
  carxing_id: number
  carxing_fullname: string
  carxing_price: number
  year: string
  old_carxing_id: number
  old_carxing_fullname: string
  channel_text: string
  source_text: string
  source: string
  /** Instalment plan. */
  plan: { down_payment: number; monthly_payment: number; number_of_periods: number } | null
  remark: string
  update_time: number
  order: { be_paid_money: number } | null
}

export interface Follow {
  id: number
  title: string
  content: string
  follow_time: number
  /** 0 for entries by the system. */
  sub_account_id: number
  enclosure: { url: string; type: number }[]
  /** A task, which doesn't count as a follow-up. */
  isTask?: true
  /** From a previous owner: the current one still has to follow up. */
  isFormer?: true
}

/** A customer or lead with all related data. */
export interface Customer {
  id: number
  shop_id: number
  is_temporary: 0 | 1
  customer_name: string
  phone: string
  wechat: string
  status: number
  source: string
  create_source: 1 | 2
  recommender: string
  recommender_type: number
  remark: string
  attachment: string[]
  tags: number[]
  /** 0 in the pool. */
  sub_account_id: number
  assistant_sub_account_id: number
  user_id: number
  intention: string
  info_last_visit_time: number
  info_first_visit_time: number
  last_action_log: { create_time: number; action_explain: string } | null
  /** Time since which the record is a customer, or a lead. */
  create_time: number
  /** For converted leads: the original creation time and owner. */
  lead?: { time: number; by: number }
  update_time: number
  /** Both newest first. */
  follows: Follow[]
  intentions: Intention[]
}

/** Time of the current owner's last follow-up; 0 for none. */
export const followedAt = ({ follows }: Customer) =>
  follows.find(({ isTask, isFormer }) => !isTask && !isFormer)?.follow_time ?? 0

/** Creation time of the record, even as a lead. */
export const knownSince = ({ lead, create_time }: Customer) => lead?.time ?? create_time

export const resetFollowUps = ({ follows }: Customer) => follows.forEach((follow) => (follow.isFormer = true))

export const statusText = ({ is_temporary, status }: Customer) =>
  (is_temporary ? stages[status] : statuses[status]?.value) ?? ''

const nameOf = (world: World, id: number) => world.account(id)?.name ?? ''

function common(world: World, customer: Customer) {
  const { follows: _follows, intentions, tags: _tags, attachment: _attachment, ...more } = customer
  const { shop_id: _shop, lead: _lead, ...record } = more
  return {
    ...record,
    sub_account_name: nameOf(world, customer.sub_account_id),
    assistant_sub_account_name: nameOf(world, customer.assistant_sub_account_id),
    last_follow_time: followedAt(customer),
    last_intention: intentions[0] ? { create_time: intentions[0].update_time } : null,
    intention_count: intentions.length,
  }
}

const chips = ({ tags }: Customer) => tagsOf(tags).map(({ name, group }) => ({ name, color_val: group.color_val }))

/** A row of a list. In the customer pool, tags have another field name. */
export const rowOf = (world: World, customer: Customer, inPool = false) => ({
  ...common(world, customer),
  status_text: { value: statusText(customer) },
  ...(inPool ? { tags: chips(customer) } : { tag: chips(customer) }),
})

export const infoOf = (world: World, customer: Customer) => ({
  ...common(world, customer),
  statusText: { value: statusText(customer) },
  sourceText: sources[customer.source] ?? '',
  tag: tagsOf(customer.tags).map(({ id, name, group }) => ({
    tag_id: id,
    name,
    color_val: group.color_val,
    group_id: group.id,
    group_name: group.name,
  })),
  attachment: customer.attachment.map((file_path, index) => ({ id: index + 1, file_path })),
})

/** Filter of a list. Empty fields are ignored, and the last day of a period is included. */
export function matches(body: Fields): (customer: Customer) => boolean {
  const keyword = body.text('keyword').trim()
  const search = body.record('search')
  const [from = 0, until = Infinity] = search.text('create_time').split(',').filter(Boolean).map(Number)
  const [status, isFollow, source] = ['status', 'isFollow', 'create_source'].map((key) => search.text(key))
  const tags = search.list('tags').map(Number)
  return (customer) =>
    (!keyword || customer.customer_name.includes(keyword) || customer.phone.includes(keyword)) &&
    customer.create_time >= from &&
    customer.create_time < until + DAY &&
    (!status || `${customer.status}` === status) &&
    (!isFollow || followedAt(customer) > 0 === (isFollow === '1')) &&
    (!source || `${customer.create_source}` === source) &&
    (tags.length === 0 || tags.some((tag) => customer.tags.includes(tag)))
}

const sortedBy: Record<string, (customer: Customer) => number> = {
  create_time: ({ create_time }) => create_time,
  last_follow_time: followedAt,
  intention: ({ tags }) => interestOf(tags),
}

/** By default, the last changed record comes first. */
export function inOrder(customers: Customer[], body: Fields): Customer[] {
  const [key, direction] = body.list('order').map(String)
  const sortValue = sortedBy[key ?? ''] ?? (({ update_time }) => update_time)
  const sign = direction === 'asc' ? 1 : -1
  return customers.toSorted((a, b) => sign * (sortValue(a) - sortValue(b)) || b.id - a.id)
}

/**
 * Records an action and moves the record to the top of the lists. Also handles a change of owner, and the conversion of
 * a lead.
 */
export function updateCustomer(
  world: World,
  customer: Customer,
  action_explain: string,
  change: Partial<Customer> = {},
) {
  const now = world.now()
  const { sub_account_id: owner = customer.sub_account_id, is_temporary } = change
  if (owner !== customer.sub_account_id) {
    keepFirstOwner(world, customer, customer.sub_account_id)
    if (owner) resetFollowUps(customer)
  }
  if (customer.is_temporary && is_temporary === 0) {
    customer.lead = { time: customer.create_time, by: firstOwner(world, customer) }
    customer.create_time = now
    resetFirstOwner(world, customer)
  }
  Object.assign(customer, change, { update_time: now, last_action_log: { create_time: now, action_explain } })
}

/** Returns a customer to the pool, without owner or assistant. */
export const returnToPool = (world: World, customer: Customer, why: string, change: Partial<Customer> = {}) =>
  updateCustomer(world, customer, why, { ...change, sub_account_id: 0, assistant_sub_account_id: 0 })

export const isOwn = ({ sub_account_id }: Customer, { id }: Account) => sub_account_id === id
