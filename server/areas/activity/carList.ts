import { ok, paged, type Area } from '../../calls'
import { modelRow } from '../car/catalogue'
import { isSoldNew, models } from '../car/models'
import { lowestOffer, sourcesOnSale } from '../resource/sources'

/** Models for an activity, with the lowest offers on the market. */
export const calls: Area = (app, world) => {
  app.get('activity/carList', ({ query }) => {
    const found = models.filter((model) => model.chexi_id === query.number('chexi_id') && isSoldNew(model))
    const rows = found.map((model) => {
      const offers = sourcesOnSale(world).filter(({ carxing_id }) => carxing_id === model.id)
      return { ...modelRow(model), resource_count: offers.length, lowResource: lowestOffer(world, model.id) }
    })
    return ok(paged(rows, query))
  })
}
