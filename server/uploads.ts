import type { StoredFile } from './records'
import { defineState } from './state'
import type { World } from './world'

/**
 * In bytes. Beyond it, the oldest files are deleted: anyone in the same network can upload, and all files are in
 * memory.
 */
const MAX_BYTES = 300e6

const keptOf = defineState((): { name: string; size: number }[] => [])

/** Stores an uploaded file and returns its path. */
export function storeFile(world: World, name: string, file: StoredFile): string {
  const kept = keptOf(world)
  world.uploads.set(name, file)
  kept.push({ name, size: file.content.length })
  while (kept.reduce((sum, { size }) => sum + size, 0) > MAX_BYTES) world.uploads.delete(kept.shift()?.name ?? '')
  return `/uploads/${name}`
}
