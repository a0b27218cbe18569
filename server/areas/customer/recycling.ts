import type { Area } from '../../calls'
import { notify } from '../../notify'
import { customerPage } from '../../pages'
import { DAY } from '../../sample'
import { defineState } from '../../state'
import type { World } from '../../world'
import { openOrders } from '../userOrder/sample'
import { customerTitle, notifyReturned, poolName } from './notices'
import { followedAt, returnToPool, type Customer } from './records'
import { lastReminder } from './reminders'
import { customersOf } from './sample'

/** Time since which a store's records return to the pool automatically: 0 if switched off, no entry if always on. */
export const recyclingOf = defineState(() => new Map<string, number>())

/** After switching it on, owners first get the warnings of the last three days. */
const NOTICE = 4 * DAY

/** New records return after a week, others after a month. */
const daysOf = (customer: Customer) => (followedAt(customer) ? 30 : 7)

/** Seconds until a record returns to the pool without a follow-up. */
function secondsLeft(world: World, customer: Customer): number {
  const { shop_id, is_temporary, sub_account_id, update_time } = customer
  const since = recyclingOf(world).get(`${shop_id} ${is_temporary ? 'clue' : 'customer'}_high_seas`)
  if (!sub_account_id || since === 0 || openOrders(world, customer).length > 0) return Infinity
  const lastCare = Math.max(followedAt(customer), update_time, lastReminder(world, customer))
  return Math.max(lastCare + daysOf(customer) * DAY, (since ?? 0) + NOTICE) - world.now()
}

export function recycleNeglected(world: World) {
  for (const customer of customersOf(world).filter((one) => secondsLeft(world, one) < 0)) {
    const why = `超过${daysOf(customer)}天未跟进，自动释放到${poolName(customer)}`
    notifyReturned(world, customer, why)
    returnToPool(world, customer, why)
  }
}

/** Warns owners three, two and one days before. `seconds`: time since the last check. */
export function warnOwners(world: World, seconds: number) {
  for (const customer of customersOf(world)) {
    const left = secondsLeft(world, customer)
    const days = [1, 2, 3].find((count) => left <= count * DAY && left + seconds > count * DAY)
    if (days && left >= 0)
      notify(
        world,
        customer,
        `${customerTitle(customer)}将在${days}天后释放到${poolName(customer)}，请及时跟进`,
        customerPage(customer),
      )
  }
}

export const calls: Area = (_app, world) => {
  let lastCheck = world.now()
  world.everyMinute.push(() => {
    warnOwners(world, world.now() - lastCheck)
    lastCheck = world.now()
    recycleNeglected(world)
  })
  world.simulatedEvents.push(
    {
      name: 'releaseNeglected',
      label: '释放长期未跟进的客户和线索',
      fields: [],
      run: () => recycleNeglected(world),
    },
    {
      name: 'warnOwners',
      label: '提醒三天内将释放的客户和线索',
      fields: [],
      run: () => warnOwners(world, DAY),
    },
  )
}
