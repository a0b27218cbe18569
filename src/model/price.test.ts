import { expect, test } from 'vitest'
import { isRefused, priceFrom } from './price'

const GUIDE = 200_000

test.each([
  ['2.01', 0, GUIDE, '万', 179_900],
  ['', 0, GUIDE, '万', GUIDE],
  ['3.5', 1, GUIDE, '万', 193_000],
  ['3.5', 1, GUIDE, '元', 193_000],
  ['1.2', 2, '159800.6', '万', 171_800],
  ['12.345678', 3, GUIDE, '万', 123_456],
  ['', 3, '', '万', 0],
  // Without a car, only a price itself can be entered.
  ['1', 0, '', '万', null],
  ['12.9', 0, GUIDE, '元', 199_988],
  ['12.9', 2, GUIDE, '元', 200_012],
  ['150000.5', 3, GUIDE, '元', 150_000],
  [' ', 2, GUIDE, '元', ''],
] as const)('%s typed in mode %s against %s in %s is %s yuan', (typed, mode, guide, unit, price) => {
  expect(priceFrom(typed, mode, guide, unit)).toBe(price)
})

test.each([
  // From half the guide price to half above it.
  [180_800, 90_400, false],
  [180_800, 90_399, true],
  [180_800, '271201', true],
  [180_800, -12_000, true],
  // No price, or no guide price to compare it with.
  [180_800, '', false],
  ['', 12_800, false],
  [0, 12_800, false],
  [0, -20_000, true],
])('guide price %s, price %s: refused %s', (guide, price, refused) => {
  expect(isRefused({ guide, price })).toBe(refused)
  // A published price stays valid until it or the model changes.
  expect(isRefused({ guide, price }, { guide, price })).toBe(false)
  expect(isRefused({ guide, price }, { guide: 90_000, price })).toBe(refused)
})
