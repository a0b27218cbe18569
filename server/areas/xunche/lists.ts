import { ok, paged, refuse, type Area } from '../../calls'
import type { World } from '../../world'
import { brandIndex } from '../car/brands'
import { isWantedCar } from '../car/filter'
import { isInTrade } from '../guarantee/orders'
import { answersFor, signedPage, type Signed } from '../shop/signers'
import { findCarStatus, quotesOn } from '../xuncheOffer/quotes'
import { endOf, findCarsOf, findCarWith, wantedCars, type FindCar } from './findCars'
import { sourcesFor } from './matches'

const terms = { 一天: 24, 三天: 72, 七天: 168, 十五天: 360, 三十天: 720 }

/** A request with its status and the number of quotes. */
export function findCarRow(world: World, wish: FindCar) {
  const quotes = quotesOn(world, wish)
  const { isDealt: _, cancelled: __, ...known } = wish
  return {
    ...known,
    status: findCarStatus(world, wish),
    expire_time: endOf(wish),
    total_offer: quotes.reduce((sum, { num }) => sum + num, 0),
    total_offer_people_num: quotes.length,
  }
}

/** Contacts: the employee, and the boss of the store. */
export function contactsOf(world: World, { shop_id, sub_account_id }: Signed) {
  const store = world.store(shop_id)
  const person = world.account(sub_account_id)
  return {
    shop: { id: shop_id, name: store?.name, ...(store && answersFor(world, store)) },
    subAccount: person ? { id: person.id, name: person.name, phone: person.phone } : null,
  }
}

export const calls: Area = (app, world) => {
  app.get('xunche', ({ query }) => {
    const isWantedHere = isWantedCar(query)
    const [area, person, shop] = ['big_area_id', 'accountID', 'shopID'].map((key) => query.text(key))
    const found = wantedCars(world).filter(
      (wish) =>
        isWantedHere(wish) &&
        (!area || area === '0' || wish.big_area_id === area) &&
        (!person || `${wish.sub_account_id}` === person) &&
        (!shop || `${wish.shop_id}` === shop),
    )
    return signedPage(world, found, query, (wish) => findCarRow(world, wish))
  })

  app.get('xunche/me', ({ account, query }) => {
    const found = findCarsOf(world)
      .filter((wish) => wish.shop_id === account.shop_id && findCarStatus(world, wish) === query.text('status'))
      .sort((a, b) => b.releasetime - a.releasetime)
    const { data, total } = paged(found, query)
    const counted = (wish: FindCar) => ({ match_count: sourcesFor(world, wish).length })
    return ok({ data: data.map((wish) => ({ ...findCarRow(world, wish), ...counted(wish) })), total })
  })

  app.get('xunche/detail', ({ query }) => {
    const wish = findCarWith(world, query.number('id'))
    if (!wish) return refuse('该寻车信息不存在')
    const offerList = quotesOn(world, wish).map((quote) => ({
      ...quote,
      // A quote in a running trade counts as accepted.
      status: isInTrade(world, quote.id) ? 1 : quote.status,
      ...contactsOf(world, quote),
      shop_name: world.store(quote.shop_id)?.name,
      discount: quote.offer_price - wish.price,
    }))
    return ok({
      ...findCarRow(world, wish),
      fullname: wish.carxing.fullname,
      logo_image: wish.pinpai.logo_image,
      guige: '中规',
      subAccount: contactsOf(world, wish).subAccount,
      offerList,
    })
  })

  app.get('xunche/termOfValidity', () =>
    ok(Object.entries(terms).map(([name, hours]) => ({ name, value: `${hours}` }))),
  )
  app.get('xunche/getBrand', () => ok(brandIndex(wantedCars(world).map(({ pinpai_id }) => pinpai_id))))
}
