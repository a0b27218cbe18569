import { beforeEach, expect, test } from 'vitest'
import { modals } from '@/runtime/ui/feedback'
import { priceComparison2, priceComparison3 } from './prices'

const warning = () => modals[0]?.options.content

beforeEach(() => void modals.splice(0))

test('priceComparison2 returns only undefined or false', () => {
  expect([100, 70, 69.99, 49.99, 0].map((price) => priceComparison2(100, price, true))).toEqual([
    undefined,
    undefined,
    false,
    false,
    false,
  ])
})

test.each([
  [100, 0, false, undefined],
  [100, 30, true, undefined],
  [100, 31, true, '优惠价超过指导价的30%，请确定输入是否正确'],
  [100, 50, true, undefined],
  [100, -60, false, '优惠超50%无法发布，请重新输入'],
  [0, 1, false, '优惠超50%无法发布，请重新输入'],
])('guide price %s, discount %s', (guide, amount, isRight, text) => {
  expect(priceComparison3(guide, amount)).toBe(isRight)
  expect(warning()).toBe(text)
})
