import { releases } from '../../server/areas/appFunction'
import { NEWEST_QUOTE } from '../../server/areas/calc_offer'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => ({
  '/pages/usedcar/appIntroduceDetail/appIntroduceDetail': { item: releases(world.now())[0] },
  '/pages/usedcar/quotationRecordDetail/quotationRecordDetail': { type: 1, id: NEWEST_QUOTE },
})
