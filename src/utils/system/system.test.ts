import { beforeEach, expect, test } from 'vitest'
import { modals } from '@/runtime/ui/feedback'
import { priceComparison, priceFormat } from './price'

const discount = '优惠价超过指导价的30%，请确定输入是否正确'
const markUp = '加价超过指导价的30%，请确定输入是否正确'
const tooCheap = '优惠超50%无法发布，请重新输入'
const tooDear = '加价超50%无法发布，请重新输入'
const warning = () => modals[0]?.options.content

beforeEach(() => void modals.splice(0))

test.each([
  [100, 0, true, false, undefined],
  [100, '', true, false, undefined],
  [100, 70, true, undefined, undefined],
  [100, 69.99, true, false, discount],
  [100, 131, true, false, markUp],
  [100, 50, true, undefined, undefined],
  [100, 49.99, true, 'disable', tooCheap],
  [100, 151, true, 'disable', tooDear],
  [100, 40, false, false, discount],
  [100, 50, false, false, discount],
  [100, 160, false, false, markUp],
  [0, 1, true, 'disable', tooDear],
  ['2.01', '1.407', true, undefined, undefined],
] as const)('guide price %s, offer %s, strict %s', (guide, price, strict, result, text) => {
  expect(priceComparison(guide, price, strict)).toBe(result)
  expect(warning()).toBe(text)
})

test.each([
  [0, 2, 0],
  ['', 2, 0],
  ['0', 2, 0],
  [999, 2, '999.00'],
  [1234.5, 0, '1,234.50'],
  [1234567.891, 2, '1,234,567.89'],
  ['¥12,345', 1, '12,345.0'],
  [1.005, 2, '1.01'],
  [-1234.5, 3, '-1234.50'],
  ['-7', 2, '-7.00'],
  [0.5, 21, '0.50'],
])('%s with %i decimals is %s', (amount, decimals, text) => {
  expect(priceFormat(amount, decimals)).toBe(text)
})
