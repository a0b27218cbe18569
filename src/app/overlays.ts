import { defineAsyncComponent } from 'vue'
import { firstTabs } from '@/config/tabs'
import { setOverlays } from '@/runtime/pages'

const tabs = firstTabs.map(({ pagePath }) => pagePath)

/** The windows that lie over the tabs, called by their names from anywhere in the app. */
export const registerOverlays = () =>
  setOverlays({
    minButtonMessage: {
      view: defineAsyncComponent(() => import('@/pages/main/subNVue/min-button-message.vue')),
      host: tabs,
      dock: 'left',
      mask: 'rgba(255,255,255,0.01)',
    },
    fullScreen: {
      view: defineAsyncComponent(() => import('@/pages/main/subNVue/full-screen.vue')),
      host: tabs,
      dock: 'left',
      mask: '',
    },
    rewardPoints: {
      view: defineAsyncComponent(() => import('@/pages/main/subNVue/reward-points.vue')),
      host: tabs,
      dock: 'left',
      mask: '',
    },
    mineJoint: {
      view: defineAsyncComponent(() => import('@/pages/main/subNVue/mine-joint.vue')),
      host: '/pages/main/mine/mine',
      dock: 'bottom',
      mask: 'rgba(0,0,0,0.5)',
    },
  })
