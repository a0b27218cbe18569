import { storage } from '@/runtime/device'

// Agreed names: use `storage` of `runtime/device`.

export const setCache = (key: string, value: unknown) =>
  void storage.set(key, typeof value === 'object' ? JSON.stringify(value) : value)

export function getCache(key: string): unknown {
  const kept = storage.get(key) || ''
  if (typeof kept !== 'string' || !kept) return kept
  try {
    return JSON.parse(kept)
  } catch {
    return kept
  }
}

export const removeCache = (key: string) => storage.remove(key)
export const clearAllCache = () => storage.clear()
