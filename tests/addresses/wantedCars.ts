import { wantedCarsOf } from '../../server/areas/xunche/wantedCars'
import { phoneOf } from '../../server/people'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => {
  const { shop_id } = world.requireAccount(phoneOf.boss)
  const own = wantedCarsOf(world).find((wantedCar) => wantedCar.shop_id === shop_id)
  const other = wantedCarsOf(world).find((wantedCar) => wantedCar.shop_id !== shop_id)
  return {
    '/pages/client/search/xunche/xunche': { keyword: '行川' },
    '/pages/client/xuncheDetail/xuncheDetail': { id: other?.id },
    '/pages/client/baojia/baojia': { id: other?.id },
    '/pages/client/myXuncheDetail/myXuncheDetail': { id: own?.id },
  }
}
