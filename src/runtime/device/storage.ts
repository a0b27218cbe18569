/**
 * Synchronous key-value storage. A missing key reads as the empty text. When another user signs in, or the same one for
 * another store, all values are deleted except for the keys listed in `store/previousUser`.
 */
const prefix = 'app:'

/** Values that didn't fit into the phone's storage. They are lost when the app closes. */
const unsaved = new Map<string, string>()

function read(key: string): unknown {
  const stored = unsaved.get(prefix + key) ?? localStorage.getItem(prefix + key)
  if (stored === null) return ''
  try {
    return JSON.parse(stored)
  } catch {
    return stored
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
  /** Returns false if the storage is full. The value is then kept until the app closes. */
  set(key: string, value: unknown): boolean {
    const text = JSON.stringify(value ?? null)
    try {
      localStorage.setItem(prefix + key, text)
      unsaved.delete(prefix + key)
      return true
    } catch {
      unsaved.set(prefix + key, text)
      return false
    }
  },
  /** Whether the value will survive a restart. */
  isSaved: (key: string) => !unsaved.has(prefix + key),
  remove(key: string) {
    unsaved.delete(prefix + key)
    localStorage.removeItem(prefix + key)
  },
  clear(except: string[] = []) {
    const stays = new Set(except.map((key) => prefix + key))
    for (const key of [...unsaved.keys(), ...Object.keys(localStorage)]) {
      if (!key.startsWith(prefix) || stays.has(key)) continue
      unsaved.delete(key)
      localStorage.removeItem(key)
    }
  },
  /** Runs when another tab of the same browser changes this key. */
  onForeignChange(key: string, run: () => void) {
    window.addEventListener('storage', (change) => change.key === prefix + key && run())
  },
}
