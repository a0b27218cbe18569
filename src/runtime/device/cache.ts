import { forgetFile, keepFile } from './local-files'
import { ability } from './shell'

/** In a browser the cache is what the app has downloaded, by its path, with its size. */
const downloads = new Map<string, number>()

export function keepDownload(content: Blob, name?: string): string {
  const path = keepFile(content, name)
  downloads.set(path, content.size)
  return path
}

export const cache = {
  /** In bytes. */
  size: ability('cacheSize', async (): Promise<number> => [...downloads.values()].reduce((sum, size) => sum + size, 0)),
  /** What the phone can't remove just now stays. */
  clear: ability('clearCache', async (): Promise<void> => {
    for (const path of downloads.keys()) forgetFile(path)
    downloads.clear()
  }),
}
