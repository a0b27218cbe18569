import { expect, test } from 'vitest'
import { createApp, reactive } from 'vue'
import { useRestoredForm } from '@/runtime/pages'
import { pageKey } from '@/runtime/pages/page'
import { openForm } from '@/runtime/pages/page.fixture'

test('`fill` updates untouched fields only, also after a reload', async () => {
  const record = { name: '山行', price: 12 }
  const form = reactive({ name: '', price: 0, remark: '' })
  const { result: kept, page } = await openForm(() => useRestoredForm('offer', form))
  kept.fill(record)
  form.remark = '周五来提车'
  form.name = '山行 Pro'
  kept.fill({ name: '山行 Max', price: 11 })
  expect(form).toEqual({ name: '山行 Pro', price: 11, remark: '周五来提车' })

  window.dispatchEvent(new Event('pagehide'))
  const again = reactive({ name: '', price: 0, remark: '' })
  const view = createApp({ render: () => null }).provide(pageKey, page)
  view.runWithContext(() => useRestoredForm('offer', again)).fill({ name: '山行 Max', price: 10 })
  expect(again).toEqual({ name: '山行 Pro', price: 10, remark: '周五来提车' })
})
