import { usePage, type Page } from './page'
import type { Entry } from './stack'

/**
 * Keeps the open pages and their typed input across a reload: a phone may unload the app while its camera or another
 * app is open. The data ends with the browser tab, and is only restored for the same user.
 */
const STACK = 'pages'
const FORM = 'kept:'

let ownerOf = () => ''
/** Sets how to find the current user: pages and input are only restored for the same one. */
export const setOwner = (owner: typeof ownerOf) => void (ownerOf = owner)

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

function read(key: string): unknown {
  try {
    return JSON.parse(sessionStorage.getItem(key) ?? 'null')
  } catch {
    return null
  }
}

function write(key: string, value: unknown) {
  try {
    sessionStorage.setItem(key, JSON.stringify(value))
  } catch {
    // The storage is full: continue without saving.
  }
}

export const storeStack = (pages: readonly Entry[]) => write(STACK, { owner: ownerOf(), pages })

const isEntry = (value: unknown): value is Entry =>
  isRecord(value) && typeof value.id === 'number' && typeof value.route === 'string' && typeof value.query === 'string'

/** Returns the pages that were open before a reload, if they belong to the same user. */
export function storedStack(isKnown: (route: string) => boolean): Entry[] {
  const stored = read(STACK)
  const pages = isRecord(stored) && stored.owner === ownerOf() && Array.isArray(stored.pages) ? stored.pages : []
  if (pages.length > 0 && pages.every((entry) => isEntry(entry) && isKnown(entry.route))) return pages
  forget(FORM)
  return []
}

function forget(start: string) {
  for (const key of Object.keys(sessionStorage)) if (key.startsWith(start)) sessionStorage.removeItem(key)
}

export const clearForms = (page: number) => forget(`${FORM}${page}:`)

const kindOf = (value: unknown) => (Array.isArray(value) ? 'list' : isRecord(value) ? 'record' : typeof value)
const isPlain = (value: unknown) => ['string', 'number', 'boolean'].includes(typeof value)

/**
 * Fills a form with stored values. Skips those whose type no longer fits: an older version of the app may have stored
 * them.
 */
export function refill(form: object, stored: unknown) {
  if (!isRecord(stored)) return
  const fields: Record<string, unknown> = Object.fromEntries(Object.entries(form))
  for (const [name, value] of Object.entries(stored)) {
    const now = fields[name]
    if (isRecord(now) && isRecord(value)) refill(now, value)
    else if (now === undefined || now === null || kindOf(now) === kindOf(value) || (isPlain(now) && isPlain(value)))
      Object.assign(form, { [name]: value })
  }
}

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)
const copyOf = (form: object): Record<string, unknown> => JSON.parse(JSON.stringify(form))

/** Values that the user has changed in a form, and the values before. */
export interface Typed {
  typed: Record<string, unknown>
  known: Record<string, unknown>
}
const isTyped = (left: unknown): left is Typed => isRecord(left) && isRecord(left.typed) && isRecord(left.known)

/**
 * Tracks which fields of a form the user has changed. Only these are restored, so that old values from the server are
 * never written back. `stored` is the last result of `changes`.
 */
export function trackForm(form: object, stored: unknown) {
  let known = copyOf(form)
  const isRestored = isTyped(stored)
  if (isRestored) {
    known = { ...known, ...stored.known }
    refill(form, stored.typed)
  }
  const isTouched = ([field, value]: [string, unknown]) => !isSame(value, known[field])

  return {
    isRestored,
    /** Fills the fields with those of the record. Fields that the user has changed keep their value. */
    fill(record: object) {
      const own = Object.entries(record).filter(([field]) => field in form)
      const touched = new Map(Object.entries(form).filter(isTouched))
      Object.assign(form, Object.fromEntries(own.filter(([field]) => !touched.has(field))))
      known = { ...known, ...copyOf(Object.fromEntries(own)) }
    },
    changes(): Typed | null {
      const typed = Object.entries(form).filter(isTouched)
      if (typed.length === 0) return null
      return {
        typed: Object.fromEntries(typed),
        known: Object.fromEntries(typed.map(([field]) => [field, known[field] ?? null])),
      }
    },
  }
}

/** Runs `save` whenever the phone may unload the app without notice. Returns a function that ends this. */
export function beforeUnload(save: () => void) {
  document.addEventListener('visibilitychange', save)
  window.addEventListener('pagehide', save)
  return () => {
    document.removeEventListener('visibilitychange', save)
    window.removeEventListener('pagehide', save)
  }
}

/**
 * Stores the result of `state` whenever the phone may unload the app. It is kept until the page closes or `end` is
 * called.
 */
export function persistState(page: Page, name: string, state: () => unknown) {
  const key = `${FORM}${page.id}:${name}`
  const stored = read(key)
  const stop = beforeUnload(() => write(key, state()))
  function end() {
    stop()
    sessionStorage.removeItem(key)
  }
  page.onUnload(end)
  return { stored, end }
}

/** Restores a form after a reload. `fill` fills in the record to edit. */
export function useRestoredForm(name: string, form: object) {
  const page = usePage()
  page.hasForm = true
  const { stored, end } = persistState(page, name, () => (page.hasForm ? tracked.changes() : null))
  const tracked = trackForm(form, stored)
  return { ...tracked, end }
}

/**
 * Restores a page's state after a reload. Never use it for passwords.
 *
 * @example
 * const form = useRestored('form', reactive({ … }))
 */
export function useRestored<State extends object>(name: string, state: State): State {
  useRestoredForm(name, state)
  return state
}
