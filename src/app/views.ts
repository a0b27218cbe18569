import message from '@/pages/main/message/message.vue'
import type { PageLoader } from '@/runtime/pages/routes'

const files = import.meta.glob<{ default: import('vue').Component }>([
  '../pages/*/**/*.vue',
  '!../pages/main/message/*.vue',
])

/** Views by route. Other components in these folders are included, but aren't routes. */
export const views: Record<string, PageLoader> = {
  ...Object.fromEntries(Object.entries(files).map(([file, load]) => [file.replace(/^\.\.(.*)\.vue$/, '$1'), load])),
  // The entry page is bundled with the app, which saves a request at the start.
  '/pages/main/message/message': async () => ({ default: message }),
}

export const missing: PageLoader = () => import('./unbuilt-page.vue')
