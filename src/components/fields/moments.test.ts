import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { columnsOf, pickedDate, timeOf } from './moments'

const min = dayjs('2024-02-10T09:30')
const max = dayjs('2026-03-05T18:15')
const pick = (...chosen: number[]) => columnsOf(chosen, 'minute', min, max)

test.each([
  ["a day that its month doesn't have", [2025, 2, 31, 8, 0], [2025, 2, 28, 8, 0]],
  ['a leap day', [2024, 2, 31, 8, 0], [2024, 2, 29, 8, 0]],
  ['a time before the minimum', [2024, 1, 1, 0, 0], [2024, 2, 10, 9, 30]],
  ['a time after the maximum', [2030, 12, 31, 23, 59], [2026, 3, 5, 18, 15]],
  ['an early hour on a later day', [2024, 2, 11, 0, 0], [2024, 2, 11, 0, 0]],
])('%s', (_what, chosen, stands) => {
  expect(pick(...chosen).map(({ value }) => value)).toEqual(stands)
})

test('columns offer only values between the minimum and maximum', () => {
  const offered = pick(2026, 3, 5, 9, 0).map(({ from, until }) => [from, until])
  expect(offered).toEqual([
    [2024, 2026],
    [1, 3],
    [1, 5],
    [0, 18],
    [0, 59],
  ])
})

test('a picked time has text, stamp and parts, and its text can be parsed', () => {
  const picked = pickedDate([2026, 1, 5, 8, 0])
  expect(picked).toEqual({
    text: '2026-01-05 08:00',
    stamp: new Date(2026, 0, 5, 8).getTime() / 1000,
    parts: ['2026', '01', '05', '08', '00'],
  })
  expect([timeOf(picked.text)?.unix(), timeOf(picked.stamp)?.unix()]).toEqual([picked.stamp, picked.stamp])
  expect(pickedDate([2026, 1, 5]).text).toBe('2026-01-05')
  expect([timeOf(''), timeOf(0), timeOf('请选择')]).toEqual([undefined, undefined, undefined])
})
