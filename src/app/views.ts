import message from '@/pages/main/message/message.vue'
import type { PageLoader } from '@/runtime/pages/routes'

const files = import.meta.glob<{ default: import('vue').Component }>([
  '../pages/*/**/*.vue',
  '!../pages/main/message/*.vue',
])

/** Route → view. A page's other components stand beside it under names that are no route. */
export const views: Record<string, PageLoader> = {
  ...Object.fromEntries(Object.entries(files).map(([file, load]) => [file.replace(/^\.\.(.*)\.vue$/, '$1'), load])),
  // The app starts here: its code comes with the app and not one answer later.
  '/pages/main/message/message': async () => ({ default: message }),
}

export const missing: PageLoader = () => import('./unbuilt-page.vue')
