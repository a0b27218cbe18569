import { ok, type Area } from '../calls'
import { brands, brandsNamed } from '../sample/brands'
import { models } from '../sample/models'

/** The car catalogue: brands under their initial letter. */
export const catalogue: Area = (app) => {
  app.get('/apishop/car/pinpaiList', () => ok(brands))
  app.get('/apishop/xunche/getBrand', () => ok(brandsNamed('澄途', '北岭', '禾越', '朗汀', '青砚')))
  app.get('/apishop/resource/getBrandList', () => ok(brandsNamed(...models.map(({ brand }) => brand.name))))
  app.get('/apishop/usedcar/getBrandList', () => ok(brandsNamed('澄途', '海砚', '朗汀', '明溪', '南屿', '舟辰')))
}
