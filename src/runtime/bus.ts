import { getCurrentScope, onScopeDispose } from 'vue'

/** Every area adds the events it speaks: `declare module '@/runtime/bus' { interface BusEvents { … } }`. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface BusEvents {}

type Listener = (payload: never) => void
const listeners = new Map<string, Set<Listener>>()

/**
 * Hears an app-wide event. A listener made while a page or component is set up ends with it,
 * so a page that closes never deafens the one below.
 */
export function onEvent<Name extends keyof BusEvents & string>(
  name: Name,
  listener: (payload: BusEvents[Name]) => void,
): () => void {
  const heard = listeners.get(name) ?? new Set<Listener>()
  listeners.set(name, heard.add(listener))
  const off = () => void heard.delete(listener)
  if (getCurrentScope()) onScopeDispose(off)
  return off
}

export function emitEvent<Name extends keyof BusEvents & string>(name: Name, payload: BusEvents[Name]) {
  for (const listener of [...(listeners.get(name) ?? [])]) listener(payload as never)
}
