import { expect, test } from 'vitest'
import { fixed, inCents, minus, numberOf, plus, times, wanOf } from './money'

test('converts yuan to 万 exactly', () => {
  expect([52300, '156800', -1, 0].map(wanOf)).toEqual([5.23, 15.68, -0.0001, 0])
})

test('adds and multiplies decimals exactly', () => {
  expect(plus(0.1, '0.2')).toBe(0.3)
  expect(plus(1, 2.5, '3.25', null)).toBe(6.75)
  expect(minus('1.1', 1)).toBe(0.1)
  expect(times(1.1, 3)).toBe(3.3)
  expect(times(1e-7, 1e21)).toBe(1e14)
})

test.each([
  [1.005, 2, '1.01'],
  [-1.005, 2, '-1.01'],
  ['8.345', 2, '8.35'],
  [2.5, 0, '3'],
  [-0.004, 2, '0.00'],
  ['150,000', 2, '150000.00'],
  ['.5', 1, '0.5'],
  ['12.', 2, '12.00'],
  [99.995, 2, '100.00'],
])('%s with %i decimals is %s', (amount, decimals, text) => {
  expect(fixed(amount, decimals)).toBe(text)
})

test('treats invalid amounts as 0', () => {
  const rubbish = [null, undefined, '', ' ', '.', '-', 'abc', '1.2.3', '12abc', NaN, Infinity, '1e999999999']
  expect(rubbish.map(numberOf)).toEqual(rubbish.map(() => 0))
  expect(rubbish.map((amount) => fixed(amount))).toEqual(rubbish.map(() => '0.00'))
})

test('limits typed yuan to two decimals', () => {
  expect(['100000.005', '3.', '.5', '12', ''].map(inCents)).toEqual(['100000.00', '3.', '.5', '12', ''])
})
