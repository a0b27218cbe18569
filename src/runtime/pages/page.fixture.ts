import { createApp, watch } from 'vue'
import { pushPage, relaunch, setRoutes } from '@/runtime/pages'
import { pageKey } from '@/runtime/pages/page'

const paths = ['/pages/list', '/pages/form', '/pages/detail', '/pages/login/edit-realname/edit-realname']

/** Opens a form page above a list, and runs `setup` as the page's view would. */
export async function openForm<Result>(setup: () => Result, query = '') {
  setRoutes({
    routes: paths.map((path) => ({ path, meta: {}, window: {} })),
    views: {},
    entry: '/pages/list',
    missing: () => Promise.reject(),
  })
  await relaunch('/pages/list')
  const page = await pushPage(`/pages/form${query}`)
  watch(page.visible, (seen) => page.notifyVisible(seen), { immediate: true })
  const view = createApp({ render: () => null })
  view.provide(pageKey, page)
  return { page, result: view.runWithContext(setup) }
}
