import { createLocalPath, revokeLocalPath } from './local-files'
import { ability } from './shell'

/** Sizes of the downloaded files by path. In a browser, these are the cache. */
const downloads = new Map<string, number>()

export function keepDownload(content: Blob, name?: string): string {
  const path = createLocalPath(content, name)
  downloads.set(path, content.size)
  return path
}

export const cache = {
  /** In bytes. */
  size: ability('cacheSize', async (): Promise<number> => [...downloads.values()].reduce((sum, size) => sum + size, 0)),
  /** Files that the phone can't remove at the moment stay. */
  clear: ability('clearCache', async (): Promise<void> => {
    for (const path of downloads.keys()) revokeLocalPath(path)
    downloads.clear()
  }),
}
