import { fail, ok, paged, type Area } from '../../calls'
import type { Account } from '../../records'
import type { World } from '../../world'
import { storeContact } from '../shop/owners'
import { departmentOf } from '../subAccount/departments'
import { registerTransferable } from '../subAccount/transfers'
import { bookingsOf, cancelBooking, type Booking } from './bookings'
import { usedCarAt } from './cars'

const STATES = [1, 2, 3, 4] as const

/** A booking as shown to the store that offers the car. */
function appointment(world: World, booking: Booking) {
  const car = usedCarAt(world, booking.resource_id)
  const guest = world.account(booking.sub_account_id)
  const store = world.store(booking.shop_id)
  const owner = world.account(booking.owner_id)
  return {
    id: booking.id,
    status: booking.status,
    create_time: booking.create_time,
    resource_id: booking.resource_id,
    resource: car && { status: car.status, cover_image: car.cover_image, unique_id: car.unique_id },
    carxing: car && { fullname: car.carxing.fullname },
    appointmentSubAccount: guest ? { name: guest.name, phone: guest.phone } : null,
    appointmentShop: store && storeContact(world, store),
    subAccount: owner
      ? {
          id: owner.id,
          name: owner.name,
          department_id: owner.department_id,
          relation: [{ department: departmentOf(world, owner) }],
        }
      : null,
  }
}

/** The viewings of a store's own cars. */
export const calls: Area = (app, world) => {
  registerTransferable(world, {
    type: 'shop_used_car_resource_order',
    rows: () => bookingsOf(world),
    owner: 'owner_id',
    storeOf: ({ resource_id }) => usedCarAt(world, resource_id)?.shop_id,
    describe: ({ resource_id }) => [
      `看车预约「${usedCarAt(world, resource_id)?.carxing.fullname}」`,
      '/pages/mine/bookLookcar/bookLookcar',
    ],
  })

  const isOwn =
    ({ shop_id }: Account) =>
    ({ resource_id }: Booking) =>
      usedCarAt(world, resource_id)?.shop_id === shop_id

  app.get('usedcar/shopAppointmentList', ({ account, query }) => {
    const status = query.number('status')
    const [from = 0, to = Infinity] = query.text('createTime').split(',').filter(Boolean).map(Number)
    const keyword = query.text('keyword').trim()
    const wanted = bookingsOf(world).filter(
      (booking) =>
        isOwn(account)(booking) &&
        (!status || booking.status === status) &&
        booking.create_time >= from &&
        booking.create_time <= to &&
        usedCarAt(world, booking.resource_id)?.carxing.fullname.includes(keyword),
    )
    const { data, total } = paged(wanted, query)
    return ok({ data: data.map((booking) => appointment(world, booking)), total })
  })

  app.put('usedcar/editShopAppointmentStatus', ({ account, body }) => {
    const booking = bookingsOf(world).find(({ id }) => id === body.number('appointmentID'))
    if (!booking || !isOwn(account)(booking)) return fail('预约不存在')
    const status = STATES.find((state) => state === body.number('status'))
    if (!status) return fail('请选择状态')
    const car = usedCarAt(world, booking.resource_id)
    if (car?.status !== 1) return fail('车源已下架')
    if (status === 4 && booking.status < 3) cancelBooking(world, booking, `您预约的看车已失效：${car.carxing.fullname}`)
    else booking.status = status
    return ok(null, '修改成功')
  })
}
