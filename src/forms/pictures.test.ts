import { expect, test } from 'vitest'
import { effectScope } from 'vue'
import { openForm } from '@/runtime/pages/page.fixture'
import { usePagePictures, usePictures } from './pictures'
import type { Uploaded } from './upload'

test('a form waits for pictures that are uploading or failed', async () => {
  const ends: ((answer: Uploaded) => void)[] = []
  const tile = effectScope()
  const { result } = await openForm(() => ({
    form: usePagePictures(),
    one: usePictures(() => new Promise((end) => ends.push(end))),
    other: tile.run(() => usePictures(() => Promise.resolve({ failed: '太大' }))),
  }))
  const { form, one, other } = result
  const waits = '请等待图片上传完成后操作'

  const picture = one.picked('a')
  one.pictures.value = [picture]
  const first = one.send(picture)
  expect(form.error()).toBe(waits)

  // A retry is under way, so the first attempt's failure is ignored.
  const second = one.send(picture)
  ends[0]?.({ failed: '断线' })
  await first
  expect(picture.state).toBe('sending')
  ends[1]?.({ url: '/a' })
  await second
  expect(picture).toMatchObject({ state: 'stored', stored: { url: '/a' } })
  expect(form.error()).toBeUndefined()

  const big = other!.picked('b')
  other!.pictures.value = [big]
  await other!.send(big)
  expect([form.error(), form.isSending()]).toEqual([waits, false])
  tile.stop()
  expect(form.error()).toBeUndefined()
})
