import { ok, type Area } from '../../calls'
import { models } from '../car/models'
import { sourcesOf } from '../resource/sources'

/** The brands with the most cars on offer. */
export const calls: Area = (app, world) => {
  app.get('index/hotBrand', () => {
    const offers = (id: number) => sourcesOf(world).filter(({ pinpai_id }) => pinpai_id === id).length
    const brands = [...new Set(models.map(({ brand }) => brand))].sort((a, b) => offers(b.id) - offers(a.id))
    return ok(brands.slice(0, 10).map((brand) => ({ id: brand.id, brand })))
  })
}
