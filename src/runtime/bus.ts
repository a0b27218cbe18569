import { getCurrentScope, nextTick, onScopeDispose } from 'vue'
import { hasSleeping, pageStack, topPage } from './pages/navigator'
import { usePage, type Page } from './pages/page'

/** Every area adds the events it speaks: `declare module '@/runtime/bus' { interface BusEvents { … } }`. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface BusEvents {}

/** What only says that something has changed needs no more than its name. */
type Payload<Of> = object extends Of ? [payload?: Of] : undefined extends Of ? [payload?: Of] : [payload: Of]

type Listener = (payload: never) => void
interface Heard {
  run: Listener
  /** Listens for a choice: hears it only as the nearest such page below the one that is in sight. */
  page?: Page
}
const listeners = new Map<string, Set<Heard>>()
/** Choices for a form that a reload has left under the picker: it hears them when it is built again. */
const waiting = new Map<string, { payload: unknown; picker: number }>()

/**
 * Hears an app-wide event. A listener made while a page or component is set up ends with it,
 * so a page that closes never deafens the one below.
 */
export function onEvent<Name extends keyof BusEvents & string>(
  name: Name,
  listener: (payload: BusEvents[Name]) => void,
): () => void {
  return listen(name, { run: listener })
}

/**
 * Hears what a picker page above this one chose, however many pages it took for that. Of two open forms that wait for
 * the same choice, only the one that lies nearer to the picker hears it. Pickers emit it before they go back.
 */
export function onChoice<Name extends keyof BusEvents & string>(
  name: Name,
  listener: (payload: BusEvents[Name]) => void,
): () => void {
  const page = usePage()
  const missed = waiting.get(name)
  if (missed && page.id < missed.picker) {
    waiting.delete(name)
    // Forms that wait for their record are built long after their page.
    void nextTick(() => listener(missed.payload as BusEvents[Name]))
  }
  return listen(name, { run: listener, page })
}

function listen(name: string, listener: Heard) {
  const heard = listeners.get(name) ?? new Set()
  listeners.set(name, heard.add(listener))
  const off = () => void heard.delete(listener)
  if (getCurrentScope()) onScopeDispose(off)
  return off
}

let telling = 0
/** Whether an event is being delivered: what its listeners reload has changed on the server. */
export const isNews = () => telling > 0
export function tellNews<Of>(run: () => Of): Of {
  telling++
  try {
    return run()
  } finally {
    telling--
  }
}

/** Tells everybody who listens, and whether anybody did or may do so once it is built again. */
export function emitEvent<Name extends keyof BusEvents & string>(
  name: Name,
  ...[payload = {} as BusEvents[Name]]: Payload<BusEvents[Name]>
): boolean {
  const all = [...(listeners.get(name) ?? [])]
  const below = pageStack().slice(0, -1)
  const chooser = below.findLast((open) => all.some(({ page }) => page === open))
  const meant = all.filter(({ page }) => !page || page === chooser)
  tellNews(() => meant.forEach(({ run }) => run(payload as never)))
  const isKept = !chooser && hasSleeping()
  if (isKept) waiting.set(name, { payload, picker: topPage()?.id ?? 0 })
  return meant.length > 0 || isKept
}
