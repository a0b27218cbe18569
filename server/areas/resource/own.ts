import { ok, paged, type Area } from '../../calls'
import type { World } from '../../world'
import { pageWithOwners } from '../shop/owners'
import { wantedCarRow } from '../xunche/lists'
import { wantedCarsFor } from '../xunche/matches'
import { quotesOn } from '../xuncheOffer/quotes'
import { sourceAt, terms } from './publishing'
import { sourcesOf, withColours, type CarSource } from './sources'

/** Number of requests for such a car, and of those that the store hasn't quoted on yet. */
function matchOf(world: World, source: CarSource) {
  const wantedCars = wantedCarsFor(world, source)
  const open = wantedCars.filter(
    (wantedCar) => !quotesOn(world, wantedCar).some(({ shop_id }) => shop_id === source.shop_id),
  )
  return { xunche: wantedCars.length, wait_offer: open.length }
}

/** A store's own offers, with matching requests. */
export const calls: Area = (app, world) => {
  app.get('resource/me', ({ account, query }) => {
    const [status, brand, series] = ['status', 'pinpai_id', 'chexi_id'].map((key) => query.number(key))
    const isChecked = world.store(account.shop_id)?.authentication_type === 3
    const own = sourcesOf(world).filter(
      (source) =>
        source.shop_id === account.shop_id &&
        source.status === status &&
        (!brand || source.pinpai_id === brand) &&
        (!series || source.chexi_id === series),
    )
    const { data, total } = paged(own, query)
    const rows = data.map((source) => ({
      ...source,
      ...withColours(source),
      area: { name: source.resourceLocation[0]?.province_name || source.resourceLocation[0]?.big_area_name || '全国' },
      big_area: source.salesLocation[0]?.big_area_name ?? '全国',
      insurance: terms.insurance[source.insurance],
      procedure_type: terms.procedure_type[source.procedure_type],
      canSync: isChecked && source.is_sync === 0 ? 1 : 0,
      match: matchOf(world, source),
    }))
    return ok({ data: rows, total })
  })

  app.get('resource/matchXuncheList', ({ query }) => {
    const source = sourceAt(world, query.number('shop_resource_id'))
    return pageWithOwners(world, source ? wantedCarsFor(world, source) : [], query, (wantedCar) =>
      wantedCarRow(world, wantedCar),
    )
  })
}
