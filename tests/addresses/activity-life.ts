import { activitiesOf, statusOf } from '../../server/areas/activity/activities'
import { RUNNING } from '../../src/model/activity'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => {
  const id = activitiesOf(world).find((activity) => statusOf(world, activity) === RUNNING)?.id
  return {
    '/pages/marketing/storeActivityDetail/storeActivityDetail': { id },
    '/pages/marketing/storeActivityStat/storeActivityStat': { id },
  }
}
