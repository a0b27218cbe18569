import { expect, test } from 'vitest'
import { createApp } from 'vue'
import { emitEvent, onChoice, onEvent } from './bus'
import { goBack, pushPage, relaunch, setRoutes, type Page } from './pages'
import { pageKey } from './pages/page'

declare module './bus' {
  interface BusEvents {
    chooseFruit: string
  }
}

test('a choice reaches the form that asked for it, through as many pages as the picker has', async () => {
  const routes = ['/form', '/kinds', '/fruits'].map((path) => ({ path, meta: {}, window: {} }))
  setRoutes({ routes, views: {}, entry: '/form', missing: () => Promise.resolve({ default: {} }) })
  const heard: string[] = []
  const waits = (page: Page, name: string) =>
    createApp({})
      .provide(pageKey, page)
      .runWithContext(() => onChoice('chooseFruit', (fruit) => heard.push(`${name}: ${fruit}`)))

  waits(await relaunch('/form'), 'first')
  waits(await pushPage('/form?id=2'), 'second')
  await pushPage('/kinds')
  await pushPage('/fruits')
  expect(emitEvent('chooseFruit', 'pear')).toBe(true)
  goBack(3)
  await pushPage('/fruits')
  const off = onEvent('chooseFruit', (fruit) => heard.push(`everybody: ${fruit}`))
  emitEvent('chooseFruit', 'plum')
  off()
  goBack()
  expect(emitEvent('chooseFruit', 'fig')).toBe(false)
  expect(heard).toEqual(['second: pear', 'first: plum', 'everybody: plum'])
})
