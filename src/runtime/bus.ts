import { getCurrentScope, nextTick, onScopeDispose } from 'vue'
import { hasUnbuiltPages, pageStack, topPage } from './pages/navigator'
import { usePage, type Page } from './pages/page'

/**
 * Each area declares its own events.
 *
 * @example
 * declare module '@/runtime/bus' { interface BusEvents { … } }
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface BusEvents {}

/** The payload is optional if the event has no required data. */
type Payload<Of> = object extends Of ? [payload?: Of] : undefined extends Of ? [payload?: Of] : [payload: Of]

type Listener = (payload: never) => void
interface Subscription {
  run: Listener
  /** Set by `onChoice`: only the nearest such page below the top one receives the event. */
  page?: Page
}
const listeners = new Map<string, Set<Subscription>>()
/** Choices for a form that a reload has unloaded below the picker. The form receives them when it is built again. */
const undelivered = new Map<string, { payload: unknown; picker: number }>()

/** Listens to an app-wide event. Ends with the page or component in whose setup it is called. */
export function onEvent<Name extends keyof BusEvents & string>(
  name: Name,
  listener: (payload: BusEvents[Name]) => void,
): () => void {
  return listen(name, { run: listener })
}

/**
 * Listens for what the user picks on a page opened from this one, however many pages the picker has. If several open
 * forms listen for the same choice, only the one nearest to the picker receives it. Pickers emit it before they go
 * back.
 */
export function onChoice<Name extends keyof BusEvents & string>(
  name: Name,
  listener: (payload: BusEvents[Name]) => void,
): () => void {
  const page = usePage()
  const choice = undelivered.get(name)
  if (choice && page.id < choice.picker) {
    undelivered.delete(name)
    // Delivered here, not when the page is ready: a form that loads its record first is built later.
    void nextTick(() => listener(choice.payload as BusEvents[Name]))
  }
  return listen(name, { run: listener, page })
}

function listen(name: string, subscription: Subscription) {
  const subscriptions = listeners.get(name) ?? new Set()
  listeners.set(name, subscriptions.add(subscription))
  const off = () => void subscriptions.delete(subscription)
  if (getCurrentScope()) onScopeDispose(off)
  return off
}

let running = 0
/** Whether an event is being delivered. What its listeners reload has changed on the server. */
export const isInEvent = () => running > 0
export function runAsEvent<Of>(run: () => Of): Of {
  running++
  try {
    return run()
  } finally {
    running--
  }
}

/** Returns whether anything listens, or may do so when a page from before a reload is built again. */
export function emitEvent<Name extends keyof BusEvents & string>(
  name: Name,
  ...[payload = {} as BusEvents[Name]]: Payload<BusEvents[Name]>
): boolean {
  const all = [...(listeners.get(name) ?? [])]
  const below = pageStack().slice(0, -1)
  const form = below.findLast((open) => all.some(({ page }) => page === open))
  const receivers = all.filter(({ page }) => !page || page === form)
  runAsEvent(() => receivers.forEach(({ run }) => run(payload as never)))
  const isKept = !form && hasUnbuiltPages()
  if (isKept) undelivered.set(name, { payload, picker: topPage()?.id ?? 0 })
  return receivers.length > 0 || isKept
}
