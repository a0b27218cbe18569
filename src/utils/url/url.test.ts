import { beforeEach, expect, test, vi } from 'vitest'
import { storage } from '@/runtime/device'
import { pageStack, topPage } from '@/runtime/pages'
import { openForm } from '@/runtime/pages/page.fixture'
import { queryString } from './codec'
import { jumpToPage } from '.'

/** The pages of the fixture aren't those of the app. */
const [detail, form, nowhere] = ['/pages/detail', '/pages/form', '/pages/nowhere']

beforeEach(() => storage.clear())

test.each([
  [undefined, ''],
  [{ id: 7, name: '车', type: undefined }, 'id=7&name=%E8%BD%A6&type='],
  [{ tags: [1, 2], none: [] }, 'tags=1&tags=2'],
  [{ 'a b': 'x&y=z #1', on: true, off: false }, 'a%20b=x%26y%3Dz%20%231&on=true&off=false'],
  [{ record: { a: 1 }, endless: Infinity, price: 1.5, nil: null }, 'record=&endless=&price=1.5&nil='],
  [{ cut: '新车😀'.slice(0, 3) }, 'cut=%E6%96%B0%E8%BD%A6%EF%BF%BD'],
])('%o as a query', (record, query) => {
  expect(queryString(record)).toBe(query)
})

test('pages receive their parameters', async () => {
  await openForm(() => {})
  storage.set('Jtoken', 'secret')
  await jumpToPage({ url: detail, data: { id: 7, name: '50% & 车' }, isToken: true })
  expect(topPage()?.query).toEqual({ id: '7', name: '50% & 车', token: 'secret' })
  await jumpToPage({ url: form, jumpType: 'redirectTo' })
  expect(pageStack().map((page) => page.route)).toEqual(['/pages/list', '/pages/form', '/pages/form'])
  void jumpToPage({ jumpType: 'navigateBack', delta: 2 })
  expect(pageStack()).toHaveLength(1)
})

test('opening an unknown page rejects, but causes no unhandled rejection', async () => {
  await openForm(() => {})
  const stray = vi.fn()
  process.on('unhandledRejection', stray)
  void jumpToPage({ url: nowhere })
  await expect(jumpToPage({ url: nowhere })).rejects.toBeUndefined()
  await new Promise((resolve) => setTimeout(resolve))
  process.off('unhandledRejection', stray)
  expect(stray).not.toHaveBeenCalled()
  expect(topPage()?.route).toBe('/pages/form')
})
