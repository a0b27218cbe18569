import { expect, test, vi } from 'vitest'
import * as filters from './filters'

test('times in each format, from a timestamp, a date or a text', () => {
  const moment = new Date('2025-05-09T08:03:00')
  expect(filters.formatYaerMonthDayHourMinute(moment)).toBe('2025-05-09 08:03')
  expect(filters.formatYaerMonthDayHourMinute3(moment.getTime())).toBe('25/05/09 08:03')
  expect(filters.formatYearMonthDay3(String(moment.getTime()))).toBe('2025.05.09')
  expect(filters.formatYearMonthDay('2025-05-09 08:03:00')).toBe('2025-05-09')
  expect(filters.formatMonetDayCn(moment)).toBe('5月 9日')
  expect(filters.formatYearMonetDayCn(moment)).toBe('2025年5月9日')
})

test('minutes count from the start of the minute', () => {
  const now = new Date('2025-01-10T12:00:00').getTime()
  vi.useFakeTimers({ now })
  expect(filters.formatMinutesAgo(now - 5 * 60_000 + 1000)).toBe(5)
  expect(filters.formatMinutesAgo(now)).toBeNaN()
  vi.useRealTimers()
})

test('strToEmoji shows a missing text as empty', () => {
  expect([filters.strToEmoji('新车&#128663;'), filters.strToEmoji(undefined)]).toEqual(['新车🚗', ''])
})
