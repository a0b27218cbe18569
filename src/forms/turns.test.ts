import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Answer } from '@/runtime/answer'
import type { Page } from '@/runtime/pages'
import { usePaging, useRecord } from '@/runtime/ui'
import { notice } from '@/runtime/ui/feedback'
import { openForm } from './page.fixture'
import { useSubmit } from './submit'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

/** A store's record over the list of its cars, and what can be done with both. */
async function openStore() {
  const sent: string[] = []
  const answers: ((answer: Answer<null>) => void)[] = []
  const ask = (what: string) => {
    sent.push(what)
    return new Promise<Answer<null>>((done) => answers.push(done))
  }
  const rows = vi.fn(async (): Promise<Answer<{ id: number }[]>> => ({ data: [{ id: 1 }, { id: 2 }] }))
  const { page, made } = await openForm(() => {
    const cars = usePaging(rows)
    const store = useRecord(async () => ({ data: 'store' }))
    const ofCars = { toast: '好了', event: () => void cars.reload() }
    return {
      sell: useSubmit((id: number) => ask(`sell ${id}`), ofCars),
      drop: useSubmit((car: { id: number }) => ask(`drop ${car.id}`), ofCars),
      // A sheet keeps the row whose button has opened it.
      refuse: useSubmit(() => ask('refuse'), ofCars),
      stage: useSubmit((stage: number) => ask(`stage ${stage}`), { event: () => void store.reload() }),
      save: useSubmit(() => ask('save'), { toast: '好了', event: () => void store.reload() }),
      code: useSubmit(() => ask('code'), { harmless: true }),
    }
  })
  await pass(0)
  return { page, made, sent, answers, rows }
}
type Store = Awaited<ReturnType<typeof openStore>>['made']

const inRow = (page: Page, id: number) => {
  const row = document.createElement('div')
  row.dataset.row = `${id}`
  document.body.append(row)
  page.tapped = row
}

test.each<
  [first: string, second: string, run: ((store: Store, page: Page) => void)[], becomes: 'goes' | 'waits' | 'is one']
>([
  ['a row', 'the same again', [(on) => on.sell.run(1), (on) => on.sell.run(1)], 'is one'],
  ['a row', 'the next row', [(on) => on.sell.run(1), (on) => on.sell.run(2)], 'goes'],
  ['a row', 'something else with it', [(on) => on.sell.run(1), (on) => on.drop.run({ id: 1 })], 'waits'],
  ['a row', 'something else with the next', [(on) => on.sell.run(1), (on) => on.drop.run({ id: 2 })], 'goes'],
  [
    'the sheet of a row',
    'that of the next',
    [(on, page) => (inRow(page, 1), on.refuse.run()), (on, page) => (inRow(page, 2), on.refuse.run())],
    'goes',
  ],
  ['a save', 'the same again', [(on) => on.save.run(), (on) => on.save.run()], 'is one'],
  ['a stage', 'the next stage', [(on) => on.stage.run(1), (on) => on.stage.run(3)], 'waits'],
  ['a save', 'a row', [(on) => on.save.run(), (on) => on.sell.run(1)], 'waits'],
  ['a row', 'a save', [(on) => on.sell.run(1), (on) => on.save.run()], 'waits'],
  ['a save', 'a code', [(on) => on.save.run(), (on) => on.code.run()], 'goes'],
  ['a code', 'a save', [(on) => on.code.run(), (on) => on.save.run()], 'goes'],
])('after %s, %s %#', async (_first, _second, [first, second], becomes) => {
  const { page, made, sent, answers } = await openStore()
  first?.(made, page)
  await pass(500)
  second?.(made, page)
  await pass(0)
  expect(sent).toHaveLength(becomes === 'goes' ? 2 : 1)
  expect(notice.value?.kind === 'loading').toBe(becomes === 'waits')

  // Whoever taps on has read the toast.
  answers[0]?.({ data: null })
  await pass(10)
  expect(sent).toHaveLength(becomes === 'is one' ? 1 : 2)
})

test('what waited says so when the thing that was tapped has changed', async () => {
  const { page, made, sent, answers } = await openStore()
  const button = document.createElement('button')
  button.textContent = '支付100元'
  document.body.append(button)
  page.tapped = button
  made.save.run()
  await pass(500)
  made.stage.run(2)
  button.textContent = '支付200元'
  answers[0]?.({ data: null })
  await pass(10)
  expect([sent, notice.value?.title]).toEqual([['save'], '内容已更新，请核对后再操作'])
})

test('a list that does not come holds up its own rows alone', async () => {
  const { made, sent, answers, rows } = await openStore()
  rows.mockResolvedValue({ failed: '网络连接失败' })
  made.sell.run(1)
  answers[0]?.({ data: null })
  await pass(2000)
  made.sell.run(1)
  await pass(0)
  expect([sent, notice.value?.title]).toEqual([['sell 1'], '网络连接失败'])
  made.save.run()
  expect(sent).toEqual(['sell 1', 'save'])
})
