import { markRaw, type Component } from 'vue'
import { loaderOf, type PageLoader } from './routes'

const loaded = new Map<string, Component>()

export const loadedView = (route: string) => loaded.get(route)

export async function loadView(route: string, load: PageLoader): Promise<Component> {
  const view = markRaw((await load()).default)
  loaded.set(route, view)
  return view
}

/** Loads a page's code before it opens. Errors are ignored here, as the page itself shows them. */
export async function preloadView(route: string) {
  const load = loaderOf(route)
  if (load && !loaded.has(route)) await loadView(route, load).catch(() => {})
}
