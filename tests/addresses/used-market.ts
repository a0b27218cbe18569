import { FIRST_PRIVATE_CAR } from '../../server/areas/ershouche'
import { usedCarsOnSale } from '../../server/areas/usedcar/cars'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => {
  const id = usedCarsOnSale(world)[1]?.id
  return {
    '/pages/usedcar/usedcarDetail/usedcarDetail': { id, distance: 1234 },
    '/pages/client/usedCarDetail/usedCarDetail': { id: FIRST_PRIVATE_CAR },
    '/pages/usedcar/bookSuccessfully/bookSuccessfully': { id, distance: 1234 },
  }
}
