import type { App } from 'vue'
import { $Helper } from '@/common/Helper'
import { config, type Config } from '@/config'
import { isBang } from '@/runtime/device'
import { throttle } from '@/runtime/pages'
import type { PageLoader } from '@/runtime/pages/routes'

type Agreed = typeof import('@/utils/agreed')

declare module 'vue' {
  interface ComponentCustomProperties {
    $utils: Agreed['$utils']
    $validator: Agreed['$validator']
    $config: Config
    $XinstallURL: string
    $Helper: typeof $Helper
    $helper: typeof $Helper
    $u: { throttle: typeof throttle }
    readonly $is_bang: boolean | undefined
  }
}

/** Makes these services available to every view without an import. */
export function attachServices(app: App) {
  const services = app.config.globalProperties
  Object.assign(services, {
    $config: config,
    $XinstallURL: config.API_XINSTALL,
    $Helper,
    $helper: $Helper,
    $u: { throttle },
  })
  Object.defineProperty(services, '$is_bang', { get: isBang })
}

const isTab = (route: string) => /^\/pages\/(main|tabBar)\//.test(route)

/**
 * `$utils` and `$validator` are loaded with the first page behind the tabs: the first screen uses neither, and is there
 * sooner without them.
 */
export function withServices(app: App, views: Record<string, PageLoader>): Record<string, PageLoader> {
  const attach = async () => {
    const { $utils, $validator } = await import('@/utils/agreed')
    Object.assign(app.config.globalProperties, { $utils, $validator })
  }
  const after =
    (load: PageLoader): PageLoader =>
    async () => {
      // The app's own pages don't use them, so they open even if this fails.
      const [view] = await Promise.all([load(), attach().catch(() => {})])
      return view
    }
  return Object.fromEntries(Object.entries(views).map(([route, load]) => [route, isTab(route) ? load : after(load)]))
}
