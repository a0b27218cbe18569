import { firstTabs } from '@/config/tabs'
import { hideOverlay, isOverlayShown, setOverlays } from '@/runtime/pages'
import type { PageLoader } from '@/runtime/pages/routes'
import { lazyView } from '@/runtime/ui'

const tabs = firstTabs.map(({ pagePath }) => pagePath)

const viewOf = (id: string, load: PageLoader) =>
  lazyView(
    load,
    () => isOverlayShown(id),
    () => hideOverlay(id),
  )

/** Overlays above the tab pages, opened by name from anywhere in the app. */
export const registerOverlays = () =>
  setOverlays({
    minButtonMessage: {
      view: viewOf('minButtonMessage', () => import('@/pages/main/subNVue/min-button-message.vue')),
      host: tabs,
      dock: 'left',
      mask: 'rgba(255,255,255,0.01)',
    },
    fullScreen: {
      view: viewOf('fullScreen', () => import('@/pages/main/subNVue/full-screen.vue')),
      host: tabs,
      dock: 'left',
      mask: '',
    },
    rewardPoints: {
      view: viewOf('rewardPoints', () => import('@/pages/main/subNVue/reward-points.vue')),
      host: tabs,
      dock: 'left',
      mask: '',
    },
    mineJoint: {
      view: viewOf('mineJoint', () => import('@/pages/main/subNVue/mine-joint.vue')),
      host: '/pages/main/mine/mine',
      dock: 'bottom',
      mask: 'rgba(0,0,0,0.5)',
    },
  })
