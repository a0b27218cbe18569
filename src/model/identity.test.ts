import { expect, test } from 'vitest'
import { isIdNumber } from './identity'

test.each([
  ['330105198806120026', true],
  ['33010519880612002x', true],
  ['33010519880612002X', true],
  ['330105200002290021', true],
  ['330105190002290021', false],
  ['330105202302290021', false],
  ['330105202402290021', true],
  ['330105198804310026', false],
  ['330105198813010026', false],
  ['330105198800010026', false],
  ['330105198801000026', false],
  ['330105218801010026', false],
  ['330105880612002', true],
  ['33010500022900X', true],
  ['330105010229002', false],
  ['330105880631002', false],
  ['3301058806120026', false],
  ['33010519880612002', false],
  ['3301051988061200261', false],
  ['33010519880612002a', false],
  ['', false],
])('accepts the ID number %s: %s', (typed, taken) => {
  expect(isIdNumber(typed)).toBe(taken)
})
