import { bargainsOf, campaignsOf, entriesOf } from '../../server/areas/platformActivity/sample'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => {
  const running = campaignsOf(world)[1]
  const entry = entriesOf(world).find(({ activity_id }) => activity_id === running?.id)
  const ready = bargainsOf(world).find(({ helpers, assist_num, isWrittenOff }) => {
    return helpers.length >= assist_num && !isWrittenOff
  })
  return {
    '/pages/usedcar/platformActivitySignup/platformActivitySignup': {
      id: entry?.id,
      activity_id: running?.id,
      share_poster_image: running?.share_poster_image,
    },
    '/pages/usedcar/platformActivityDetail/platformActivityDetail': { id: ready?.id },
  }
}
