import { expect, test, vi } from 'vitest'
import { shallowReactive } from 'vue'
import { relaunch, setRoutes } from '@/runtime/pages'
import { CHANGED, holdRowTap, tapLater } from './early-taps'
import { cover, notice } from './feedback'

/** A button that counts its taps, where the finger falls. */
function button(name: string) {
  const made = document.createElement('button')
  const tapped = vi.fn()
  made.textContent = name
  made.addEventListener('click', tapped)
  document.body.append(made)
  return { made, tapped }
}
const drawn = () => new Promise((done) => setTimeout(done))

test.each<[what: string, change: (first: HTMLElement, second: HTMLElement) => HTMLElement, counts: boolean]>([
  ['another button', (_first, second) => second, true],
  ['the one that is being waited for', (first) => first, false],
  [
    'what then says something else',
    (_first, second) => (setTimeout(() => (second.textContent = '拒绝')), second),
    false,
  ],
  ['what is gone then', (_first, second) => (setTimeout(() => second.remove()), second), false],
  ['what lies under a question that closes', (first, second) => (first.remove(), second), false],
])('under a cover, a tap on %s', async (_what, change, counts) => {
  const [first, second] = [button('提交'), button('同意')]
  first.made.click()
  const uncover = cover()
  const hit = change(first.made, second.made)
  document.elementsFromPoint = () => [hit]
  for (let tap = 0; tap < 2; tap++) void tapLater(new MouseEvent('click'))
  await drawn()
  expect(second.tapped).not.toHaveBeenCalled()
  uncover()
  await drawn()
  expect([first.tapped.mock.calls.length, second.tapped.mock.calls.length]).toEqual([1, counts ? 1 : 0])
})

test.each<[what: string, change: (button: HTMLElement) => void, counts: boolean, says: string | undefined]>([
  ['a row that is still there', () => {}, true, undefined],
  ['one that is gone', (button) => button.remove(), false, CHANGED],
  ['one that says something else', (button) => (button.textContent = '上架'), false, CHANGED],
])('while other rows are being read, a tap on %s', async (_what, change, counts, says) => {
  const path = '/pages/cars'
  const missing = () => Promise.reject<never>()
  setRoutes({ routes: [{ path, meta: {}, window: {} }], views: {}, entry: path, missing })
  await relaunch(path)
  const rows = shallowReactive({ stale: true, failed: '' })
  const { made, tapped } = button('下架')
  const list = document.createElement('div')
  list.append(made)
  document.body.append(list)
  list.addEventListener('click', (event) => holdRowTap(event, rows), { capture: true })
  made.click()
  await drawn()
  expect(tapped).not.toHaveBeenCalled()
  change(made)
  rows.stale = false
  await drawn()
  expect([tapped.mock.calls.length, notice.value?.title]).toEqual([counts ? 1 : 0, says])
})
