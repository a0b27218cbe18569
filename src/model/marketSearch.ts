import { isRecord } from '@/utils/record'
import { blankPost } from './post'
import { listFrom, rowsLike } from './rows'
import { sourceOf } from './source'
import { usedCarOf } from './usedCar'
import { wantedCarOf } from './wantedCar'

export const foundInMarket = (sent: unknown) => {
  const given = isRecord(sent) ? sent : {}
  const records = (name: string) => listFrom(given[name]).filter(isRecord)
  return {
    xunche: records('xunche').map(wantedCarOf),
    resource: records('resource').map(sourceOf),
    usedCarResource: records('usedCarResource').map(usedCarOf),
    business: rowsLike(blankPost, given.business),
  }
}

export type MarketFind = ReturnType<typeof foundInMarket>
