import type { App } from 'vue'
import { entryPage, routes } from '@/config/routes'
import { firstTabs, middleButton } from '@/config/tabs'
import { addressedPage, relaunch, setRoutes, setTabBar, startHistory } from '@/runtime/pages'
import { connect } from './connect'
import { catchErrors } from './errors'
import { missing, views } from './views'

export function start(app: App) {
  catchErrors(app)
  connect()
  setRoutes({ routes, views, entry: entryPage, missing })
  setTabBar(firstTabs, middleButton)
  startHistory()
  void relaunch(addressedPage() || entryPage).catch(() => relaunch(entryPage))
}
