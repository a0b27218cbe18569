import { onPhone, tellPhone, type Notice } from './events'
import { ability } from './shell'
import { storage } from './storage'

export type { Notice }

/** Without a push service the installation names itself, once. */
function ownId(): string {
  const kept = storage.text('pushClientId')
  if (kept) return kept
  const id = [...crypto.getRandomValues(new Uint8Array(16))].map((byte) => byte.toString(16).padStart(2, '0')).join('')
  storage.set('pushClientId', id)
  return id
}

const askForId = ability('pushClientId', async (): Promise<string> => ownId())

export const push = {
  /** Empty while the push service can't be reached: that keeps nobody from signing in. */
  clientId: () => askForId().catch(() => ''),
  onTap: (listener: (notice: Notice) => void) => onPhone('tap', listener),
  onReceive: (listener: (notice: Notice) => void) => onPhone('notice', listener),
  showLocal: ability('showNotice', ({ content, payload }: Notice): void => {
    if (!('Notification' in window) || Notification.permission !== 'granted') return
    try {
      const notice = new Notification(document.title, { body: content })
      notice.onclick = () => {
        window.focus()
        tellPhone('tap', { content, payload })
      }
    } catch {
      // Browsers on Android leave notices to service workers.
    }
  }),
  autoDisplay: ability('displayNotices', (_on: boolean): void => undefined),
}

export const setAppBadge = ability('setAppBadge', (count: number): void => {
  void navigator.setAppBadge?.(count).catch(() => undefined)
})
