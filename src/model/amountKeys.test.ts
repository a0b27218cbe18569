import { expect, test } from 'vitest'
import { afterKey, type AmountKey } from './amountKeys'

const sixteen = '1234567890123456'

test.each<[before: string, key: AmountKey, after: string]>([
  ['', '5', '5'],
  ['0', '5', '5'],
  ['0', '0', '0'],
  ['', '.', '0.'],
  ['0.', '5', '0.5'],
  ['12.', '.', '12.'],
  ['12.3', '4', '12.34'],
  ['12.34', '5', '12.34'],
  ['12.34', 'delete', '12.3'],
  ['', 'delete', ''],
  [sixteen.slice(1), '7', `${sixteen.slice(1)}7`],
  [sixteen, '7', sixteen],
  [sixteen, '.', `${sixteen}.`],
  [`${sixteen}.`, '7', `${sixteen}.`],
])('"%s" and %s make "%s"', (before, key, after) => {
  expect(afterKey(before, key)).toBe(after)
})
