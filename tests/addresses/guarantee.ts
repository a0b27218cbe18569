import { ordersOf } from '../../server/areas/guarantee/orders'
import { sourcesOnSale } from '../../server/areas/resource/sources'
import { acceptsQuotes, wantedCarsOf } from '../../server/areas/xunche/wantedCars'
import { quotesOn } from '../../server/areas/xuncheOffer/quotes'
import { phoneOf } from '../../server/people'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => {
  const { shop_id } = world.requireAccount(phoneOf.boss)
  const source = sourcesOnSale(world).find((one) => one.shop_id !== shop_id)
  const quoted = wantedCarsOf(world).find(
    (wantedCar) =>
      wantedCar.shop_id === shop_id && acceptsQuotes(world, wantedCar) && quotesOn(world, wantedCar).length > 0,
  )
  return {
    '/pages/client/buyDanbaobusiness/buyDanbaobusiness': { resource_id: source?.id },
    '/pages/client/buyDanbaobusinessFromXunche/buyDanbaobusinessFromXunche': { id: quoted?.id, index: 0 },
    '/pages/client/buyDanbaobusinessDetail/buyDanbaobusinessDetail': {
      orderID: ordersOf(world).find(({ buyer_shop_id }) => buyer_shop_id === shop_id)?.id,
    },
    '/pages/client/sellDanbaobusiness/sellDanbaobusiness': {
      orderID: ordersOf(world).find(({ seller_shop_id }) => seller_shop_id === shop_id)?.id,
    },
  }
}
