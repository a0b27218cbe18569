import { expect, test, vi } from 'vitest'
import { withBusyButton } from './busy-button'
import { notice } from './feedback'
import './taps'

const shownNotice = () => notice.value?.kind

test('a tapped button is busy until the response, and ignores a second tap', async () => {
  vi.useFakeTimers()
  document.body.innerHTML = '<button><i></i></button>'
  const button = document.querySelector('button')!
  let respond = () => {}
  const open = vi.fn(() => void withBusyButton(new Promise<void>((done) => (respond = done))))
  button.addEventListener('click', open)
  const tap = () => button.firstElementChild?.dispatchEvent(new MouseEvent('click', { bubbles: true }))

  tap()
  tap()
  expect(open).toHaveBeenCalledOnce()
  expect(button.getAttribute('aria-busy')).toBe('true')
  vi.advanceTimersByTime(1000)
  expect(shownNotice()).toBeUndefined()
  vi.advanceTimersByTime(1000)
  expect(shownNotice()).toBe('loading')

  respond()
  await vi.advanceTimersByTimeAsync(0)
  expect([button.hasAttribute('aria-busy'), shownNotice()]).toEqual([false, undefined])
  tap()
  expect(open).toHaveBeenCalledTimes(2)
  respond()
  await vi.advanceTimersByTimeAsync(0)
})

test('without a tapped button, a loading indicator appears soon', async () => {
  notice.value = undefined
  const work = withBusyButton(new Promise((done) => setTimeout(done, 700)))
  vi.advanceTimersByTime(650)
  expect(shownNotice()).toBe('loading')
  vi.advanceTimersByTime(100)
  await work
  expect(shownNotice()).toBeUndefined()
})
