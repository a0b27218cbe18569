import { fail, ok, type Area } from '../../calls'
import { notify, ownerOf } from '../../notify'
import { HOUR, nth } from '../../sample'
import { defineState } from '../../state'
import type { World } from '../../world'
import { dealers, type OwnerIds } from '../shop/owners'
import { registerTransferable } from '../subAccount/transfers'
import { addBadge } from '../workbench/menu'
import { usedCarAt, usedCarsOf } from './cars'

/** A dealer's appointment to see another store's car. `OwnerIds` is the visitor. */
export interface Booking extends OwnerIds {
  id: number
  resource_id: number
  /** 1 to be called, 2 expected, 3 done, 4 lapsed. */
  status: 1 | 2 | 3 | 4
  create_time: number
  /** The employee in charge in the store that offers the car; 0 if there is none. */
  owner_id: number
}

/** Newest first. */
export const bookingsOf = defineState((world): Booking[] => {
  const guests = dealers(world)
  const now = world.now()
  return usedCarsOf(world)
    .slice(0, 96)
    .flatMap((car, index) => {
      const guest = nth(guests, index * 3 + 1)
      if (guest.shop_id === car.shop_id) return []
      return {
        id: 6000 - index,
        resource_id: car.id,
        status: nth([1, 1, 2, 3, 3, 4] as const, index),
        create_time: now - index * 7 * HOUR - 1260,
        owner_id: car.sub_account_id,
        ...guest,
      }
    })
})

/** Cancels a booking and notifies the visitor. */
export function cancelBooking(world: World, booking: Booking, message: string) {
  booking.status = 4
  notify(world, booking, message, `/pages/usedcar/usedcarDetail/usedcarDetail?id=${booking.resource_id}`)
}

export const calls: Area = (app, world) => {
  registerTransferable(world, { rows: () => bookingsOf(world), owner: 'sub_account_id' })

  app.post('usedcar/shopMakeAppointment', ({ account, body }) => {
    const car = usedCarAt(world, body.number('resourceID'))
    if (car?.status !== 1) return fail('车源已下架')
    if (car.shop_id === account.shop_id) return fail('不能预约自己门店的车源')
    const bookings = bookingsOf(world)
    const isOpen = bookings.some(
      ({ resource_id, sub_account_id, status }) =>
        resource_id === car.id && sub_account_id === account.id && status < 3,
    )
    if (isOpen) return fail('您已预约过该车源，请等待车商联系')
    bookings.unshift({
      id: world.newId(),
      resource_id: car.id,
      status: 1,
      create_time: world.now(),
      owner_id: car.sub_account_id,
      shop_id: account.shop_id,
      sub_account_id: account.id,
    })
    notify(world, car, `${account.name}预约看车：${car.carxing.fullname}`, '/pages/mine/bookLookcar/bookLookcar')
    addBadge(world, ownerOf(world, car), 'lookAtCar')
    return ok(null, '预约成功')
  })
}
