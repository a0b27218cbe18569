import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = () => ({
  '/pages/management/clue/clue': { isFollow: 0 },
  '/pages/management/clueBatch/clueBatch': { type: 'clue' },
})
