import { expect, test } from 'vitest'
import { couponFrom } from './coupon'
import { bestCoupon, cashPart, presetError, rebateError, typedError } from './rebate'

const terms = { balance: '520', min: 550, coupon: 0 }

test.each([
  [500, '当前等级最低金额为550'],
  [550, '余额不足请充值'],
])("a store with 520 yuan can't choose %i for a level from 550", (yuan, error) => {
  expect(presetError(yuan, terms)).toBe(error)
})

// The balance must cover the cash part, but the whole amount counts towards the level's minimum.
test.each([
  ['600', 100, 500, undefined],
  ['620.01', 100, 520.01, '余额不足请修改金额'],
  ['549.99', 100, 449.99, '当前等级最低金额为550，请修改金额'],
  ['600', 600, 0, '请选择金额或输入金额'],
  ['500', 600, -100, '请选择金额或输入金额'],
  ['', 80, 0, '请选择金额或输入金额'],
])('%s with a coupon of %i costs %d: %s', (yuan, coupon, cash, error) => {
  expect([cashPart(yuan, coupon), rebateError(yuan, { ...terms, coupon })]).toEqual([cash, error])
})

test('checks an amount while typing, and prefers the later of equal coupons', () => {
  expect([typedError('521', terms), typedError('5', terms)]).toEqual([
    '余额不足请修改金额',
    '当前等级最低金额为550，请修改金额',
  ])
  const coupons = [50, 80, 80].map((amount, id) => couponFrom({ id, amount }))
  expect(bestCoupon(coupons)?.id).toBe(2)
  expect(bestCoupon([])).toBeUndefined()
})
