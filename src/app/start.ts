import type { App } from 'vue'
import { entryPage, routes } from '@/config/routes'
import { firstTabs, middleButton } from '@/config/tabs'
import { askNotch, storage } from '@/runtime/device'
import { setHome, setOwner, setRoutes, setTabBar, startHistory } from '@/runtime/pages'
import { arrangeTabs, useJuser } from '@/store'
import { connect } from './connect'
import { catchErrors } from './errors'
import { followLife, onLaunch, onShow } from './life'
import { registerOverlays } from './overlays'
import { prefetchAreas } from './prefetch'
import { homeOf } from './roots'
import { attachServices, withServices } from './services'
import { missing, views } from './views'

export async function start(app: App) {
  askNotch()
  attachServices(app)
  catchErrors(app)
  connect()
  setRoutes({ routes, views: withServices(app, views), entry: entryPage, missing })
  setTabBar(firstTabs, middleButton)
  // On a slow connection, providers would see the tabs of dealers until the account is reloaded.
  arrangeTabs(useJuser().JuserInfo)
  registerOverlays()
  setHome((route) => homeOf(route, entryPage, useJuser().JisLogin))
  setOwner(() => `${storage.text('accountID')} ${useJuser().JuserInfo?.shop_id}`)
  startHistory()
  if (!('ontouchstart' in window)) void import('@/runtime/ui/mouse').then(({ followMouse }) => followMouse())
  followLife()
  // The requests run while the first page is being built.
  await Promise.all([onLaunch(entryPage), onShow()])
  prefetchAreas()
  // Photo uploads left from the last session can wait until the first page is visible.
  const { resumeUploads } = await import('@/store/photoUploads')
  resumeUploads(() => useJuser().JuserInfo?.id)
}
