import { recommendedOf } from '../../server/areas/car/recommended'
import { phoneOf } from '../../server/people'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => {
  const { shop_id } = world.requireAccount(phoneOf.boss)
  return {
    '/pages/marketing/modelsRecommendForm/modelsRecommendForm': {
      type: 'edit',
      id: recommendedOf(world).find((car) => car.shop_id === shop_id)?.id,
    },
  }
}
