import { usePage, type Page } from './page'
import type { Entry } from './stack'

/**
 * Persistence: a phone may drop the app while its camera or another app is open, and load it anew afterwards. What is
 * kept here outlives that: the open pages, and what was typed on them. It ends with the tab, and with the person.
 */
const STACK = 'pages'
const FORM = 'kept:'

let ownerOf = () => ''
/** Nobody finds what somebody else has typed. */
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
    // A phone without room keeps nothing; the app goes on.
  }
}

export const keepStack = (pages: readonly Entry[]) => write(STACK, { owner: ownerOf(), pages })

const isEntry = (value: unknown): value is Entry =>
  isRecord(value) && typeof value.id === 'number' && typeof value.route === 'string' && typeof value.query === 'string'

/** The pages that were open before a reload, if they were this person's. */
export function keptStack(isKnown: (route: string) => boolean): Entry[] {
  const kept = read(STACK)
  const pages = isRecord(kept) && kept.owner === ownerOf() && Array.isArray(kept.pages) ? kept.pages : []
  if (pages.length > 0 && pages.every((entry) => isEntry(entry) && isKnown(entry.route))) return pages
  forget(FORM)
  return []
}

function forget(start: string) {
  for (const key of Object.keys(sessionStorage)) if (key.startsWith(start)) sessionStorage.removeItem(key)
}

/** For the page stack: this page has closed. */
export const forgetForms = (page: number) => forget(`${FORM}${page}:`)

const kindOf = (value: unknown) => (Array.isArray(value) ? 'list' : isRecord(value) ? 'record' : typeof value)
const isPlain = (value: unknown) => ['string', 'number', 'boolean'].includes(typeof value)

/** Fills a form with what was kept of it, as far as that still fits: an older version of the app may have kept it. */
export function refill(form: object, kept: unknown) {
  if (!isRecord(kept)) return
  const fields: Record<string, unknown> = Object.fromEntries(Object.entries(form))
  for (const [name, value] of Object.entries(kept)) {
    const now = fields[name]
    if (isRecord(now) && isRecord(value)) refill(now, value)
    else if (now === undefined || now === null || kindOf(now) === kindOf(value) || (isPlain(now) && isPlain(value)))
      Object.assign(form, { [name]: value })
  }
}

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)
const copyOf = (form: object): Record<string, unknown> => JSON.parse(JSON.stringify(form))

/** What the user has changed of a form, and what stood there before. */
export interface Typed {
  typed: Record<string, unknown>
  known: Record<string, unknown>
}
const isTyped = (left: unknown): left is Typed => isRecord(left) && isRecord(left.typed) && isRecord(left.known)

/**
 * Tells what the user has typed from what was there: the one is never lost, the other never written back. `left` is what
 * `changes` told the last time; only that comes back.
 */
export function followForm(form: object, left: unknown) {
  let known = copyOf(form)
  const isRestored = isTyped(left)
  if (isRestored) {
    known = { ...known, ...left.known }
    refill(form, left.typed)
  }
  const isTouched = ([field, value]: [string, unknown]) => !isSame(value, known[field])

  return {
    isRestored,
    /** Fills its fields with those of the record: what nobody has touched says what the server says now. */
    take(record: object) {
      const own = Object.entries(record).filter(([field]) => field in form)
      const touched = new Map(Object.entries(form).filter(isTouched))
      Object.assign(form, Object.fromEntries(own.filter(([field]) => !touched.has(field))))
      known = { ...known, ...copyOf(Object.fromEntries(own)) }
    },
    /** Null while nobody has typed anything. */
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

/** Runs `save` at the last moments before the phone may drop the app without a further word. Gives what ends it. */
export function beforeLoss(save: () => void) {
  document.addEventListener('visibilitychange', save)
  window.addEventListener('pagehide', save)
  return () => {
    document.removeEventListener('visibilitychange', save)
    window.removeEventListener('pagehide', save)
  }
}

/** Keeps for this very page, until it closes or until `end`, what `state` gives when the phone may drop the app. */
export function keepState(page: Page, name: string, state: () => unknown) {
  const key = `${FORM}${page.id}:${name}`
  const kept = read(key)
  const stop = beforeLoss(() => write(key, state()))
  function end() {
    stop()
    sessionStorage.removeItem(key)
  }
  page.onUnload(end)
  return { kept, end }
}

/** Keeps a form with its page; `take` fills it with the record that it changes. */
export function restoredForm(name: string, form: object) {
  const page = usePage()
  page.hasForm = true
  const { kept, end } = keepState(page, name, () => followed.changes())
  const followed = followForm(form, kept)
  return { ...followed, end }
}

/** What a page keeps this way is there again after a reload: `const form = useRestored('form', reactive({ … }))`. Never keep a password. */
export function useRestored<State extends object>(name: string, state: State): State {
  restoredForm(name, state)
  return state
}
