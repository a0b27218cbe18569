import { Fields } from '../../fields'
import { notify } from '../../notify'
import { customerPage } from '../../pages'
import { DAY } from '../../sample'
import type { World } from '../../world'
import { addCustomer } from '../customer/changes'
import { BY_PARTNER } from '../customer/choices'
import { knownSince } from '../customer/records'
import { customersOf } from '../customer/sample'
import { appUsersOf } from '../user'
import { ordersOf } from '../userOrder/sample'
import { newcomersOf, referrerOf, partnersOf, type Partner } from './partners'

const MONTHS = 92 * DAY

export const ordersBy = (world: World, partner: Partner) =>
  ordersOf(world).filter(({ partner_id, shop_id }) => partner_id === partner.id && shop_id === partner.shop_id)

/** Leads and customers referred by a partner, newest first. */
export function customersBy(world: World, partner: Partner) {
  // Creating the sample orders gives customers their user ids.
  ordersOf(world)
  return customersOf(world)
    .filter(({ user_id, shop_id }) => user_id > 0 && referrerOf(world, { shop_id, user_id }) === partner.id)
    .toSorted((a, b) => knownSince(b) - knownSince(a) || b.id - a.id)
}

export function countsOf(world: World, partner: Partner) {
  const customers = customersBy(world, partner)
  const last = customers[0] ? knownSince(customers[0]) : 0
  return {
    customer_recommend_count: customers.length,
    order_count: ordersBy(world, partner).length,
    ...(last > world.now() - MONTHS && { last_recommender_time: last }),
  }
}

/** Simulates a referral: a friend of the partner opens the link and leaves a phone number. */
export function simulateReferral(world: World, partner: Partner, name: string, phone: string) {
  const user_id = world.newId() + 95000
  const owner = world.requireAccount(partner.sub_account_id)
  const answer = addCustomer(
    world,
    owner,
    new Fields({ name, phone, source: BY_PARTNER, recommender: partner.username }),
    { is_temporary: 1, status: 0, create_source: 2, sub_account_id: owner.id, user_id },
    `合伙人${partner.username}推荐`,
  )
  if (answer.code !== 0) throw new Error(answer.message)
  newcomersOf(world).set(user_id, partner.id)
  appUsersOf(world).unshift({ id: user_id, username: name, phone, avatar_image: '', reg_region: '浙江省 杭州市' })
  const lead = customersOf(world).find((customer) => customer.user_id === user_id)
  if (lead) notify(world, lead, `合伙人${partner.username}推荐了${name}，请及时联系`, customerPage(lead))
}

export const requirePartner = (world: World, id: number) => {
  const partner = partnersOf(world).find((one) => one.id === id)
  if (!partner) throw new Error('没有这个合伙人')
  return partner
}
