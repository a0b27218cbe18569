import { recommendedOf } from '../../server/areas/car/recommended'
import type { Addresses } from '../helpers/addresses'
import { phoneOf } from '../../server/people'

export const addresses: Addresses = (world) => {
  const { shop_id } = world.requireAccount(phoneOf.boss)
  return {
    '/pages/marketing/modelsRecommendForm/modelsRecommendForm': {
      type: 'edit',
      id: recommendedOf(world).find((car) => car.shop_id === shop_id)?.id,
    },
  }
}
