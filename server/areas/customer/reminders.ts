import type { Area } from '../../calls'
import { notify } from '../../notify'
import { customerPage } from '../../pages'
import { part } from '../../part'
import type { World } from '../../world'
import type { Customer } from './records'
import { customersOf } from './sample'

interface Reminder {
  /** At which it is due. */
  time: number
  customer_id: number
  /** Who asked for it. */
  by: number
  words: string
  /** Where it leads, if not to the customer himself. */
  page?: string
  /** What came about before its time, or was deleted, needs no reminder. */
  isOver?: () => boolean
  isTold?: true
}

const remindersOf = part((): Reminder[] => [])

export const remindLater = (world: World, reminder: Reminder) => void remindersOf(world).push(reminder)

/** Who has passed a customer on needs no reminder of him: whoever looks after him now does. */
const reminded = ({ sub_account_id, assistant_sub_account_id }: Customer, by: number) =>
  by === assistant_sub_account_id ? by : sub_account_id

/** Sends a reminder now. */
export function tell(world: World, { customer_id, by, words, page }: Reminder) {
  const customer = customersOf(world).find(({ id }) => id === customer_id)
  if (customer) notify(world, reminded(customer, by), words, page ?? customerPage(customer))
}

/** Tells what is due, or all that somebody wants to hear of later. */
export function remind(world: World, until = world.now()) {
  for (const reminder of remindersOf(world).filter(({ time, isTold }) => !isTold && time <= until)) {
    reminder.isTold = true
    if (!reminder.isOver?.()) tell(world, reminder)
  }
}

/** When the last reminder of a customer is due; 0 without one. */
export const lastReminder = (world: World, { id }: Customer) =>
  Math.max(
    0,
    ...remindersOf(world).flatMap(({ customer_id, time, isOver }) => (customer_id === id && !isOver?.() ? time : [])),
  )

export const calls: Area = (_app, world) => {
  world.passing.push(() => remind(world))

  world.outside.push({
    name: 'remind',
    label: '到店预约和跟进任务的提醒时间到了',
    fields: [],
    run: () => remind(world, Infinity),
  })
}
