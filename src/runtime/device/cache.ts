import { ability } from './shell'

export const cache = {
  size: ability('cacheSize', async (): Promise<number> => 0),
  clear: ability('clearCache', async (): Promise<void> => undefined),
}
