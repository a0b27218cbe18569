import { onPhone, emitPhoneEvent, type Notice } from './events'
import { ability } from './shell'
import { storage } from './storage'

export type { Notice }

/** Without a push service, the installation gets a random id, once. */
function ownId(): string {
  const kept = storage.text('pushClientId')
  if (kept) return kept
  const id = [...crypto.getRandomValues(new Uint8Array(16))].map((byte) => byte.toString(16).padStart(2, '0')).join('')
  storage.set('pushClientId', id)
  return id
}

const askForId = ability('pushClientId', async (): Promise<string> => ownId())

export const push = {
  /** Empty if the push service can't be reached, so that users can still sign in. */
  clientId: () => askForId().catch(() => ''),
  onTap: (listener: (notice: Notice) => void) => onPhone('tap', listener),
  onReceive: (listener: (notice: Notice) => void) => onPhone('notice', listener),
  showLocal: ability('showNotice', ({ content, payload }: Notice): void => {
    if (!('Notification' in window) || Notification.permission !== 'granted') return
    try {
      const notice = new Notification(document.title, { body: content })
      notice.onclick = () => {
        window.focus()
        emitPhoneEvent('tap', { content, payload })
      }
    } catch {
      // On Android, browsers show notifications only through service workers.
    }
  }),
  autoDisplay: ability('displayNotices', (_on: boolean): void => undefined),
}

export const setAppBadge = ability('setAppBadge', (count: number): void => {
  void navigator.setAppBadge?.(count).catch(() => undefined)
})
