import { part } from './part'
import type { StoredFile } from './records'
import type { World } from './world'

/** In bytes. Beyond it the oldest go: whoever is in the same network can send, and all of it lies in memory. */
const ROOM = 300e6

const keptOf = part((): { name: string; size: number }[] => [])

/** Keeps what somebody has sent, and says where it lies. */
export function keep(world: World, name: string, file: StoredFile): string {
  const kept = keptOf(world)
  world.uploads.set(name, file)
  kept.push({ name, size: file.content.length })
  while (kept.reduce((sum, { size }) => sum + size, 0) > ROOM) world.uploads.delete(kept.shift()?.name ?? '')
  return `/uploads/${name}`
}
