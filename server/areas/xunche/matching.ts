import { ok, paged, type Area } from '../../calls'
import { sourcesFor } from './matches'
import { wantedCarWith } from './wantedCars'

export const calls: Area = (app, world) => {
  app.get('xunche/matchResourceList', ({ query }) => {
    const wantedCar = wantedCarWith(world, query.number('xunche_id'))
    const { data, total } = paged(wantedCar ? sourcesFor(world, wantedCar) : [], query)
    const rows = data.map((source) => ({
      id: source.id,
      fullname: source.carxing.fullname,
      purchase_price: source.purchase_price,
      carxing_price: source.carxing_price,
      discount: source.discount,
      color: source.color_name,
      neishi_color: source.interior_color_name,
      resourceLocation: source.resourceLocation,
      salesLocation: source.salesLocation,
      shop_name: world.store(source.shop_id)?.name,
      releasetime: source.releasetime,
    }))
    return ok({ data: rows, total })
  })
}
