import { people } from './people'
import { storePictures } from './store-pictures'
import { World } from './world'

export function createWorld({ now = Date.now }: { now?: () => number } = {}): World {
  const world = new World(now)
  people(world)
  storePictures(world)
  return world
}
