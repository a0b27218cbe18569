import { emitEvent, onEvent, type BusEvents } from '@/runtime/bus'
import { topPage } from '@/runtime/pages'
import { showLoading as openLoading, showToast } from '@/runtime/ui'

export { hideLoading, previewImage, showModal, showToast } from '@/runtime/ui'

/** How the app says something short: a server's message, or what is missing in a form. */
export const showTips = (text: string) => void (text && showToast({ title: text }))

/** The indicator always covers the page, so that nothing is sent twice. */
export async function showLoading({ title }: { title?: string; mask?: boolean } = {}) {
  openLoading({ title: title || undefined })
}

type EventName = keyof BusEvents & string

/** Ends with the page that listens. */
export function handleEventListener<Name extends EventName>(name: Name, listener: (payload: BusEvents[Name]) => void) {
  onEvent(name, listener)
}

/** Listeners read fields of what they get, so an event without a payload carries an empty record. */
export function handleEventEmit<Name extends EventName>(name: Name, payload = {} as BusEvents[Name]) {
  emitEvent(name, payload)
}

/** Use `usePage().setTitle`. */
export const setPageTitle = (text: string) => topPage()?.setTitle(text)
