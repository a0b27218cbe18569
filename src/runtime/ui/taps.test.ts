import { expect, test, vi } from 'vitest'
import { openLayer } from '../pages/layers'
import { openForm } from '../pages/page.fixture'
import { coverPage, notice } from './feedback'
import { usePaging } from './paging'
import { CHANGED } from './taps'

/** Adds a button and a spy for its taps. */
function button(name: string, box: Element = document.body) {
  const made = document.createElement('button')
  const tapped = vi.fn()
  made.textContent = name
  made.addEventListener('click', tapped)
  box.append(made)
  return { made, tapped }
}
let closeDialog = () => {}
const rendered = () => new Promise((done) => setTimeout(done))

test.each<[what: string, change: (first: HTMLElement, second: HTMLElement) => HTMLElement, counts: boolean]>([
  ['another button', (_first, second) => second, true],
  ['the button that has caused it', (first) => first, false],
  [
    'a button whose text then changes',
    (_first, second) => (setTimeout(() => (second.textContent = '拒绝')), second),
    false,
  ],
  ['a button that is then removed', (_first, second) => (setTimeout(() => second.remove()), second), false],
  ['a button below a dialog that closes', (_first, second) => (closeDialog(), second), false],
])('below a loading indicator, a tap on %s', async (_what, change, counts) => {
  const [first, second] = [button('提交'), button('同意')]
  closeDialog = openLayer(() => {})
  first.made.click()
  const uncover = coverPage()
  const hit = change(first.made, second.made)
  document.elementsFromPoint = () => [hit]
  const drawnCover = document.createElement('div')
  drawnCover.dataset.cover = ''
  document.body.append(drawnCover)
  for (let tap = 0; tap < 2; tap++) drawnCover.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1 }))
  await rendered()
  expect(second.tapped).not.toHaveBeenCalled()
  uncover()
  await rendered()
  expect([first.tapped.mock.calls.length, second.tapped.mock.calls.length]).toEqual([1, counts ? 1 : 0])
})

test.each<[what: string, change: (button: HTMLElement) => void, counts: boolean, message: string | undefined]>([
  ['an unchanged button', () => {}, true, undefined],
  ['a button that is then removed', (button) => button.remove(), false, CHANGED],
  ['a button whose text then changes', (button) => (button.textContent = '上架'), false, CHANGED],
])('while other rows are loading, a tap on %s', async (_what, change, counts, message) => {
  let respond = () => {}
  const request = () => new Promise<{ data: object[] }>((done) => (respond = () => done({ data: [{ id: 1 }] })))
  const { result: cars } = await openForm(() => usePaging(request))
  await rendered()
  respond()
  await rendered()
  void cars.restart()
  document.body.innerHTML = '<div class="page"><div aria-busy="true"></div></div>'
  const { made, tapped } = button('下架', document.querySelector('[aria-busy]')!)
  made.click()
  await rendered()
  expect(tapped).not.toHaveBeenCalled()
  change(made)
  respond()
  await rendered()
  expect([tapped.mock.calls.length, notice.value?.title]).toEqual([counts ? 1 : 0, message])
})
