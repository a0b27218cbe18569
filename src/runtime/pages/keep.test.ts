import { expect, test } from 'vitest'
import { createApp, reactive } from 'vue'
import { openForm } from '@/forms/page.fixture'
import { keepForm, refill } from './keep'
import { pageKey } from './page'

const form = () => ({
  name: '',
  price: 0 as number | string,
  photos: ['a.jpg'],
  car: { id: '', year: undefined as number | undefined },
  source: null as object | null,
})

test.each<[string, unknown, unknown?]>([
  ['what still fits', { name: '陈先生', price: '12.5', photos: [], car: { id: 7, year: 2024 }, source: { id: 1 } }],
  ['nothing', null, form()],
  ['a text', 'gone', form()],
  ['a list', [1, 2], form()],
  ['fields of another kind', { name: null, price: [1], photos: 'a.jpg', car: null }, form()],
  ['a part of a record', { car: { year: 2024 } }, { ...form(), car: { id: '', year: 2024 } }],
])('a form takes back %s', (_what, kept, stands = kept) => {
  const filled = form()
  refill(filled, kept)
  expect(filled).toEqual(stands)
})

test('a field that nobody has touched says what the server says now, also after a reload', async () => {
  const record = { name: '山行', price: 12 }
  const form = reactive({ name: '', price: 0, remark: '' })
  const { made: kept, page } = await openForm(() => keepForm('offer', form))
  kept.take(record)
  form.remark = '周五来提车'
  form.name = '山行 Pro'
  kept.take({ name: '山行 Max', price: 11 })
  expect(form).toEqual({ name: '山行 Pro', price: 11, remark: '周五来提车' })

  window.dispatchEvent(new Event('pagehide'))
  const again = reactive({ name: '', price: 0, remark: '' })
  const view = createApp({ render: () => null }).provide(pageKey, page)
  view.runWithContext(() => keepForm('offer', again)).take({ name: '山行 Max', price: 10 })
  expect(again).toEqual({ name: '山行 Pro', price: 10, remark: '周五来提车' })
})
