import { expect, test, vi } from 'vitest'
import { Jdebounce, JgetMonthBeginEnd, JhighlightKeyword } from './tools'

const hit = (text: string) => `<span style="color: #1B89EE">${text}</span>`

test.each([
  ['Audi 奥迪 audi', 'AUDI', `${hit('Audi')} 奥迪 ${hit('audi')}`],
  ['陈先生', '', '陈先生'],
  ['50.5% (a+b)', '(a+b', `50.5% ${hit('(a+b')})`],
  ['1x5 1.5', '1.5', `1x5 ${hit('1.5')}`],
  ['<img src=x onerror=alert(1)>', 'img', `&lt;${hit('img')} src=x onerror=alert(1)&gt;`],
  ['A&B', '&', `A${hit('&amp;')}B`],
  ['a&b', 'amp', 'a&amp;b'],
])('%s searched for %s', (name, keyword, markup) => {
  expect(JhighlightKeyword(name, keyword)).toBe(markup)
})

test.each([
  [2024, 2, '2024-02-01T00:00:00.000', '2024-02-29T23:59:59.000'],
  ['2025', '12', '2025-12-01T00:00:00.000', '2025-12-31T23:59:59.000'],
])('month %s-%s', (year, month, first, last) => {
  expect(JgetMonthBeginEnd(year, month)).toEqual({ begin: Date.parse(first), end: Date.parse(last) })
})

test('an invalid month has no bounds', () => {
  expect([JgetMonthBeginEnd(2025, 0), JgetMonthBeginEnd('', 3), JgetMonthBeginEnd(2025, '全部')]).toEqual([
    undefined,
    undefined,
    undefined,
  ])
})

test('only the last search of a burst of typing runs, whichever page it comes from', () => {
  vi.useFakeTimers()
  const [first, second] = [vi.fn(), vi.fn()]
  Jdebounce(first)
  vi.advanceTimersByTime(300)
  Jdebounce(second)
  vi.advanceTimersByTime(1000)
  vi.useRealTimers()
  expect([first.mock.calls.length, second.mock.calls.length]).toEqual([0, 1])
})
