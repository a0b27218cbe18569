import { ok, type Area } from '../../calls'
import { brands } from './brands'

/** The car catalogue: brands under their initial letter. */
export const calls: Area = (app) => {
  app.get('car/pinpaiList', () => ok(brands))
}
