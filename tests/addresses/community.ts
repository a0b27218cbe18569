import { articlesOf } from '../../server/areas/carSchool/articles'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => ({
  '/pages/client/schoolDetail/schoolDetail': { id: articlesOf(world)[0]?.id },
})
