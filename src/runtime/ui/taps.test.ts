import { expect, test, vi } from 'vitest'
import { openLayer } from '../pages/layers'
import { openForm } from '../pages/page.fixture'
import { coverPage, notice } from './feedback'
import { usePaging } from './paging'
import { CHANGED } from './taps'

/** A button that counts its taps, where the finger falls. */
function button(name: string, box: Element = document.body) {
  const made = document.createElement('button')
  const tapped = vi.fn()
  made.textContent = name
  made.addEventListener('click', tapped)
  box.append(made)
  return { made, tapped }
}
let closeQuestion = () => {}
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
  ['what lies under a question that closes', (_first, second) => (closeQuestion(), second), false],
])('under a cover, a tap on %s', async (_what, change, counts) => {
  const [first, second] = [button('提交'), button('同意')]
  closeQuestion = openLayer(() => {})
  first.made.click()
  const uncover = coverPage()
  const hit = change(first.made, second.made)
  document.elementsFromPoint = () => [hit]
  const drawnCover = document.createElement('div')
  drawnCover.dataset.cover = ''
  document.body.append(drawnCover)
  for (let tap = 0; tap < 2; tap++) drawnCover.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1 }))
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
  let answer = () => {}
  const ask = () => new Promise<{ data: object[] }>((done) => (answer = () => done({ data: [{ id: 1 }] })))
  const { made: cars } = await openForm(() => usePaging(ask))
  await drawn()
  answer()
  await drawn()
  void cars.restart()
  document.body.innerHTML = '<div class="page"><div aria-busy="true"></div></div>'
  const { made, tapped } = button('下架', document.querySelector('[aria-busy]')!)
  made.click()
  await drawn()
  expect(tapped).not.toHaveBeenCalled()
  change(made)
  answer()
  await drawn()
  expect([tapped.mock.calls.length, notice.value?.title]).toEqual([counts ? 1 : 0, says])
})
