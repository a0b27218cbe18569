import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Answer } from '@/runtime/answer'
import { onEvent } from '@/runtime/bus'
import { currentRoute, pressBack, pushPage, useRestored } from '@/runtime/pages'
import { openForm } from '@/runtime/pages/page.fixture'
import { usePaging } from '@/runtime/ui'
import { modals, notice } from '@/runtime/ui/feedback'
import { connectSession, session } from '@/utils/session'
import { useSubmit } from './submit'

declare module '@/runtime/bus' {
  interface BusEvents {
    orderChanged: object
  }
}

const listener = vi.fn()
onEvent('orderChanged', listener)
beforeEach(() => {
  vi.useFakeTimers()
  listener.mockClear()
  modals.splice(0)
})
afterEach(() => void vi.useRealTimers())
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

const done: Answer<null> = { data: null }
const lost: Answer<null> = { failed: '网络连接失败', unconfirmed: 'unsafeToRepeat' }

/** An order with a list of payments. Each request gets the next of `answers`. */
async function openOrder(options = {}) {
  const answers: (Answer<null> | undefined)[] = []
  const act = vi.fn(async () => answers.shift())
  const { result } = await openForm(() => {
    usePaging(async () => ({ data: [{ id: 1 }, { id: 2 }] }))
    return {
      save: useSubmit(() => act(), options),
      close: useSubmit(() => act()),
      pay: useSubmit((_id: number) => act()),
    }
  })
  await pass(0)
  return { ...result, act, answers }
}
type Order = Awaited<ReturnType<typeof openOrder>>

test.each<[string, Answer<null> | undefined, (order: Order) => void, asks: boolean]>([
  ['success', done, ({ save }) => save.run(), false],
  ['no request', undefined, ({ save }) => save.run(), true],
  ['refusal', { failed: '请输入姓名' }, ({ save }) => save.run(), true],
  ['success of another action', done, ({ close }) => close.run(), true],
])('only a later success of the same action settles a lost answer: %s', async (_what, answer, next, asks) => {
  const order = await openOrder()
  order.answers.push(lost, answer, done)
  order.save.run()
  await pass(500)
  next(order)
  modals[0]?.answer('confirm')
  await pass(500)
  expect(order.act).toHaveBeenCalledTimes(2)
  order.save.run()
  await pass(0)
  expect(modals).toHaveLength(asks ? 1 : 0)
})

test('a lost answer makes only the retry of that payment ask', async () => {
  const order = await openOrder()
  order.answers.push(lost, done)
  order.pay.run(1)
  await pass(500)
  order.pay.run(2)
  await pass(0)
  expect([order.act.mock.calls.length, modals.length]).toEqual([2, 0])
  order.pay.run(1)
  expect(modals).toHaveLength(1)
})

test('a lost answer sends the event and stays on the page', async () => {
  const { save, answers } = await openOrder({ toast: '删除成功', event: 'orderChanged', leave: 1 })
  answers.push({ failed: '网络连接失败', unconfirmed: 'safeToRepeat' })
  save.run()
  await pass(2000)
  expect([listener.mock.calls.length, currentRoute()]).toEqual([1, '/pages/form'])
})

test.each<[string, Answer<null>, goes: string]>([
  ['a refusal stays on the page', { failed: '请输入姓名' }, '/pages/form'],
  ['a success closes it', done, '/pages/list'],
])('back during a request waits for the answer: %s', async (_how, answer, goes) => {
  const leave = () => void pushPage('/pages/detail')
  let respond = (_: Answer<null>) => {}
  const { result: save } = await openForm(() => {
    useRestored('form', { name: '' })
    return useSubmit(() => new Promise<Answer<null>>((resolve) => (respond = resolve)), { leave })
  })
  save.run()
  pressBack()
  expect([currentRoute(), notice.value?.kind]).toEqual(['/pages/form', 'loading'])
  respond(answer)
  await pass(0)
  expect(currentRoute()).toBe(goes)
})

test.each([
  ['a form at the second press', true, 2],
  ['other pages at the first press', false, 1],
])('back closes %s before the answer arrives', async (_from, hasForm, presses) => {
  const { result: save } = await openForm(() => {
    if (hasForm) useRestored('form', { name: '' })
    return useSubmit(() => new Promise<Answer<null>>(() => {}))
  })
  save.run()
  for (let press = 0; press < presses; press++) {
    expect(currentRoute()).toBe('/pages/form')
    pressBack()
  }
  expect(currentRoute()).toBe('/pages/list')
})

test('ignores an answer that arrives after another user has signed in', async () => {
  const { account } = session
  const onDone = vi.fn()
  let id = 1
  connectSession({ account: () => ({ id }) as ReturnType<typeof account> })
  const { save, answers } = await openOrder({ onDone, event: 'orderChanged' })
  answers.push(done)
  save.run()
  id = 2
  await pass(2000)
  connectSession({ account })
  expect([onDone.mock.calls.length, listener.mock.calls.length]).toEqual([0, 0])
})
