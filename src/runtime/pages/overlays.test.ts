import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { nextTick } from 'vue'
import OverlayHost from './OverlayHost.vue'
import { goBack, isOverlayShown, pressBack, pushPage, relaunch, setOverlays, setRoutes, showOverlay } from '.'

test('an overlay window opens only on its host page, and closes with it', async () => {
  const routes = ['/tab', '/page', '/sign-in'].map((path) => ({ path, meta: {}, window: {} }))
  setRoutes({ routes, views: {}, entry: '/sign-in', missing: () => Promise.resolve({ default: {} }) })
  setOverlays({ points: { view: { render: () => null }, host: '/tab', dock: 'left', mask: '' } })
  mount(OverlayHost)

  await relaunch('/tab')
  showOverlay('points')
  expect(pressBack()).toBe(true)
  expect(isOverlayShown('points')).toBe(false)

  showOverlay('points')
  await pushPage('/page')
  await nextTick()
  expect(isOverlayShown('points')).toBe(false)
  showOverlay('points')
  expect(isOverlayShown('points')).toBe(false)

  goBack()
  showOverlay('points')
  await nextTick()
  await relaunch('/sign-in')
  showOverlay('points')
  await nextTick()
  expect(isOverlayShown('points')).toBe(false)
  await relaunch('/tab')
  expect(isOverlayShown('points')).toBe(false)
})
