import type { App } from 'vue'
import { $Helper } from '@/common/Helper'
import { config, type Config } from '@/config'
import { isBang } from '@/runtime/device'
import { $utils } from '@/utils'
import { firstTap } from '@/forms/submit'
import { $validator } from '@/utils/validator'

declare module 'vue' {
  interface ComponentCustomProperties {
    $utils: typeof $utils
    $validator: typeof $validator
    $config: Config
    $XinstallURL: string
    $Helper: typeof $Helper
    $helper: typeof $Helper
    $u: { throttle: typeof firstTap }
    readonly $is_bang: boolean | undefined
  }
}

/** Every view reaches these without an import. */
export function attachServices(app: App) {
  const services = app.config.globalProperties
  Object.assign(services, {
    $utils,
    $validator,
    $config: config,
    $XinstallURL: config.API_XINSTALL,
    $Helper,
    $helper: $Helper,
    $u: { throttle: firstTap },
  })
  Object.defineProperty(services, '$is_bang', { get: isBang })
}
