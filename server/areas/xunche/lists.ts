import { fail, ok, paged, type Area } from '../../calls'
import type { World } from '../../world'
import { brandIndex } from '../car/brands'
import { carFilter } from '../car/filter'
import { isInTrade } from '../guarantee/orders'
import { pageWithOwners, storeContact, type OwnerIds } from '../shop/owners'
import { quotesOn, wantedCarStatus } from '../xuncheOffer/quotes'
import { sourcesFor } from './matches'
import { endOf, openWantedCars, wantedCarsOf, wantedCarWith, type WantedCar } from './wantedCars'

const terms = { 一天: 24, 三天: 72, 七天: 168, 十五天: 360, 三十天: 720 }

/** A request with its status and the number of quotes. */
export function wantedCarRow(world: World, wantedCar: WantedCar) {
  const quotes = quotesOn(world, wantedCar)
  const { isDealt: _, cancelled: __, ...known } = wantedCar
  return {
    ...known,
    status: wantedCarStatus(world, wantedCar),
    expire_time: endOf(wantedCar),
    total_offer: quotes.reduce((sum, { num }) => sum + num, 0),
    total_offer_people_num: quotes.length,
  }
}

/** Contacts: the employee, and the boss of the store. */
export function contactsOf(world: World, { shop_id, sub_account_id }: OwnerIds) {
  const store = world.store(shop_id)
  const person = world.account(sub_account_id)
  return {
    shop: { id: shop_id, name: store?.name, ...(store && storeContact(world, store)) },
    subAccount: person ? { id: person.id, name: person.name, phone: person.phone } : null,
  }
}

export const calls: Area = (app, world) => {
  app.get('xunche', ({ query }) => {
    const isWantedHere = carFilter(query)
    const [area, person, shop] = ['big_area_id', 'accountID', 'shopID'].map((key) => query.text(key))
    const found = openWantedCars(world).filter(
      (wantedCar) =>
        isWantedHere(wantedCar) &&
        (!area || area === '0' || wantedCar.big_area_id === area) &&
        (!person || `${wantedCar.sub_account_id}` === person) &&
        (!shop || `${wantedCar.shop_id}` === shop),
    )
    return pageWithOwners(world, found, query, (wantedCar) => wantedCarRow(world, wantedCar))
  })

  app.get('xunche/me', ({ account, query }) => {
    const found = wantedCarsOf(world)
      .filter(
        (wantedCar) =>
          wantedCar.shop_id === account.shop_id && wantedCarStatus(world, wantedCar) === query.text('status'),
      )
      .sort((a, b) => b.releasetime - a.releasetime)
    const { data, total } = paged(found, query)
    const counted = (wantedCar: WantedCar) => ({ match_count: sourcesFor(world, wantedCar).length })
    return ok({ data: data.map((wantedCar) => ({ ...wantedCarRow(world, wantedCar), ...counted(wantedCar) })), total })
  })

  app.get('xunche/detail', ({ query }) => {
    const wantedCar = wantedCarWith(world, query.number('id'))
    if (!wantedCar) return fail('该寻车信息不存在')
    const offerList = quotesOn(world, wantedCar).map((quote) => ({
      ...quote,
      // A quote in a running trade counts as accepted.
      status: isInTrade(world, quote.id) ? 1 : quote.status,
      ...contactsOf(world, quote),
      shop_name: world.store(quote.shop_id)?.name,
      discount: quote.offer_price - wantedCar.price,
    }))
    return ok({
      ...wantedCarRow(world, wantedCar),
      fullname: wantedCar.carxing.fullname,
      logo_image: wantedCar.pinpai.logo_image,
      guige: '中规',
      subAccount: contactsOf(world, wantedCar).subAccount,
      offerList,
    })
  })

  app.get('xunche/termOfValidity', () =>
    ok(Object.entries(terms).map(([name, hours]) => ({ name, value: `${hours}` }))),
  )
  app.get('xunche/getBrand', () => ok(brandIndex(openWantedCars(world).map(({ pinpai_id }) => pinpai_id))))
}
