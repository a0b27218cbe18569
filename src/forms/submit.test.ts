import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp, reactive } from 'vue'
import type { Answer } from '@/runtime/answer'
import { onEvent } from '@/runtime/bus'
import { currentRoute, goBack, pushPage, useRestored } from '@/runtime/pages'
import { pageKey } from '@/runtime/pages/page'
import { openForm } from '@/runtime/pages/page.fixture'
import { useRecord } from '@/runtime/ui'
import { modals, notice } from '@/runtime/ui/feedback'
import { useLeaveGuard, useSensitiveForm } from './draft'
import { useSubmit } from './submit'

declare module '@/runtime/bus' {
  interface BusEvents {
    recordSaved: object
  }
}

const saved: Answer<{ id: number }> = { data: { id: 7 } }
const listener = vi.fn()
onEvent('recordSaved', listener)

beforeEach(() => {
  vi.useFakeTimers()
  listener.mockClear()
})
afterEach(() => void vi.useRealTimers())

async function openSave(act: () => Promise<Answer<{ id: number }> | void> | void, options = {}) {
  const run = vi.fn(act)
  const { result: save } = await openForm(() =>
    useSubmit(run, { toast: '保存成功', event: 'recordSaved', leave: 1, ...options }),
  )
  return { save, run }
}
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

test('a double tap saves once; the page closes after the toast', async () => {
  const { save, run } = await openSave(async () => saved)
  save.run()
  save.run()
  await pass(1499)
  save.run()
  expect([run.mock.calls.length, save.busy, notice.value?.title]).toEqual([1, true, '保存成功'])
  expect([currentRoute(), listener.mock.calls.length]).toEqual(['/pages/form', 0])
  await pass(1)
  expect([currentRoute(), listener.mock.calls.length]).toEqual(['/pages/list', 1])
})

test('a refused form shows the reason and can be sent again', async () => {
  const { save, run } = await openSave(async () => ({ failed: '手机号已存在' }))
  save.run()
  await pass(0)
  expect(notice.value?.title).toBe('手机号已存在')
  save.run()
  await pass(5000)
  expect([run.mock.calls.length, currentRoute(), listener.mock.calls.length]).toEqual([2, '/pages/form', 0])
})

test('leaving during the toast refreshes the list and closes no further page', async () => {
  const { save } = await openSave(async () => saved)
  save.run()
  await pass(100)
  goBack()
  expect(listener).toHaveBeenCalledTimes(1)
  await pushPage('/pages/detail')
  await pass(5000)
  expect([currentRoute(), listener.mock.calls.length]).toEqual(['/pages/detail', 1])
})

test('a page opened during the toast stays; the sent form closes once it is visible again', async () => {
  const { save } = await openSave(async () => saved)
  save.run()
  await pass(100)
  await pushPage('/pages/detail')
  await pass(5000)
  expect(currentRoute()).toBe('/pages/detail')
  goBack()
  await pass(500)
  expect(currentRoute()).toBe('/pages/list')
})

test('a failed check shows its message and sends nothing; after a correction the next tap sends', async () => {
  const check = vi.fn(() => '请输入客户姓名')
  const { save, run } = await openSave(async () => saved, { check })
  save.run()
  expect([notice.value?.title, save.busy, run.mock.calls.length]).toEqual(['请输入客户姓名', false, 0])
  check.mockReturnValue('')
  await pass(0)
  save.run()
  expect(run).toHaveBeenCalledTimes(1)
})

test('blocks a repeated payment until the order has been reloaded', async () => {
  const pay = vi.fn(async () => saved)
  const read = vi.fn(async (): Promise<Answer<string>> => ({ data: 'unpaid' }))
  const { result } = await openForm(() => {
    const order = useRecord(read)
    return useSubmit(pay, { toast: '支付成功', event: () => void order.reload() })
  })
  await pass(0)
  let respond = (_: Answer<string>) => {}
  read.mockImplementationOnce(() => new Promise((resolve) => (respond = resolve)))
  result.run()
  for (const ms of [100, 1500, 5000]) {
    await pass(ms)
    result.run()
  }
  respond({ failed: '网络连接失败' })
  await pass(0)
  // The page still shows the old order, and reloading fails.
  read.mockResolvedValueOnce({ failed: '网络连接失败' })
  result.run()
  await pass(0)
  expect([pay.mock.calls.length, read.mock.calls.length]).toEqual([1, 3])
  // The order reloads and is still unpaid.
  result.run()
  await pass(0)
  expect(pay).toHaveBeenCalledTimes(2)
})

test('repeating a request with a lost answer asks first, unless it is harmless', async () => {
  const lost = async (): Promise<Answer<{ id: number }>> => ({ failed: '请求超时', unconfirmed: 'unsafeToRepeat' })
  const { save, run } = await openSave(lost)
  save.run()
  await pass(0)
  for (const answer of ['cancel', 'confirm'] as const) {
    save.run()
    await pass(0)
    expect(modals[0]?.options.content).toContain('上次提交没有收到回复')
    modals[0]?.answer(answer)
    await pass(0)
  }
  expect(run).toHaveBeenCalledTimes(2)

  const { save: ask, run: asked } = await openSave(lost, { safeToRepeat: true })
  ask.run()
  await pass(0)
  ask.run()
  expect([asked.mock.calls.length, modals.length]).toEqual([2, 0])
})

test('a lost answer reloads the record; deleted records stay visible and forms keep their input', async () => {
  const answers: Answer<string>[] = [{ data: 'open' }, { failed: '数据不存在或已被删除' }, { data: 'paid' }]
  const onLoad = vi.fn()
  const { result } = await openForm(() => ({
    order: useRecord(async () => answers.shift() ?? { failed: '' }, { onLoad }),
    pay: useSubmit(async () => ({ failed: '请求超时', unconfirmed: 'safeToRepeat' })),
  }))
  for (const record of ['open', 'open', 'paid']) {
    await pass(0)
    expect(result.order).toMatchObject({ record, failed: '', stale: false })
    result.pay.run()
  }
  expect(onLoad).toHaveBeenCalledOnce()
})

test('a record found by `findExisting` turns a lost answer into a success, also before a retry', async () => {
  const findExisting = vi.fn(async (): Promise<Answer<{ id: number } | undefined>> => ({ failed: '网络连接失败' }))
  const onDone = vi.fn()
  const { save, run } = await openSave(async () => ({ failed: '请求超时', unconfirmed: 'unsafeToRepeat' }), {
    findExisting,
    onDone,
  })
  save.run()
  await pass(0)
  save.run()
  await pass(0)
  expect([run.mock.calls.length, findExisting.mock.calls.length, onDone.mock.calls.length]).toEqual([1, 2, 0])
  // The record is not on the server: a retry asks first.
  findExisting.mockResolvedValueOnce({ data: undefined })
  save.run()
  await pass(0)
  modals[0]?.answer('cancel')
  await pass(0)
  findExisting.mockResolvedValue(saved)
  save.run()
  await pass(0)
  expect([run.mock.calls.length, onDone.mock.calls]).toEqual([1, [[saved.data, []]]])
})

test('asks about a retry only while the page is visible', async () => {
  let respond = (_answer: Answer<undefined>) => {}
  const findExisting = () => new Promise<Answer<undefined>>((done) => (respond = done))
  const { save } = await openSave(async () => ({ failed: '请求超时', unconfirmed: 'unsafeToRepeat' }), { findExisting })
  save.run()
  await pass(0)
  respond({ data: undefined })
  await pass(0)
  save.run()
  await pushPage('/pages/detail')
  respond({ data: undefined })
  await pass(0)
  expect(modals).toHaveLength(0)
  goBack()
  await pass(0)
  expect(modals).toHaveLength(1)
  modals[0]?.answer('cancel')
})

test('blocks typing while a form is being sent, not after a refusal', async () => {
  const answers: Answer<{ id: number }>[] = [{ failed: '网络异常' }, saved]
  const field = document.createElement('input')
  document.body.append(field)
  const type = () => {
    field.blur()
    field.focus()
    return document.activeElement === field
  }
  const { result: save } = await openForm(() => {
    useLeaveGuard(reactive({ name: '' }))
    return useSubmit(async () => answers.shift(), { toast: '保存成功', leave: 1 })
  })
  expect(type()).toBe(true)
  save.run()
  expect([document.activeElement === field, type()]).toEqual([false, false])
  await pass(0)
  expect(type()).toBe(true)
  save.run()
  void pushPage('/pages/list')
  await pass(500)
  expect(type()).toBe(true)
  goBack()
  await pass(500)
  expect([currentRoute(), type()]).toEqual(['/pages/form', false])
  await pass(500)
  expect([currentRoute(), type()]).toEqual(['/pages/list', true])
  // While the list reloads, the next remark can be typed.
  const { result: remark } = await openForm(() => {
    useLeaveGuard(reactive({ remark: '' }))
    return useSubmit(async () => saved, { leave: () => new Promise(() => {}) })
  })
  remark.run()
  expect(type()).toBe(false)
  await pass(0)
  expect(type()).toBe(true)
  field.remove()
})

test.each([
  ['a form', (form: object) => useRestored('form', form), 1],
  ['identity papers', useSensitiveForm, () => {}],
])('a reload during the toast does not restore the sent input: %s', async (_what, use, leave) => {
  const form = reactive({ name: '' })
  const { result: save, page } = await openForm(() => {
    use(form)
    return useSubmit(async () => saved, { toast: '添加成功', leave })
  })
  form.name = '试驾部'
  save.run()
  await pass(100)
  window.dispatchEvent(new Event('pagehide'))
  const again = reactive({ name: '' })
  const view = createApp({ render: () => null }).provide(pageKey, page)
  view.runWithContext(() => use(again))
  expect(again.name).toBe('')
})

test('a closed page sends nothing', async () => {
  const { save, run } = await openSave(async () => saved)
  goBack()
  save.run()
  expect(run).not.toHaveBeenCalled()
})

test('shows why the server refuses, with a default message', async () => {
  const refusals = ['该手机号已存在', '']
  const { save } = await openSave(async () => ({ failed: refusals.shift() ?? '' }))
  save.run()
  await pass(0)
  expect(notice.value?.title).toBe('该手机号已存在')
  save.run()
  await pass(0)
  expect(notice.value?.title).toBe('操作失败')
})
