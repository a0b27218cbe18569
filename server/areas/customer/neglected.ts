import type { Area } from '../../calls'
import { notify } from '../../notify'
import { customerPage } from '../../pages'
import { part } from '../../part'
import { DAY } from '../../sample'
import type { World } from '../../world'
import { openOrders } from '../userOrder/sample'
import { followedAt, release, type Customer } from './records'
import { lastReminder } from './reminders'
import { customersOf } from './sample'
import { poolOf, tellOfLoss, titled } from './telling'

/** Since when a store's records go back to their pools by themselves: 0 while they don't, nothing where they always did. */
export const recyclingOf = part(() => new Map<string, number>())

/** Owners are warned on their last three days, also when this has just been switched on. */
const NOTICE = 4 * DAY

/** Who may be forgotten goes back: new ones after a week, others after a month. */
const daysOf = (customer: Customer) => (followedAt(customer) ? 30 : 7)

/** Seconds until somebody goes back to his pool by himself, if nobody cares for him. */
function leftFor(world: World, customer: Customer): number {
  const { shop_id, is_temporary, sub_account_id, update_time } = customer
  const since = recyclingOf(world).get(`${shop_id} ${is_temporary ? 'clue' : 'customer'}_high_seas`)
  if (!sub_account_id || since === 0 || openOrders(world, customer).length > 0) return Infinity
  const cared = Math.max(followedAt(customer), update_time, lastReminder(world, customer))
  return Math.max(cared + daysOf(customer) * DAY, (since ?? 0) + NOTICE) - world.now()
}

export function releaseNeglected(world: World) {
  for (const customer of customersOf(world).filter((one) => leftFor(world, one) < 0)) {
    const why = `超过${daysOf(customer)}天未跟进，自动释放到${poolOf(customer)}`
    tellOfLoss(world, customer, why)
    release(world, customer, why)
  }
}

/** Tells the owners of those who have come to their last three, two or one days in so many seconds. */
export function warnOwners(world: World, seconds: number) {
  for (const customer of customersOf(world)) {
    const left = leftFor(world, customer)
    const days = [1, 2, 3].find((count) => left <= count * DAY && left + seconds > count * DAY)
    if (days && left >= 0)
      notify(
        world,
        customer,
        `${titled(customer)}将在${days}天后释放到${poolOf(customer)}，请及时跟进`,
        customerPage(customer),
      )
  }
}

export const calls: Area = (_app, world) => {
  let looked = world.now()
  world.passing.push(() => {
    warnOwners(world, world.now() - looked)
    looked = world.now()
    releaseNeglected(world)
  })
  world.outside.push(
    {
      name: 'releaseNeglected',
      label: '释放长期未跟进的客户和线索',
      fields: [],
      run: () => releaseNeglected(world),
    },
    {
      name: 'warnOwners',
      label: '提醒三天内将释放的客户和线索',
      fields: [],
      run: () => warnOwners(world, DAY),
    },
  )
}
