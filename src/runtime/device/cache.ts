import { forgetFile, keepFile } from './local-files'
import { ability } from './shell'

/** In a browser the cache is one folder with the files that the app has downloaded. */
const folder = 'downloads'
const downloads = new Map<string, number>()

export function keepDownload(content: Blob, name?: string): string {
  const path = keepFile(content, name)
  downloads.set(path, content.size)
  return path
}

function clearDownloads() {
  for (const path of downloads.keys()) forgetFile(path)
  downloads.clear()
}

export interface CacheEntry {
  name: string
  isFolder: boolean
}

export const cache = {
  /** In bytes. */
  size: ability('cacheSize', async (): Promise<number> => [...downloads.values()].reduce((sum, size) => sum + size, 0)),
  clear: ability('clearCache', async (): Promise<void> => clearDownloads()),
  list: ability('listCache', async (): Promise<CacheEntry[]> => [{ name: folder, isFolder: true }]),
  /** Removes one entry with all it holds. */
  remove: ability('removeFromCache', async (name: string): Promise<void> => {
    if (name === folder) clearDownloads()
  }),
}
