import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { date } from '@/common/Helper/date'
import { chosenDay } from '../times'
import * as ranges from './ranges'
import * as stamps from './stamps'

const dates = { ...ranges, ...stamps }

const at = (text: string) => new Date(text).getTime()
const setClock = (text: string) => vi.setSystemTime(at(text))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('seconds and milliseconds of the same time give the same text, as numbers and as texts', () => {
  const moment = at('2025-05-09T08:03:07.045')
  const seconds = Math.floor(moment / 1000)
  for (const stamp of [moment, seconds, String(moment), String(seconds)]) {
    expect(dates.formatDate(stamp)).toBe('2025-05-09 08:03:07')
  }
  expect(date.dateFormat(String(moment), '')).toBe('2025-05-09 08:03:07')
})

test.each([
  ['yyyy-MM-dd', '2025-05-09'],
  ['yy/M/d h:m:s', '25/5/9 8:3:7'],
  ['第q季度 ss.S秒', '第2季度 07.45秒'],
  ['MM月 MM', '05月 MM'],
])('pattern %s', (pattern, text) => {
  expect(date.dateFormat(at('2025-05-09T08:03:07.045'), pattern)).toBe(text)
})

test('a time that is not set gives an empty text', () => {
  for (const stamp of [undefined, null, '', 0, '0', 'abc']) expect(dates.formatDate(stamp)).toBe('')
  expect([dates.formatPassTime(0), date.dateFormat(0), date.dateFormat('abc')]).toEqual(['', '', ''])
})

test.each(['+08:00', '-08:00', '+05:30', '+11:00'])(
  'a day chosen in the time zone %s is the same on all phones',
  (zone) => {
    expect(chosenDay(at(`2027-01-08T00:00${zone}`) / 1000)).toBe('2027-01-08')
  },
)

test.each([
  ['Monday', '2025-05-05T00:00:00', '20250505', '20250511'],
  ['Wednesday over a year end', '2025-01-01T12:00:00', '20241230', '20250105'],
  ['Sunday', '2025-05-11T23:59:59', '20250505', '20250511'],
])('the week of a %s', (_day, now, monday, sunday) => {
  setClock(now)
  expect([dates.getThisWeekDayStart(), dates.getThisWeekDayEnd()]).toEqual([monday, sunday])
})

test.each([
  ['2024-02-29T12:00:00', '20240201', '20240229'],
  ['2025-02-01T00:00:00', '20250201', '20250228'],
  ['2025-12-31T23:59:59', '20251201', '20251231'],
])('the month of %s', (now, first, last) => {
  setClock(now)
  expect([dates.getThisMonthDayStart(), dates.getThisMonthDayEnd()]).toEqual([first, last])
})

test('ranges for the server: dashed days and Unix seconds', () => {
  setClock('2025-10-05T15:30:00')
  expect([dates.getThisWeekDayStart(true), dates.getThisWeekDayEnd(true)]).toEqual(['2025-09-29', '2025-10-05'])
  expect([dates.getThisMonthDayStart(true), dates.getThisMonthDayEnd(true)]).toEqual(['2025-10-01', '2025-10-31'])
  expect(dates.getTodayStartTamp()).toBe(at('2025-10-05T00:00:00') / 1000)
  expect(dates.getTodayEndTamp()).toBe(at('2025-10-05T23:59:59') / 1000)
  expect(dates.getCycleTimestamp('', 7, 10)).toBe(String(at('2025-09-28T15:30:00') / 1000))
})

test.each([
  ['2025-05-09T11:59:01', '刚刚'],
  ['2025-05-09T11:59:00', '1分钟前'],
  ['2025-05-09T11:00:00', '1小时前'],
  ['2025-05-08T12:00:01', '23小时前'],
  ['2025-05-08T12:00:00', '2025年05月08日 12:00'],
  ['2025-05-09T12:05:00', '刚刚'],
])('at noon, %s was %s', (moment, text) => {
  setClock('2025-05-09T12:00:00')
  expect(dates.formatPassTime(at(moment))).toBe(text)
  expect(dates.formatPassTime(at(moment) / 1000)).toBe(text)
})
