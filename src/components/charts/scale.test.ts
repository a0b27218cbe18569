import { expect, test } from 'vitest'
import { spreadLabels, gridOf, namesBelow, shortNumber } from './scale'

test.each([
  [[], '0 1 2 3'],
  [[0, 0], '0 1 2 3'],
  [[4], '0 2 4 6'],
  [[44, 9], '0 15 30 45'],
  [[100], '0 40 80 120'],
  [[4500], '0 1500 3000 4500'],
  [[123456, 7], '0 5万 10万 15万'],
  [[9999999], '0 400万 800万 1200万'],
])('the grid lines of a chart cover %j', (values, lines) => {
  expect(gridOf(values).map(shortNumber).join(' ')).toBe(lines)
})

test('the first and last day of a chart are always named', () => {
  expect([0, 1, 2, 7, 31].map((count) => namesBelow(count).join(' '))).toEqual([
    '',
    '0',
    '0 1',
    '0 2 4 6',
    '0 10 20 30',
  ])
})

test('labels beside a chart neither overlap nor end up below it', () => {
  expect(spreadLabels([20, 60, 100], 15, 110)).toEqual([20, 60, 100])
  expect(spreadLabels([50, 48, 49], 15, 110)).toEqual([78, 48, 63])
  expect(spreadLabels([110, 110, 108], 15, 110)).toEqual([95, 110, 80])
})
