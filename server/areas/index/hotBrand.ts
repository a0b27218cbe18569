import { ok, type Area } from '../../calls'
import { brands } from '../car/brands'
import { countBy, sourcesOnSale } from '../resource/sources'

/** The brands with the most cars on offer. */
export const calls: Area = (app, world) => {
  app.get('index/hotBrand', () => {
    const offers = countBy(sourcesOnSale(world), 'pinpai_id')
    const hot = [...brands].sort((a, b) => (offers.get(b.id) ?? 0) - (offers.get(a.id) ?? 0))
    return ok(hot.slice(0, 10).map((brand) => ({ id: brand.id, brand })))
  })
}
