import { beforeEach, expect, test } from 'vitest'
import { createApp, nextTick } from 'vue'
import { emitEvent, onChoice, onEvent } from './bus'
import { currentRoute, goBack, pushPage, relaunch, reopen, setRoutes, startHistory, topPage, type Page } from './pages'
import { pageKey } from './pages/page'

declare module './bus' {
  interface BusEvents {
    chooseFruit: string
  }
}

const heard: string[] = []
const waits = (page: Page, name: string) =>
  createApp({})
    .provide(pageKey, page)
    .runWithContext(() => onChoice('chooseFruit', (fruit) => heard.push(`${name}: ${fruit}`)))

beforeEach(() => {
  const routes = ['/form', '/kinds', '/fruits'].map((path) => ({ path, meta: {}, window: {} }))
  setRoutes({ routes, views: {}, entry: '/form', missing: () => Promise.resolve({ default: {} }) })
  heard.length = 0
})

test('a choice reaches the nearest form below the picker, however many pages the picker has', async () => {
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

test('a form that a reload has unloaded receives the choice when it is built again', async () => {
  const open = ['/form', '/fruits'].map((route, index) => ({ id: 101 + index, route, query: '' }))
  sessionStorage.setItem('pages', JSON.stringify({ owner: '', pages: open }))
  startHistory()
  await reopen('/fruits')
  emitEvent('chooseFruit', 'pear')
  goBack()
  expect(currentRoute()).toBe('/form')
  const form = topPage()
  if (form) {
    form.emit('ready')
    // The form loads its record first, so it is built late.
    waits(form, 'form')
  }
  waits(await pushPage('/form'), 'another form')
  await nextTick()
  expect(heard).toEqual(['form: pear'])
})
