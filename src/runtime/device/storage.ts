/** Synchronous key-value storage. A missing key reads as the empty text. */
const prefix = 'app:'

function read(key: string): unknown {
  const kept = localStorage.getItem(prefix + key)
  if (kept === null) return ''
  try {
    return JSON.parse(kept)
  } catch {
    return kept
  }
}

export const storage = {
  get: read,
  text(key: string): string {
    const value = read(key)
    return typeof value === 'string' ? value : typeof value === 'number' ? String(value) : ''
  },
  list(key: string): unknown[] {
    const value = read(key)
    return Array.isArray(value) ? value : []
  },
  /** False when the phone has no room left; nothing is lost that was there before. */
  set(key: string, value: unknown): boolean {
    try {
      localStorage.setItem(prefix + key, JSON.stringify(value ?? null))
      return true
    } catch {
      return false
    }
  },
  remove: (key: string) => localStorage.removeItem(prefix + key),
  clear(except: string[] = []) {
    const stays = new Set(except.map((key) => prefix + key))
    for (const key of Object.keys(localStorage)) {
      if (key.startsWith(prefix) && !stays.has(key)) localStorage.removeItem(key)
    }
  },
  /** Hears when another tab of the same browser changes this key. */
  onForeignChange(key: string, run: () => void) {
    window.addEventListener('storage', (change) => change.key === prefix + key && run())
  },
}
