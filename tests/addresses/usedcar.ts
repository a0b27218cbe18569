import { releases } from '../../server/areas/appFunction'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => ({
  '/pages/usedcar/appIntroduceDetail/appIntroduceDetail': { item: releases(world.now())[0] },
})
