import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Answer } from '@/runtime/answer'
import { onEvent } from '@/runtime/bus'
import { currentRoute, pressBack, pushPage, useRestored } from '@/runtime/pages'
import { usePaging } from '@/runtime/ui'
import { modals, notice } from '@/runtime/ui/feedback'
import { connectSession, session } from '@/utils/session'
import { openForm } from '@/runtime/pages/page.fixture'
import { useSubmit } from './submit'

declare module '@/runtime/bus' {
  interface BusEvents {
    orderChanged: object
  }
}

const told = vi.fn()
onEvent('orderChanged', told)
beforeEach(() => {
  vi.useFakeTimers()
  told.mockClear()
  modals.splice(0)
})
afterEach(() => void vi.useRealTimers())
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

const done: Answer<null> = { data: null }
const lost: Answer<null> = { failed: '网络连接失败', lost: 'twice' }

/** An order over a list of its payments; each call gets the next of the planned answers. */
async function openOrder(options = {}) {
  const answers: (Answer<null> | undefined)[] = []
  const act = vi.fn(async () => answers.shift())
  const { made } = await openForm(() => {
    usePaging(async () => ({ data: [{ id: 1 }, { id: 2 }] }))
    return {
      save: useSubmit(() => act(), options),
      close: useSubmit(() => act()),
      pay: useSubmit((_id: number) => act()),
    }
  })
  await pass(0)
  return { ...made, act, answers }
}
type Order = Awaited<ReturnType<typeof openOrder>>

test.each<[string, Answer<null> | undefined, (order: Order) => void, asks: boolean]>([
  ['itself', done, ({ save }) => save.run(), false],
  ['itself, which ended without a call', undefined, ({ save }) => save.run(), true],
  ['itself, which was refused', { failed: '请输入姓名' }, ({ save }) => save.run(), true],
  ['something else', done, ({ close }) => close.run(), true],
])('a lost answer is made up for by an answer to %s: %#', async (_what, answer, next, asks) => {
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

test('of two payments only the one without an answer asks', async () => {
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

test('after a lost answer the others hear of it, and the page stays', async () => {
  const { save, answers } = await openOrder({ toast: '删除成功', event: 'orderChanged', leave: 1 })
  answers.push({ failed: '网络连接失败', lost: 'harmless' })
  save.run()
  await pass(2000)
  expect([told.mock.calls.length, currentRoute()]).toEqual([1, '/pages/form'])
})

test.each<[string, Answer<null>, goes: string]>([
  ['refused', { failed: '请输入姓名' }, '/pages/form'],
  ['done, and is led nowhere', done, '/pages/list'],
])('who leaves while it is being sent waits until it is %s', async (_how, answer, goes) => {
  const leave = () => void pushPage('/pages/detail')
  let come = (_: Answer<null>) => {}
  const { made: save } = await openForm(() => {
    useRestored('form', { name: '' })
    return useSubmit(() => new Promise<Answer<null>>((resolve) => (come = resolve)), { leave })
  })
  save.run()
  pressBack()
  expect([currentRoute(), notice.value?.kind]).toEqual(['/pages/form', 'loading'])
  come(answer)
  await pass(0)
  expect(currentRoute()).toBe(goes)
})

test.each([
  ['a form, who insists', true, 2],
  ['a page without one, everybody', false, 1],
])('from %s may go before the answer is there', async (_from, hasForm, presses) => {
  const { made: save } = await openForm(() => {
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

test('an answer for somebody who has signed out does nothing for the next person', async () => {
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
  expect([onDone.mock.calls.length, told.mock.calls.length]).toEqual([0, 0])
})
