import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Answer } from '@/runtime/answer'
import type { Page } from '@/runtime/pages'
import { openForm } from '@/runtime/pages/page.fixture'
import { usePaging, useRecord } from '@/runtime/ui'
import { notice } from '@/runtime/ui/feedback'
import { useSubmit } from './submit'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

/** A store's page with a list of cars, and actions on both. */
async function openStore() {
  const sent: string[] = []
  const answers: ((answer: Answer<null>) => void)[] = []
  const ask = (what: string) => {
    sent.push(what)
    return new Promise<Answer<null>>((done) => answers.push(done))
  }
  const rows = vi.fn(async (): Promise<Answer<{ id: number }[]>> => ({ data: [{ id: 1 }, { id: 2 }] }))
  const info = vi.fn(async (): Promise<Answer<string>> => ({ data: 'store' }))
  const { page, result } = await openForm(() => {
    const cars = usePaging(rows)
    const store = useRecord(info)
    useRecord(async () => ({ data: 'visitors' }))
    const ofCars = { toast: '好了', event: () => void cars.reload() }
    return {
      cars,
      store,
      sell: useSubmit((id: number) => ask(`sell ${id}`), ofCars),
      drop: useSubmit((car: { id: number }) => ask(`drop ${car.id}`), ofCars),
      stage: useSubmit((stage: number) => ask(`stage ${stage}`), { event: () => void store.reload() }),
      save: useSubmit(() => ask('save'), { toast: '好了', event: () => void store.reload() }),
      code: useSubmit(() => ask('code'), { safeToRepeat: true }),
    }
  })
  await pass(0)
  return { page, result, sent, answers, rows, info }
}
type Store = Awaited<ReturnType<typeof openStore>>['result']

/** Simulates a tap in a car's row, or elsewhere on the page. */
function tap(page: Page, id?: number) {
  page.tapped = document.createElement('button')
  const row = document.createElement('div')
  if (id) row.dataset.row = `${id}`
  row.append(page.tapped)
  document.body.append(row)
}
const sell = (id: number) => (on: Store, page: Page) => (tap(page, id), on.sell.run(id))
const drop = (id: number) => (on: Store, page: Page) => (tap(page, id), on.drop.run({ id }))
const stage = (value: number) => (on: Store, page: Page) => (tap(page), on.stage.run(value))
const save = (on: Store, page: Page) => (tap(page), on.save.run())
const code = (on: Store, page: Page) => (tap(page), on.code.run())

test.each<
  [first: string, second: string, run: ((store: Store, page: Page) => void)[], becomes: 'goes' | 'waits' | 'is one']
>([
  ['a row', 'the same again', [sell(1), sell(1)], 'is one'],
  ['a row', 'the next row', [sell(1), sell(2)], 'goes'],
  ['a row', 'something else with it', [sell(1), drop(1)], 'waits'],
  ['a row', 'something else with the next', [sell(1), drop(2)], 'goes'],
  ['a save', 'the same again', [save, save], 'is one'],
  // The argument is a stage, not the id of a row.
  ['a stage', 'the next stage', [stage(1), stage(2)], 'waits'],
  ['a save', 'a row', [save, sell(1)], 'waits'],
  ['a row', 'a save', [sell(1), save], 'waits'],
  ['a save', 'a code', [save, code], 'goes'],
  ['a code', 'a save', [code, save], 'goes'],
])('after %s, %s %#', async (_first, _second, [first, second], becomes) => {
  const { page, result, sent, answers } = await openStore()
  first?.(result, page)
  await pass(500)
  second?.(result, page)
  await pass(0)
  expect(sent).toHaveLength(becomes === 'goes' ? 2 : 1)
  expect(notice.value?.kind === 'loading').toBe(becomes === 'waits')

  // The next tap ends the toast early.
  answers[0]?.({ data: null })
  await pass(10)
  expect(sent).toHaveLength(becomes === 'is one' ? 1 : 2)
})

test('the same action with other input is sent as well', async () => {
  const { page, result, sent, answers } = await openStore()
  const [view, name] = [document.createElement('div'), document.createElement('input')]
  view.className = 'page'
  view.append(name)
  document.body.append(view)
  save(result, page)
  await pass(500)
  name.value = '乙'
  save(result, page)
  answers[0]?.({ data: null })
  await pass(10)
  expect(sent).toEqual(['save', 'save'])
})

test('a queued action is cancelled if its button has changed', async () => {
  const { page, result, sent, answers } = await openStore()
  const button = document.createElement('button')
  button.textContent = '支付100元'
  document.body.append(button)
  page.tapped = button
  result.save.run()
  await pass(500)
  result.stage.run(2)
  button.textContent = '支付200元'
  answers[0]?.({ data: null })
  await pass(10)
  expect([sent, notice.value?.title]).toEqual([['save'], '内容已更新，请核对后再操作'])
})

test('a list that fails to reload blocks only its own rows', async () => {
  const { page, result, sent, answers, rows } = await openStore()
  rows.mockResolvedValue({ failed: '网络连接失败' })
  sell(1)(result, page)
  answers[0]?.({ data: null })
  await pass(2000)
  sell(1)(result, page)
  await pass(0)
  expect([sent, notice.value?.title]).toEqual([['sell 1'], '网络连接失败'])
  save(result, page)
  expect(sent).toEqual(['sell 1', 'save'])
})

test('an action reloads an outdated record first, even beside a current one', async () => {
  const { page, result, sent, info } = await openStore()
  info.mockResolvedValue({ failed: '网络连接失败' })
  await result.store.reload()
  save(result, page)
  await pass(0)
  expect([sent, info.mock.calls.length]).toEqual([[], 3])
  info.mockResolvedValue({ data: 'store' })
  save(result, page)
  await pass(10)
  expect([sent, info.mock.calls.length]).toEqual([['save'], 4])
})

test('an action on a row waits while its list reloads', async () => {
  const { page, result, sent, rows } = await openStore()
  let answer = (_rows: Answer<{ id: number }[]>) => {}
  rows.mockReturnValue(new Promise((done) => (answer = done)))
  void result.cars.restart()
  sell(1)(result, page)
  await pass(0)
  expect([sent, notice.value?.kind]).toEqual([[], 'loading'])
  answer({ data: [{ id: 1 }] })
  await pass(10)
  expect(sent).toEqual(['sell 1'])
})

test("a double tap on a toggle doesn't undo it", async () => {
  const { page, result, sent, answers } = await openStore()
  stage(1)(result, page)
  answers[0]?.({ data: null })
  await pass(100)
  result.stage.run(0)
  await pass(400)
  expect(sent).toEqual(['stage 1'])
  result.stage.run(0)
  expect(sent).toEqual(['stage 1', 'stage 0'])
})
