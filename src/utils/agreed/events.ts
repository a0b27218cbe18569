import { emitEvent, onEvent, type BusEvents } from '@/runtime/bus'
import { topPage } from '@/runtime/pages'

// Use `onEvent` and `emitEvent` of `runtime/bus`.

type EventName = keyof BusEvents & string

/** Ends with the page that listens. */
export function handleEventListener<Name extends EventName>(name: Name, listener: (payload: BusEvents[Name]) => void) {
  onEvent(name, listener)
}

/** Listeners read fields of the payload, so it is an empty object by default. */
export function handleEventEmit<Name extends EventName>(name: Name, payload = {} as BusEvents[Name]) {
  emitEvent(name, payload)
}

/** Use `usePage().setTitle`. */
export const setPageTitle = (text: string) => topPage()?.setTitle(text)
