import { DELIVERED, isTradeIn, orderStatus } from '../../../src/model/order'
import type { World } from '../../world'
import { activitiesOf } from '../activity/activities'
import { recommendedOf } from '../car/recommended'
import { arrivalsOf } from '../customer/arrivals'
import { phoneCallsOf } from '../customer/phoneCalls'
import { statusText } from '../customer/records'
import { customersOf } from '../customer/sample'
import { partnerContactsOf } from '../partner/contacts'
import { partnersOf } from '../partner/partners'
import { posterViewsOf } from '../shop/posters'
import type { Signed } from '../shop/signers'
import { ordersOf } from '../userOrder/sample'
import { circlesOf } from '../workCircle/sample'
import { findCarsOf } from '../xunche/findCars'

/** Something that somebody did for the store. */
export interface Deed {
  time: number
  /** 0 for what lies in a pool. */
  by: number
  /** How it stands today. */
  state?: string
  forLead?: boolean
  /** For whom. */
  customer?: number
  yuan?: number
}

type Deeds = (world: World, shop_id: number) => Deed[]

const ownCustomers = (world: World, shop_id: number) =>
  customersOf(world).filter((customer) => customer.shop_id === shop_id)

const recordsOf =
  (lead: 0 | 1): Deeds =>
  (world, shop_id) =>
    ownCustomers(world, shop_id)
      .filter(({ is_temporary }) => is_temporary === lead)
      .map((customer) => ({
        time: customer.create_time,
        by: customer.sub_account_id,
        state: statusText(customer),
        customer: customer.id,
      }))

const followsOf = (world: World, shop_id: number) =>
  ownCustomers(world, shop_id).flatMap((customer) =>
    customer.follows
      .filter(({ isTask }) => !isTask)
      .map(({ title, follow_time, sub_account_id }) => ({
        title,
        time: follow_time,
        by: sub_account_id,
        state: statusText(customer),
        forLead: customer.is_temporary === 1,
        customer: customer.id,
      })),
  )

/** What somebody of the store made, by the name that the rows have for its time. */
const madeBy =
  <Time extends string>(rowsOf: (world: World) => (Signed & Record<Time, number>)[], time: Time): Deeds =>
  (world, shop_id) =>
    rowsOf(world)
      .filter((row) => row.shop_id === shop_id)
      .map((row) => ({ time: row[time], by: row.sub_account_id }))

const ordersAs =
  (isWanted: (status: number) => boolean): Deeds =>
  (world, shop_id) =>
    ordersOf(world)
      .filter((order) => order.shop_id === shop_id && isWanted(order.status))
      .map((order) => ({
        time: order.create_time,
        by: order.sub_account_id,
        state: orderStatus(order)?.name,
        // The contract of a trade-in names what is left to pay; what was sold is the new car.
        yuan: (order.contract && isTradeIn(order) ? order.order_price : order.contract?.total_amount) ?? 0,
        customer: order.customer_id,
      }))

/**
 * What reports count, by its name there, from the records that the lists show. An area whose records are counted adds
 * its line.
 */
export const deeds: Record<string, Deeds> = {
  clue: recordsOf(1),
  customer: recordsOf(0),
  user_order: ordersAs(() => true),
  deal: ordersAs((status) => status === DELIVERED),
  partner: madeBy(partnersOf, 'become_partner_time'),
  follow_partner: (world, shop_id) => partnerContactsOf(world).filter((contact) => contact.shop_id === shop_id),
  car_search: madeBy(findCarsOf, 'createtime'),
  customer_circle: madeBy(circlesOf, 'createtime'),
  recommend_car: madeBy(recommendedOf, 'create_time'),
  activity: madeBy(activitiesOf, 'create_time'),
  /** A customer opened a poster that somebody had sent him. */
  poster_view: madeBy(posterViewsOf, 'time'),
  follow: followsOf,
  follow_call: (world, shop_id) => phoneCallsOf(world).filter((call) => call.shop_id === shop_id),
  /** Somebody came to the store. */
  visit(world, shop_id) {
    const came = arrivalsOf(world).filter(({ is_arrival }) => is_arrival === 1)
    const owners = new Map(ownCustomers(world, shop_id).map(({ id, sub_account_id }) => [id, sub_account_id]))
    return [
      ...followsOf(world, shop_id).filter(({ title }) => title === '到店接待'),
      ...came.flatMap(({ customer_id, arrival_time: time }) => {
        const by = owners.get(customer_id)
        return by === undefined ? [] : [{ time, by, customer: customer_id }]
      }),
    ]
  },
}
