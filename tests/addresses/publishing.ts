import { sourcesOf } from '../../server/areas/resource/sources'
import { phoneOf } from '../../server/people'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => {
  const [special, ...others] = sourcesOf(world)
  const own = others.find(({ shop_id }) => shop_id === world.requireAccount(phoneOf.boss).shop_id)
  const car = { carxingID: special?.carxing_id }
  return {
    '/pages/client/youshiDetail/youshiDetail': { id: special?.id },
    '/pages/client/parameterConfiguration/parameterConfiguration': car,
    '/pages/usedcar/noResourceDetail/noResourceDetail': {
      ...car,
      pinpaiID: special?.pinpai_id,
      carxiID: special?.chexi_id,
    },
    '/pages/marketing/issueCar/issueCar': { id: own?.id },
    '/pages/marketing/issueCarEdit/issueCarEdit': { id: own?.id },
  }
}
