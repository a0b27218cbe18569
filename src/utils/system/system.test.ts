import { beforeEach, expect, test } from 'vitest'
import { modals } from '@/runtime/ui/feedback'
import {
  checkIsLastPage,
  deepClone,
  getBeautyParams,
  getPhoneLastNumber,
  getSafeName,
  priceComparison,
  priceComparison2,
  priceComparison3,
  priceFormat,
  toHump,
  toLine,
} from '.'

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
  expect(priceComparison2(guide, price, strict)).toBe(result === undefined ? undefined : false)
})

test.each([
  [100, 0, false, undefined],
  [100, 30, true, undefined],
  [100, 31, true, discount],
  [100, 50, true, undefined],
  [100, -60, false, tooCheap],
  [0, 1, false, tooCheap],
])('guide price %s, discount %s', (guide, amount, isRight, text) => {
  expect(priceComparison3(guide, amount)).toBe(isRight)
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

test('names and numbers are shortened', () => {
  expect(getPhoneLastNumber('13800123456', 6)).toBe('123456')
  expect([getPhoneLastNumber('1234'), getPhoneLastNumber(12345), getPhoneLastNumber('')]).toEqual(['123', '2345', ''])
  expect(['王', '王五', '王小五', '欧阳小五'].map(getSafeName)).toEqual([undefined, '王*', '王*五', '欧**五'])
})

test('records change their keys and are copied without touching others', () => {
  expect([toLine('userName'), toHump('user_name')]).toEqual(['user_name', 'userName'])
  expect(getBeautyParams([{ userName: 1 }], true)).toEqual([{ user_name: 1 }])
  const sent = JSON.parse('{"__proto__": {"isBoss": true}, "list": [{"a": 1}]}')
  const copy = deepClone(sent)
  expect([copy.isBoss, copy.list]).toEqual([undefined, [{ a: 1 }]])
  expect(copy.list[0]).not.toBe(sent.list[0])
})

test('the last page of a list', () => {
  expect(checkIsLastPage({ currentPage: '2', total: '11', size: 10 })).toBe(true)
  expect(checkIsLastPage({ currentPage: 1, total: 11, size: 10 })).toBe(false)
  expect(checkIsLastPage({ currentPage: 3, total: 0, size: 10 })).toBe(true)
})
