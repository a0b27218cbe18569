import { expect, test, vi } from 'vitest'
import { notice } from './feedback'
import { withBusyButton } from './busy-button'
import './taps'

const sign = () => notice.value?.kind

test('what was tapped stays pressed until the answer, and takes no second tap', async () => {
  vi.useFakeTimers()
  document.body.innerHTML = '<button><i></i></button>'
  const button = document.querySelector('button')!
  let answer = () => {}
  const open = vi.fn(() => void withBusyButton(new Promise<void>((done) => (answer = done))))
  button.addEventListener('click', open)
  const tap = () => button.firstElementChild?.dispatchEvent(new MouseEvent('click', { bubbles: true }))

  tap()
  tap()
  expect(open).toHaveBeenCalledOnce()
  expect(button.getAttribute('aria-busy')).toBe('true')
  vi.advanceTimersByTime(1000)
  expect(sign()).toBeUndefined()
  vi.advanceTimersByTime(1000)
  expect(sign()).toBe('loading')

  answer()
  await vi.advanceTimersByTimeAsync(0)
  expect([button.hasAttribute('aria-busy'), sign()]).toEqual([false, undefined])
  tap()
  expect(open).toHaveBeenCalledTimes(2)
  answer()
  await vi.advanceTimersByTimeAsync(0)
})

test('without a tap a word says soon that something is coming', async () => {
  notice.value = undefined
  const coming = withBusyButton(new Promise((done) => setTimeout(done, 700)))
  vi.advanceTimersByTime(650)
  expect(sign()).toBe('loading')
  vi.advanceTimersByTime(100)
  await coming
  expect(sign()).toBeUndefined()
})
