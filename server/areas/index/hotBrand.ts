import { ok, type Area } from '../../calls'
import { hotBrands, sourcesOnSale } from '../resource/sources'

export const calls: Area = (app, world) => {
  app.get('index/hotBrand', () => {
    const hot = hotBrands(sourcesOnSale(world))
    return ok(hot.slice(0, 10).map((brand) => ({ id: brand.id, brand })))
  })
}
