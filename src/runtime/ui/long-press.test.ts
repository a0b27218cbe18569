import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { vLongPress } from './long-press'

test('the click after a long press is ignored wherever it lands, the next tap is not', () => {
  vi.useFakeTimers()
  const taps = vi.fn()
  const page = mount(
    {
      directives: { longPress: vLongPress },
      template: `<p v-long-press="() => taps('held')" @click="taps('row')"></p><button @click="taps('sheet')"></button>`,
      methods: { taps },
    },
    { attachTo: document.body },
  )
  const touch = (on: string) => page.find(on).element.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }))
  const click = (on: string) =>
    page.find(on).element.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1 }))
  const tapped = () => taps.mock.calls.flat().join(' ')

  for (const landing of ['p', 'button']) {
    touch('p')
    vi.advanceTimersByTime(600)
    click(landing)
    expect(tapped()).toBe('held')
    touch('button')
    click('button')
    expect(tapped()).toBe('held sheet')
    taps.mockClear()
  }

  // If no click follows, the next tap still counts.
  touch('p')
  vi.advanceTimersByTime(600)
  touch('button')
  click('button')
  expect(tapped()).toBe('held sheet')
})
