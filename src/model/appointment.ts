import { recordLike } from './rows'
import type { Stage } from './stage'

/** A dealer's appointment to see a used car of this store. */
const blankShopAppointment = {
  id: 0,
  status: 1,
  /** Unix seconds. */
  create_time: 0,
  resource_id: 0,
  resource: { status: 0, cover_image: '', unique_id: '' },
  carxing: { fullname: '' },
  /** The visitor. Empty if a store booked without naming a person. */
  appointmentSubAccount: { name: '', phone: '' },
  appointmentShop: { op_name: '', op_phone: '' },
  /** The colleague in charge; id 0 if there is none. */
  subAccount: { id: 0, name: '', department_id: 0, relation: [{ department: { name: '' } }] },
}

export type ShopAppointment = typeof blankShopAppointment

export const shopAppointmentOf = (sent: unknown): ShopAppointment => recordLike(blankShopAppointment, sent)

export const appointmentStates: { value: number; name: string; stage: Stage }[] = [
  { value: 1, name: '待联系', stage: 'mine' },
  { value: 2, name: '待到店', stage: 'moving' },
  { value: 3, name: '已完成', stage: 'over' },
  { value: 4, name: '已失效', stage: 'over' },
]

export const appointmentState = (status: number) => appointmentStates.find(({ value }) => value === status)

export function visitorOf({ appointmentSubAccount: person, appointmentShop: store }: ShopAppointment) {
  return person.name ? person : { name: store.op_name, phone: store.op_phone }
}

/** "周以宁（销售部）" */
export function ownerText({ subAccount: { id, name, department_id, relation } }: ShopAppointment) {
  if (!id) return '无分配'
  const department = department_id ? relation[0]?.department.name : ''
  return department ? `${name}（${department}）` : name
}

/** First and last second of a day in China, whatever the phone's time zone. */
export const dayStart = (day: string) => Date.parse(`${day}T00:00:00+08:00`) / 1000
export const dayEnd = (day: string) => dayStart(day) + 86_399
