import { fail, ok, type Area } from '../../calls'
import type { Account } from '../../records'
import { HOUR } from '../../sample'
import { defineState } from '../../state'
import { clockAt } from '../../times'
import type { World } from '../../world'
import { anybody, changeHandler } from './changes'
import { updateCustomer, type Customer } from './records'
import { addReminder, sendReminder } from './reminders'
import { customersOf } from './sample'

/** A customer's visit to the store, announced or made. */
interface Arrival {
  id: number
  customer_id: number
  create_time: number
  arrival_time: number
  remind_time: number
  remark: string
  is_arrival: -1 | 0 | 1
  /** Time of the actual visit, and the owner at that time. */
  came?: { time: number; by: number }
}

/** Sample: the newest lead with an owner is about to arrive. */
export const arrivalsOf = defineState((world: World): Arrival[] => {
  const now = world.now()
  const leads = customersOf(world).filter(({ is_temporary, sub_account_id }) => is_temporary && sub_account_id)
  return leads.slice(0, 1).map(({ id }) => ({
    id: 1,
    customer_id: id,
    create_time: now - 20 * HOUR,
    arrival_time: now + HOUR,
    remind_time: now,
    remark: '带家人一起看车，准备好试驾车',
    is_arrival: 0,
  }))
})

/**
 * Announces a customer's visit. The owner is notified at once, in case the customer comes early, and again at the time
 * of the reminder. The notice opens a page to confirm the visit.
 */
export function announceVisit(
  world: World,
  customer: Customer,
  { id: by }: Account,
  visit: Pick<Arrival, 'arrival_time' | 'remind_time' | 'remark'>,
): number {
  const [id, customer_id] = [world.newId(), customer.id]
  const arrival: Arrival = { id, customer_id, create_time: world.now(), ...visit, is_arrival: 0 }
  arrivalsOf(world).push(arrival)
  const message = `${customer.customer_name}预约${clockAt(visit.arrival_time).slice(5)}到店`
  const page = `/pages/mine/pushHandle/appointmentToStore?id=${id}`
  const reminder = { time: visit.remind_time, customer_id, by, message, page }
  sendReminder(world, { ...reminder, message: `${message}，到店后请在此确认` })
  if (reminder.time > world.now()) addReminder(world, { ...reminder, isOver: () => arrival.is_arrival !== 0 })
  updateCustomer(world, customer, '预约到店')
  return id
}

export const calls: Area = (app, world) => {
  app.post(
    'customer/addArrivalRemind',
    changeHandler(world, anybody, (customer, { account, body }) => {
      const [arrival_time, remind_time] = [body.number('arrivalTime'), body.number('remindTime')]
      if (remind_time > arrival_time) return fail('提醒时间不能晚于到店时间')
      const id = announceVisit(world, customer, account, { arrival_time, remind_time, remark: body.text('remark') })
      return ok({ id }, '保存成功')
    }),
  )
}
