import { createApp } from 'vue'
import App from '@/App.vue'
import '@/app/look.css'
import * as device from '@/runtime/device'
import * as pages from '@/runtime/pages'
import { keyboardHeight } from '@/runtime/ui'
import ChartsPage from './charts-page.vue'
import { lifecycleEvents } from './lifecycle'
import { listServer } from './list-server'
import MediaPage from './media-page.vue'
import PicturesPage from './pictures-page.vue'
import PosterPage from './poster-page.vue'
import RowsPage from './rows-page.vue'
import SamplePage from './sample-page.vue'

/** The app's own page stack, bars and history with a few plain pages, for tests that strain them. */
const route = (path: string, meta = {}) => ({ path, meta, window: { navigationBarTitleText: path } })
const tab = (path: string) => route(path, { isTabBar: true, isQuit: true })
const routes = [
  tab('/pages/tab/a'),
  tab('/pages/tab/b'),
  route('/pages/list'),
  route('/pages/form'),
  route('/pages/slow'),
  route('/pages/rows'),
  route('/pages/pictures'),
  route('/pages/charts'),
  route('/pages/media'),
  route('/pages/poster'),
]
const view = () => Promise.resolve({ default: SamplePage })
const otherViews: Record<string, typeof view> = {
  '/pages/slow': () => new Promise((resolve) => setTimeout(resolve, 300)).then(view),
  '/pages/rows': () => Promise.resolve({ default: RowsPage }),
  '/pages/pictures': () => Promise.resolve({ default: PicturesPage }),
  '/pages/charts': () => Promise.resolve({ default: ChartsPage }),
  '/pages/media': () => Promise.resolve({ default: MediaPage }),
  '/pages/poster': () => Promise.resolve({ default: PosterPage }),
}

pages.setRoutes({
  routes,
  views: Object.fromEntries(routes.map(({ path }) => [path, otherViews[path] ?? view])),
  entry: '/pages/tab/a',
  missing: view,
})
pages.setTabBar(
  ['a', 'b'].map((name) => ({
    text: name,
    pagePath: `/pages/tab/${name}`,
    iconPath: 'data:,',
    selectedIconPath: 'data:,',
    visible: true,
  })),
  'data:,',
)
pages.startHistory()
void pages.reopen(pages.addressedPage() || '/pages/tab/a').catch(() => pages.relaunch('/pages/tab/a'))
createApp(App).mount('#app')

const harness = { ...pages, device, keyboardHeight, listServer, lifecycleEvents }
export type Harness = typeof harness
Object.assign(window, { harness })
