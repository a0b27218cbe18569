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
import type { OwnerIds } from '../shop/owners'
import { posterViewsOf } from '../shop/posters'
import { trackingOf } from '../shop/tracking'
import { firstOwner } from '../subAccount/firstOwners'
import { ordersOf } from '../userOrder/sample'
import { circlesOf } from '../workCircle/sample'
import { wantedCarsOf } from '../xunche/wantedCars'

/** An employee's activity that reports count. It remains theirs if the record passes to a colleague. */
export interface ReportedAction {
  time: number
  /** The employee; 0 for a record that nobody has taken from the pool yet. */
  by: number
  /** Current status as text. */
  state?: string
  forLead?: boolean
  /** Customer id. */
  customer?: number
  yuan?: number
}

/** Event id that the app reports for a shared card. */
const CARD_SHARED = '70008'

type ActionsOf = (world: World, shop_id: number) => ReportedAction[]

const ownCustomers = (world: World, shop_id: number) =>
  customersOf(world).filter((customer) => customer.shop_id === shop_id)

const newcomer = (world: World, customer: Customer): ReportedAction => ({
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

/** Activities from a store's rows. `time` is the name of their time field. */
const madeBy =
  <Time extends string>(rowsOf: (world: World) => (OwnerIds & Record<Time, number>)[], time: Time): ActionsOf =>
  (world, shop_id) =>
    rowsOf(world)
      .filter((row) => row.shop_id === shop_id)
      .map((row) => ({ time: row[time], by: firstOwner(world, row) }))

const ownOrders = (world: World, shop_id: number) => ordersOf(world).filter((order) => order.shop_id === shop_id)

/**
 * Everything that reports count, by the report's name for it. It is taken from the same records as the lists. Areas
 * whose records are to be counted add a line here.
 */
export const reportedActions: Record<string, ActionsOf> = {
  /** Includes leads that have become customers. */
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
  /** A car counts as sold on the day of delivery. */
  deal: (world, shop_id) =>
    ownOrders(world, shop_id).flatMap(({ delivered, ...order }) => {
      if (!delivered) return []
      // The contract of a trade-in contains only the remaining amount, not the price of the new car.
      const yuan = isTradeIn(order) ? order.order_price : (order.contract?.total_amount ?? 0)
      return { ...delivered, yuan, customer: order.customer_id }
    }),
  partner: madeBy(partnersOf, 'become_partner_time'),
  follow_partner: (world, shop_id) => partnerContactsOf(world).filter((contact) => contact.shop_id === shop_id),
  car_search: madeBy(wantedCarsOf, 'createtime'),
  customer_circle: madeBy(circlesOf, 'createtime'),
  recommend_car: madeBy(recommendedOf, 'create_time'),
  activity: madeBy(activitiesOf, 'create_time'),
  /** A customer opened a poster that an employee had sent. */
  poster_view: madeBy(posterViewsOf, 'time'),
  card_share: (world, shop_id) =>
    trackingOf(world)
      .traces.filter((trace) => trace.shop_id === shop_id && trace.eventID === CARD_SHARED)
      .map(({ time, account_id: by }) => ({ time, by })),
  card_visit: (world, shop_id) =>
    cardVisitsOf(world)
      .filter((visit) => visit.shop_id === shop_id)
      .map(({ create_time: time, account_id: by }) => ({ time, by })),
  /** Customers who came through an employee's business card. */
  card: (world, shop_id) =>
    ownCustomers(world, shop_id)
      .filter(({ source }) => source === BY_CARD)
      .map((customer) => ({ ...newcomer(world, customer), ...customer.lead })),
  follow: followsOf,
  follow_call: (world, shop_id) => phoneCallsOf(world).filter((call) => call.shop_id === shop_id),
  /** Customers who visited the store. */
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
