import { onPhone, type WakeUp } from './events'
import { onHide, onShow } from './life'
import { ability } from './shell'

/** In a browser the app is started by an address: `/?open=<link>` or, from a home-screen shortcut, `/?shortcut=<id>&path=<page>`. */
const given = () => new URLSearchParams(location.search)

/** What was handled must not come back with a reload. */
function forget(...names: string[]) {
  const address = new URL(location.href)
  for (const name of names) address.searchParams.delete(name)
  if (address.href !== location.href) history.replaceState(history.state, '', address)
}

let text: string | undefined

function startArguments(): string {
  const shortcut = given().get('shortcut')
  return given().get('open') ?? (shortcut ? JSON.stringify({ type: shortcut }) : '')
}

export interface Shortcut {
  id: string
  title: string
  icon: string
  path: string
}

export const launch = {
  /** The text that the phone keeps from the last start: a link, or what a shortcut says. */
  arguments: ability('launchArguments', (): string => (text ??= startArguments())),
  setArguments: ability('setLaunchArguments', (changed: string): void => {
    text = changed
    forget('open', 'shortcut')
  }),
  /** "shortcut" when a home-screen shortcut started the app. */
  launcher: ability('launcher', (): string => (given().has('shortcut') ? 'shortcut' : 'default')),
  /** Android: a text that came with the start; empty when there is none. */
  intentExtra: ability('intentExtra', (name: string): string => given().get(name) ?? ''),
  removeIntentExtra: ability('removeIntentExtra', (name: string): void => forget(name)),
  installShortcuts: ability('installShortcuts', (_shortcuts: Shortcut[]): void => undefined),
  closeSplash: ability('closeSplash', (): void => document.getElementById('splash')?.remove()),
  quit: ability('quit', (): void => window.close()),
  onShow,
  onHide,
}

let woken: ((event: WakeUp) => void) | undefined

export const deepLinks = {
  init: ability('initDeepLinks', (): void => undefined),
  /** One listener hears the wake-ups, however often the app registers. */
  onWakeUp(listener: (event: WakeUp) => void) {
    if (!woken) onPhone('wakeup', (event) => woken?.(event))
    woken = listener
  },
}
