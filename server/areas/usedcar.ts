import { ok, type Area } from '../calls'
import { brandsNamed } from './car/brands'

export const calls: Area = (app) => {
  app.get('usedcar/getBrandList', () => ok(brandsNamed('澄途', '海砚', '朗汀', '明溪', '南屿', '舟辰')))
}
