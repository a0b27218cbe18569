import { markRaw, type Component } from 'vue'
import { loaderOf, type PageLoader } from './routes'

const loaded = new Map<string, Component>()

/** A page whose code has come once opens without waiting. */
export const loadedView = (route: string) => loaded.get(route)

export async function loadView(route: string, load: PageLoader): Promise<Component> {
  const view = markRaw((await load()).default)
  loaded.set(route, view)
  return view
}

/** Fetches a page's code before it opens. One whose code doesn't come says so itself, once it is open. */
export async function prepareView(route: string) {
  const load = loaderOf(route)
  if (load && !loaded.has(route)) await loadView(route, load).catch(() => {})
}
