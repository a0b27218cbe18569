import { expect, test } from 'vitest'
import { insideOf } from './rules'

test.each([
  ['黑色/棕色/米色', '/黑色'],
  ['不限', '/不限'],
  ['黑色', '黑色'],
  ['', ''],
])('an interior "%s" is written "%s"', (interior, written) => expect(insideOf(interior)).toBe(written))
