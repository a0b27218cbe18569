import { expect, test, vi } from 'vitest'
import type { Answer } from '../answer'
import { notice } from './feedback'
import { useRecord } from './record'

const settled = () => new Promise((resolve) => setTimeout(resolve))

test('a record loads or shows an error, and stays if a reload fails', async () => {
  const car = { name: '山行', price: 12 }
  let reply: Answer<typeof car> = { failed: '网络不可用' }
  const onLoad = vi.fn()
  const loaded = useRecord(async () => reply, { onLoad })
  expect(loaded).toMatchObject({ loading: true, answered: false })
  await settled()
  expect(loaded).toMatchObject({ record: undefined, failed: '网络不可用', loading: false, answered: true })

  reply = { data: car }
  await loaded.reload()
  expect(loaded).toMatchObject({ record: car, failed: '' })
  expect(onLoad.mock.calls).toEqual([[car]])

  loaded.patch({ price: 10 })
  reply = { failed: '' }
  await loaded.reload()
  expect(loaded).toMatchObject({ record: { name: '山行', price: 10 }, failed: '加载失败' })
  expect(notice.value?.title).toBe('加载失败')

  // The car doesn't match the new search.
  await loaded.restart()
  expect(loaded).toMatchObject({ record: undefined, failed: '加载失败' })
})

test('late responses to older requests are ignored', async () => {
  const answers: ((reply: Answer<string>) => void)[] = []
  const onLoad = vi.fn()
  const loaded = useRecord<string>(() => new Promise((resolve) => answers.push(resolve)), { onLoad })
  await settled()
  const reloaded = loaded.reload()
  await settled()
  answers[1]?.({ data: 'new' })
  await reloaded
  answers[0]?.({ data: 'old' })
  await settled()
  expect(loaded.record).toBe('new')
  expect(onLoad.mock.calls).toEqual([['new']])
})

test('two taps send one request', async () => {
  const ask = vi.fn(async () => ({ data: 'car' }))
  const loaded = useRecord(ask, { lazy: true })
  await Promise.all([loaded.reload(), loaded.reload()])
  expect(ask).toHaveBeenCalledOnce()
  expect(loaded).toMatchObject({ record: 'car', loading: false })
})
