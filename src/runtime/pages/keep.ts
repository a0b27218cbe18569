import { usePage } from './page'

const prefix = 'kept:'

/**
 * A phone may drop the app while its camera is open and load it anew afterwards. What a page keeps this way is there
 * again: `const form = useKept('form', reactive({ … }))`. Never keep a password.
 */
export function useKept<State extends object>(name: string, state: State): State {
  const page = usePage()
  const key = `${prefix}${page.route}:${name}`
  const kept = sessionStorage.getItem(key)
  if (kept && page.first) Object.assign(state, JSON.parse(kept))

  const save = () => sessionStorage.setItem(key, JSON.stringify(state))
  document.addEventListener('visibilitychange', save)
  window.addEventListener('pagehide', save)
  page.onUnload(() => {
    document.removeEventListener('visibilitychange', save)
    window.removeEventListener('pagehide', save)
    sessionStorage.removeItem(key)
  })
  return state
}
