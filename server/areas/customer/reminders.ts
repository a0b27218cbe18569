import type { Area } from '../../calls'
import { notify } from '../../notify'
import { customerPage } from '../../pages'
import { defineState } from '../../state'
import type { World } from '../../world'
import type { Customer } from './records'
import { customersOf } from './sample'

interface Reminder {
  /** Time when it is due. */
  time: number
  customer_id: number
  /** Account that created it. */
  by: number
  message: string
  /** Page to open; the customer's by default. */
  page?: string
  /** No longer needed, because the visit took place or the task was deleted. */
  isOver?: () => boolean
  isSent?: true
}

const remindersOf = defineState((): Reminder[] => [])

export const addReminder = (world: World, reminder: Reminder) => void remindersOf(world).push(reminder)

/** Reminders go to the customer's current owner, unless the assistant created them. */
const receiverOf = ({ sub_account_id, assistant_sub_account_id }: Customer, by: number) =>
  by === assistant_sub_account_id ? by : sub_account_id

export function sendReminder(world: World, { customer_id, by, message, page }: Reminder) {
  const customer = customersOf(world).find(({ id }) => id === customer_id)
  if (customer) notify(world, receiverOf(customer, by), message, page ?? customerPage(customer))
}

/** Sends reminders that are due by `until`. */
export function sendDueReminders(world: World, until = world.now()) {
  for (const reminder of remindersOf(world).filter(({ time, isSent }) => !isSent && time <= until)) {
    reminder.isSent = true
    if (!reminder.isOver?.()) sendReminder(world, reminder)
  }
}

/** Time of a customer's last reminder; 0 for none. */
export const lastReminder = (world: World, { id }: Customer) =>
  Math.max(
    0,
    ...remindersOf(world).flatMap(({ customer_id, time, isOver }) => (customer_id === id && !isOver?.() ? time : [])),
  )

export const calls: Area = (_app, world) => {
  world.everyMinute.push(() => sendDueReminders(world))

  world.simulatedEvents.push({
    name: 'remind',
    label: '到店预约和跟进任务的提醒时间到了',
    fields: [],
    run: () => sendDueReminders(world, Infinity),
  })
}
