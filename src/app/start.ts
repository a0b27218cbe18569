import type { App } from 'vue'
import { entryPage, routes } from '@/config/routes'
import { firstTabs, middleButton } from '@/config/tabs'
import { askNotch, storage } from '@/runtime/device'
import { setHome, setOwner, setRoutes, setTabBar, startHistory } from '@/runtime/pages'
import { convertPastedNumbers } from '@/runtime/ui/number-fields'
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
  convertPastedNumbers()
  if (!('ontouchstart' in window)) void import('@/runtime/ui/mouse').then(({ followMouse }) => followMouse())
  followLife()
  // The requests run while the first page is being built.
  await Promise.all([onLaunch(entryPage), onShow()])
  prefetchAreas()
  void resumePhotoUploads()
}

const RETRY_DELAY = 10_000

/** Resumes the photo uploads of the last session. Their code isn't needed for the first page, so it is loaded later. */
async function resumePhotoUploads() {
  const uploads = await import('@/store/photoUploads').catch(() => undefined)
  if (uploads) uploads.resumeUploads(() => useJuser().JuserInfo?.id)
  else setTimeout(() => void resumePhotoUploads(), RETRY_DELAY)
}
