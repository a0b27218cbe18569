import { expect, test, vi } from 'vitest'
import { tapLater } from './early-taps'
import { cover } from './feedback'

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
