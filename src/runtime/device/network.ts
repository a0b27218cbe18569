import { onScopeDispose } from 'vue'
import { ability } from './shell'

export type NetworkType = 'none' | 'wifi' | 'ethernet' | '2g' | '3g' | '4g' | '5g' | 'unknown'

declare global {
  interface Navigator {
    readonly connection?: { readonly type?: string; readonly saveData?: boolean }
  }
}

const known: Record<string, NetworkType> = { wifi: 'wifi', ethernet: 'ethernet', cellular: '4g' }

export const networkType = ability('networkType', async (): Promise<NetworkType> => {
  if (!navigator.onLine) return 'none'
  return known[navigator.connection?.type ?? ''] ?? 'unknown'
})

export const savesData = () => navigator.connection?.saveData === true

export function onNetworkBack(run: () => void) {
  window.addEventListener('online', run)
  onScopeDispose(() => window.removeEventListener('online', run))
}
