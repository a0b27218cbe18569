import type { Area } from '../../calls'
import { notify } from '../../notify'
import { customerPage } from '../../pages'
import { part } from '../../part'
import type { World } from '../../world'
import type { Customer } from './records'
import { customersOf } from './sample'

interface Reminder {
  /** Time when it is due. */
  time: number
  customer_id: number
  /** Account that created it. */
  by: number
  words: string
  /** Page to open; the customer's by default. */
  page?: string
  /** No longer needed, because the visit took place or the task was deleted. */
  isOver?: () => boolean
  isTold?: true
}

const remindersOf = part((): Reminder[] => [])

export const remindLater = (world: World, reminder: Reminder) => void remindersOf(world).push(reminder)

/** Reminders go to the customer's current owner, unless the assistant created them. */
const reminded = ({ sub_account_id, assistant_sub_account_id }: Customer, by: number) =>
  by === assistant_sub_account_id ? by : sub_account_id

export function tell(world: World, { customer_id, by, words, page }: Reminder) {
  const customer = customersOf(world).find(({ id }) => id === customer_id)
  if (customer) notify(world, reminded(customer, by), words, page ?? customerPage(customer))
}

/** Sends reminders that are due by `until`. */
export function remind(world: World, until = world.now()) {
  for (const reminder of remindersOf(world).filter(({ time, isTold }) => !isTold && time <= until)) {
    reminder.isTold = true
    if (!reminder.isOver?.()) tell(world, reminder)
  }
}

/** Time of a customer's last reminder; 0 for none. */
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
