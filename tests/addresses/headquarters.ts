import { headOrdersOf } from '../../server/areas/receiveOrder/orders'
import { AWAITS_STORE } from '../../src/model/receiveOrder'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => ({
  '/pages/shop/collectSingleEdit/collectSingleEdit': {
    id: headOrdersOf(world).find(({ status }) => status === AWAITS_STORE)?.id,
  },
})
