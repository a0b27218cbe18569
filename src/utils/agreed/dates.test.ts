import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import * as dates from './dates'

const at = (text: string) => new Date(text).getTime()

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test.each([
  ['2025-05-05T00:00:00', '20250428', '20250504', '20250401', '20250630'],
  ['2025-01-01T12:00:00', '20241223', '20241229', '20250101', '20250331'],
  ['2025-05-11T23:59:59', '20250428', '20250504', '20250401', '20250630'],
  ['2025-08-31T12:00:00', '20250818', '20250824', '20250701', '20250930'],
  ['2025-12-31T23:59:59', '20251222', '20251228', '20251001', '20251231'],
])('last week, quarter and year of %s', (now, lastMonday, lastSunday, quarterStart, quarterEnd) => {
  vi.setSystemTime(at(now))
  expect([dates.getLastWeekDayStart(), dates.getLastWeekDayEnd()]).toEqual([lastMonday, lastSunday])
  expect([dates.getThisQuarterDayStart(), dates.getThisQuarterDayEnd()]).toEqual([quarterStart, quarterEnd])
  const year = now.slice(0, 4)
  expect([dates.getThisYearDayStart(), dates.getThisYearDayEnd()]).toEqual([`${year}0101`, `${year}1231`])
  expect(dates.getThisMonthTimestamp()).toBe(at(`${now.slice(0, 7)}-01T00:00:00`) / 1000)
})

test('a day with Chinese units, from seconds or milliseconds', () => {
  const moment = at('2025-05-09T08:03:07')
  expect([moment, String(moment / 1000), 20250509].map(dates.dateFormatCN)).toEqual([
    '2025年-05月-09日',
    '2025年-05月-09日',
    0,
  ])
})

test('time between two moments', () => {
  const start = at('2025-05-09T12:00:00')
  const diff = (seconds: number, unit?: string) => dates.getFormatTimeDiff(start, start + seconds * 1000, unit)
  expect([diff(90, 'minute'), diff(7199, 'hour'), diff(86400, 'day'), diff(90), diff(-1)]).toEqual([
    '1分',
    '1小时',
    '1天',
    '90秒',
    0,
  ])
  expect(dates.spaceTime(start + 300_000, start)).toBe('')
  expect(dates.spaceTime('2025-05-09 12:05:01', '2025-05-09 12:00:00')).toEqual(new Date(start))
  expect(dates.spaceTime(start, undefined)).toBe('')
})
