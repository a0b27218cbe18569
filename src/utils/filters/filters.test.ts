import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import * as filters from '.'

const NOW = new Date('2025-01-10T12:00:00').getTime()
const MINUTE = 60_000
const DAY = 86400_000

beforeEach(() => void vi.useFakeTimers({ now: NOW }))
afterEach(() => void vi.useRealTimers())

test.each([
  [
    'formatMoney',
    filters.formatMoney,
    [0, '0.00', '', null, 123456, '5000', -25000, 1004.5],
    [0, 0, 0, 0, '12.35', '0.50', '-2.50', '0.10'],
  ],
  [
    'formatAllMoney',
    filters.formatAllMoney,
    [-25000, 9999, 9999.5, '-800', '10000'],
    ['2.50', 9999, '1.00', 800, '1.00'],
  ],
  ['formatThousandMoney', filters.formatThousandMoney, [9999.5, 10000, '23456', 0], [9999.5, '1.00万', '2.35万', 0]],
  ['positiveNum', filters.positiveNum, [5, -5, '-5', 0, 'abc'], [5, 5, 5, undefined, undefined]],
])('%s', (_name, filter, amounts, shown) => {
  expect(amounts.map((amount) => filter(amount))).toEqual(shown)
})

test('formatAllMoney adds the unit on request', () => {
  expect([-25000, 9999].map((amount) => filters.formatAllMoney(amount, true))).toEqual(['2.50万', '9999元'])
})

test('a time that is not set shows neither today nor 1970', () => {
  for (const unset of [undefined, null, '', 0, NaN, 'abc']) {
    expect(filters.formatDay(unset)).toBe('')
    expect(filters.formatDateAgo(unset)).toBeUndefined()
    expect(filters.timelineFormat(unset)).toBe('')
    expect(filters.formatDateChat(unset)).toBe('')
  }
})

test.each([
  [59_000, '刚刚'],
  [59 * MINUTE, '59分钟前'],
  [DAY - 1, '23小时前'],
  [6 * DAY, '6天前'],
  [29 * DAY, '4周前'],
  [30 * DAY, '1月前'],
  [360 * DAY, '12月前'],
  [361 * DAY, '1年前'],
  [-1, undefined],
])('%i ms ago is %s', (elapsed, text) => {
  expect(filters.formatDateAgo(NOW - elapsed)).toBe(text)
})

test.each([
  ['2025-01-10T12:10:00', '几秒前'],
  ['2025-01-10T11:58:00', '2 分钟前'],
  ['2025-01-07T12:00:00', '3 天前'],
  ['2024-12-31T23:59:00', '2024-12-31 23:59'],
  ['2024-12-27T12:00:00', '2024-12-27 12:00'],
  ['2024-12-27T11:59:59', '12-27'],
])('the timeline shows %s as %s', (moment, text) => {
  expect(filters.timelineFormat(new Date(moment).getTime() / 1000)).toBe(text)
})

test('a chat shows the day only when it was not today', () => {
  const chat = (moment: string) => filters.formatDateChat(new Date(moment).getTime() / 1000)
  expect([chat('2025-01-10T00:00:00'), chat('2025-01-09T23:59:00')]).toEqual(['00:00', '01-09 23:59'])
})
