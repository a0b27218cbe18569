import { onPhone, emitPhoneEvent, type WakeUp } from './events'
import { onHide, onShow } from './life'
import { ability } from './shell'

/**
 * A browser gets the launch arguments from the address: `/?open=<link>` or, for a home-screen shortcut,
 * `/?shortcut=<id>&path=<page>`.
 */
const parameters = new URLSearchParams(location.search)
// Removed from the address, so that neither a reload nor the back button applies it again.
if (location.search) history.replaceState(history.state, '', location.pathname + location.hash)

const shortcut = parameters.get('shortcut')
let text = parameters.get('open') ?? (shortcut ? JSON.stringify({ type: shortcut }) : '')

export interface Shortcut {
  id: string
  title: string
  icon: string
  path: string
}

const absolute = (address: string) => new URL(address, location.origin).href

/** The shortcuts of a web app on the home screen are part of its manifest. */
function writeManifest(shortcuts: Shortcut[]) {
  const icon = document.querySelector<HTMLLinkElement>('link[rel="icon"]')?.href
  const manifest = {
    name: document.title,
    start_url: absolute('/'),
    display: 'standalone',
    icons: icon ? [{ src: icon, sizes: '512x512' }] : [],
    shortcuts: shortcuts.map(({ id, title, icon: picture, path }) => ({
      name: title,
      url: absolute(`/?${new URLSearchParams({ shortcut: id, path })}`),
      icons: [{ src: absolute(picture), sizes: '96x96' }],
    })),
  }
  const link = document.querySelector<HTMLLinkElement>('link[rel="manifest"]') ?? document.createElement('link')
  link.rel = 'manifest'
  link.href = `data:application/manifest+json,${encodeURIComponent(JSON.stringify(manifest))}`
  document.head.append(link)
}

export const launch = {
  /** The text passed at the last start: a link, or the data of a shortcut. */
  arguments: ability('launchArguments', (): string => text),
  setArguments: ability('setLaunchArguments', (changed: string): void => {
    text = changed
  }),
  /** "shortcut" when a home-screen shortcut started the app. */
  launcher: ability('launcher', (): string => (shortcut ? 'shortcut' : 'default')),
  /** Android: a text passed by the intent that started the app; empty if there is none. */
  intentExtra: ability('intentExtra', (name: string): string => parameters.get(name) ?? ''),
  removeIntentExtra: ability('removeIntentExtra', (name: string): void => parameters.delete(name)),
  installShortcuts: ability('installShortcuts', writeManifest),
  closeSplash: ability('closeSplash', (): void => document.getElementById('splash')?.remove()),
  quit: ability('quit', (): void => {
    window.close()
    // A browser only closes tabs that a script has opened. In any other, the app restarts.
    location.replace(location.pathname)
  }),
  onShow,
  onHide,
}

let wakeUpListener: ((event: WakeUp) => void) | undefined

/** In a browser, a shared link contains the data that the deep-link service would pass. */
function wakeByAddress() {
  const data = Object.fromEntries(parameters)
  if (data.type) emitPhoneEvent('wakeup', { data: { uo: data } })
}

export const deepLinks = {
  init: ability('initDeepLinks', (): void => undefined),
  /** Only the listener registered last is called. */
  onWakeUp(listener: (event: WakeUp) => void) {
    const isFirst = wakeUpListener === undefined
    wakeUpListener = listener
    if (!isFirst) return
    onPhone('wakeup', (event) => wakeUpListener?.(event))
    wakeByAddress()
  },
}
