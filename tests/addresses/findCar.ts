import { findCarsOf } from '../../server/areas/xunche/findCars'
import type { Addresses } from '../helpers/addresses'
import { phoneOf } from '../../server/people'

export const addresses: Addresses = (world) => {
  const { shop_id } = world.known(phoneOf.boss)
  const own = findCarsOf(world).find((wish) => wish.shop_id === shop_id)
  const other = findCarsOf(world).find((wish) => wish.shop_id !== shop_id)
  return {
    '/pages/client/search/xunche/xunche': { keyword: '行川' },
    '/pages/client/xuncheDetail/xuncheDetail': { id: other?.id },
    '/pages/client/baojia/baojia': { id: other?.id },
    '/pages/client/myXuncheDetail/myXuncheDetail': { id: own?.id },
  }
}
