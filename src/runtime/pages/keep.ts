import { usePage } from './page'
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

/** Keeps a form until its page closes, or until `end`; `take` fills it with the record that it changes. */
export function keepForm(name: string, form: object) {
  const page = usePage()
  const key = `${FORM}${page.id}:${name}`
  const kept = read(key)
  const { typed, known } = isRecord(kept) ? kept : { typed: undefined, known: undefined }
  /** What the form held before anybody typed: a field that says something else is the user's. */
  let before = isRecord(known) ? known : copyOf(form)
  // A form that was dropped as it opens brings nothing back.
  const isBack = isRecord(typed) && !isSame(typed, form)
  refill(form, typed)

  /** What the user has not touched says what the server says now, also when a reload has brought the form back. */
  function take(record: object) {
    const fields: Record<string, unknown> = { ...form }
    const untouched = Object.entries(record).filter(([field]) => isSame(fields[field], before[field]))
    Object.assign(form, Object.fromEntries(untouched))
    before = { ...before, ...copyOf(record) }
  }

  const save = () => write(key, { typed: form, known: before })
  function end() {
    document.removeEventListener('visibilitychange', save)
    window.removeEventListener('pagehide', save)
    sessionStorage.removeItem(key)
  }
  document.addEventListener('visibilitychange', save)
  window.addEventListener('pagehide', save)
  page.onUnload(end)
  return { isBack, take, end }
}

/** What a page keeps this way is there again after a reload: `const form = useKept('form', reactive({ … }))`. Never keep a password. */
export function useKept<State extends object>(name: string, state: State): State {
  keepForm(name, state)
  return state
}
