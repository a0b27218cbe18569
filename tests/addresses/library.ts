import { videosOf } from '../../server/areas/materialLibrary'
import { counted, postersOf } from '../../server/areas/shop/posters'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => {
  const [poster] = postersOf(world)
  return {
    '/pages/management/posterDetail/posterDetail': { item: poster && counted(world, poster), sort: 1 },
    '/pages/usedcar/videoDetail/videoDetail': { videoID: videosOf(world)[0]?.id },
  }
}
