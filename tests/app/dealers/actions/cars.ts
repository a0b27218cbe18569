import { sourcesOf, sourcesOnSale } from '../../../../server/areas/resource/sources'
import { bookingsOf } from '../../../../server/areas/usedcar/bookings'
import { usedCarsOf, usedCarsOnSale } from '../../../../server/areas/usedcar/cars'
import type { Dealer } from '../dealer'
import { wait } from '../random'
import { retryUntilDone } from '../retry'
import { maybeDoubleTap, randomOf, type Action } from './action'

const ofOthers = <Car extends { shop_id: number }>(dealer: Dealer, cars: Car[]) =>
  randomOf(
    dealer,
    cars.filter(({ shop_id }) => shop_id !== dealer.account.shop_id),
  )
const KEEP = /^(收藏|已收藏)$/

const keep: Action = async (dealer) => {
  const source = ofOthers(dealer, sourcesOnSale(dealer.world))
  if (!source) return
  await dealer.go(`/pages/client/youshiDetail/youshiDetail?id=${source.id}`)
  await dealer.tap(KEEP, { ms: 9000 })
  await wait(3000)
}

/** Books a viewing right after adding the car to the favourites. */
const viewing: Action = async (dealer) => {
  const car = ofOthers(dealer, usedCarsOnSale(dealer.world))
  if (!car) return
  await dealer.go(`/pages/usedcar/usedcarDetail/usedcarDetail?id=${car.id}&distance=1200`)
  await dealer.tap(KEEP, { ms: 9000 })
  await wait(dealer.random() * 4000)
  const booked = () => bookingsOf(dealer.world).filter(({ resource_id }) => resource_id === car.id).length
  const before = booked()
  const check = await retryUntilDone(dealer, {
    name: `viewing of car ${car.id}`,
    success: /预约成功/,
    leadsTo: '/pages/usedcar/bookSuccessfully/bookSuccessfully',
    staysOnPage: true,
    count: () => booked() - before,
    press: () => dealer.tap('预约看车', { ms: 9000, ...maybeDoubleTap(dealer) }),
  })
  await check()
}

const offSale: Action = async (dealer) => {
  const off = () =>
    [...sourcesOf(dealer.world), ...usedCarsOf(dealer.world)].filter(
      ({ shop_id, status }) => shop_id === dealer.account.shop_id && status !== 1,
    ).length
  const before = off()
  const asks = dealer.random() < 0.5
  await dealer.go(asks ? '/pages/client/carZiyuan/carZiyuan' : '/pages/mine/myUsedcar/myUsedcar')
  const check = await retryUntilDone(dealer, {
    name: 'car taken off sale',
    staysOnPage: true,
    isAny: true,
    count: () => off() - before,
    press: async () => (await dealer.tap('下架', { ms: 9000 })) && (!asks || dealer.tap('确定')),
  })
  await check()
  await wait(2500)
}

export const cars = { keep, viewing, offSale }
