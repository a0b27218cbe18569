import { isTradeIn, orderStatus } from '../../../src/model/order'
import type { World } from '../../world'
import { activitiesOf } from '../activity/activities'
import { recommendedOf } from '../car/recommended'
import { cardVisitsOf } from '../card/visits'
import { arrivalsOf } from '../customer/arrivals'
import { BY_CARD } from '../customer/choices'
import { phoneCallsOf } from '../customer/phoneCalls'
import { statusText, type Customer } from '../customer/records'
import { customersOf } from '../customer/sample'
import { partnerContactsOf } from '../partner/contacts'
import { partnersOf } from '../partner/partners'
import { posterViewsOf } from '../shop/posters'
import { toldOf } from '../shop/told'
import type { Signed } from '../shop/signers'
import { firstOwner } from '../subAccount/firstOwners'
import { ordersOf } from '../userOrder/sample'
import { circlesOf } from '../workCircle/sample'
import { findCarsOf } from '../xunche/findCars'

/** Something that somebody did for the store. It stays his when the record passes to a colleague. */
export interface Deed {
  time: number
  /** 0 for a record that nobody has taken from its pool yet. */
  by: number
  /** How it stands today. */
  state?: string
  forLead?: boolean
  /** For whom. */
  customer?: number
  yuan?: number
}

/** The id under which the app reports a shared card. */
const CARD_SHARED = '70008'

type Deeds = (world: World, shop_id: number) => Deed[]

const ownCustomers = (world: World, shop_id: number) =>
  customersOf(world).filter((customer) => customer.shop_id === shop_id)

const newcomer = (world: World, customer: Customer): Deed => ({
  time: customer.create_time,
  by: firstOwner(world, customer),
  state: statusText(customer),
  customer: customer.id,
})

const followsOf = (world: World, shop_id: number) =>
  ownCustomers(world, shop_id).flatMap((customer) =>
    customer.follows
      .filter(({ isTask }) => !isTask)
      .map(({ title, follow_time, sub_account_id }) => ({
        title,
        time: follow_time,
        by: sub_account_id,
        state: statusText(customer),
        forLead: customer.is_temporary === 1 || (customer.lead && follow_time < customer.create_time),
        customer: customer.id,
      })),
  )

/** What somebody of the store made, by the name that the rows have for its time. */
const madeBy =
  <Time extends string>(rowsOf: (world: World) => (Signed & Record<Time, number>)[], time: Time): Deeds =>
  (world, shop_id) =>
    rowsOf(world)
      .filter((row) => row.shop_id === shop_id)
      .map((row) => ({ time: row[time], by: firstOwner(world, row) }))

const ownOrders = (world: World, shop_id: number) => ordersOf(world).filter((order) => order.shop_id === shop_id)

/**
 * What reports count, by its name there, from the records that the lists show. An area whose records are counted adds
 * its line.
 */
export const deeds: Record<string, Deeds> = {
  /** All who came as leads, also those who are customers now. */
  clue: (world, shop_id) =>
    ownCustomers(world, shop_id).flatMap((customer) => {
      const { id, is_temporary, lead } = customer
      return is_temporary ? newcomer(world, customer) : lead ? { ...lead, state: '已转客户', customer: id } : []
    }),
  customer: (world, shop_id) =>
    ownCustomers(world, shop_id).flatMap((customer) => (customer.is_temporary ? [] : newcomer(world, customer))),
  user_order: (world, shop_id) =>
    ownOrders(world, shop_id).map((order) => ({
      time: order.create_time,
      by: firstOwner(world, order),
      state: orderStatus(order)?.name,
      customer: order.customer_id,
    })),
  /** A car is sold on the day on which it is handed over. */
  deal: (world, shop_id) =>
    ownOrders(world, shop_id).flatMap(({ delivered, ...order }) => {
      if (!delivered) return []
      // The contract of a trade-in names what is left to pay; what was sold is the new car.
      const yuan = isTradeIn(order) ? order.order_price : (order.contract?.total_amount ?? 0)
      return { ...delivered, yuan, customer: order.customer_id }
    }),
  partner: madeBy(partnersOf, 'become_partner_time'),
  follow_partner: (world, shop_id) => partnerContactsOf(world).filter((contact) => contact.shop_id === shop_id),
  car_search: madeBy(findCarsOf, 'createtime'),
  customer_circle: madeBy(circlesOf, 'createtime'),
  recommend_car: madeBy(recommendedOf, 'create_time'),
  activity: madeBy(activitiesOf, 'create_time'),
  /** A customer opened a poster that somebody had sent him. */
  poster_view: madeBy(posterViewsOf, 'time'),
  card_share: (world, shop_id) =>
    toldOf(world)
      .traces.filter((trace) => trace.shop_id === shop_id && trace.eventID === CARD_SHARED)
      .map(({ time, account_id: by }) => ({ time, by })),
  card_visit: (world, shop_id) =>
    cardVisitsOf(world)
      .filter((visit) => visit.shop_id === shop_id)
      .map(({ create_time: time, account_id: by }) => ({ time, by })),
  /** Who came by somebody's card. */
  card: (world, shop_id) =>
    ownCustomers(world, shop_id)
      .filter(({ source }) => source === BY_CARD)
      .map((customer) => ({ ...newcomer(world, customer), ...customer.lead })),
  follow: followsOf,
  follow_call: (world, shop_id) => phoneCallsOf(world).filter((call) => call.shop_id === shop_id),
  /** Somebody came to the store. */
  visit(world, shop_id) {
    const own = new Set(ownCustomers(world, shop_id).map(({ id }) => id))
    return [
      ...followsOf(world, shop_id).filter(({ title }) => title === '到店接待'),
      ...arrivalsOf(world).flatMap(({ customer_id: customer, came }) =>
        came && own.has(customer) ? { ...came, customer } : [],
      ),
    ]
  },
}
