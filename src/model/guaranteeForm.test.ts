import { expect, test } from 'vitest'
import { blankTrade, carOnOffer, isTooLow, paymentOrder, quotedCar, wholeDeposit } from './guaranteeForm'
import { sourceDetailOf } from './sourceDetail'
import { wantedCarDetailOf } from './wantedCar'

test('computes the exact total deposit, and detects a low one', () => {
  expect(wholeDeposit({ deposit: '500', buy_number: 3 })).toBe('1500.00')
  expect(wholeDeposit({ deposit: '333.35', buy_number: 3 })).toBe('1000.05')
  expect([isTooLow('', '2000'), isTooLow('1999.99', 2000), isTooLow('2000', '2000')]).toEqual([true, true, false])
})

const order = { prepayid: 'wx1' }
test.each([
  [1, { ...order, result: JSON.stringify(order) }, order],
  [1, { result: order }, order],
  [1, order, order],
  [1, {}, undefined],
  [1, { result: '没有' }, undefined],
  [2, { result: 'biz_content=1' }, 'biz_content=1'],
  [2, { ...order }, undefined],
  [2, null, undefined],
])('payment order of type %i in %j', (payType, sent, expected) => {
  expect(paymentOrder(sent, payType)).toEqual(expected)
})

const shop = { name: '北港', op_name: '许望舟', op_phone: '36' }
const staff = { id: 7, name: '沈青禾', phone: '37' }

test('the contact is the employee who offers the car, else the manager of the store', () => {
  const source = sourceDetailOf({ id: 5, shop, subAccount: staff, colorName: '珠光白' })
  expect(carOnOffer(source, { name: '林晓禾', phone: '26' })).toMatchObject({
    seller: { company: '北港', name: '沈青禾', phone: '37' },
    form: { com_name: '林晓禾', buy_phone: '26', shop_resource_id: 5, outside_color: '珠光白' },
  })
  expect(carOnOffer({ ...source, subAccount: { ...source.subAccount, id: 0 } }, null).seller.name).toBe('许望舟')
})

test('the buyer is the employee who requested the car, else the store', () => {
  const wantedCar = wantedCarDetailOf({
    pinpai_name: '澄途',
    chexi_name: '行川',
    carxing_name: '2026款',
    subAccount: { name: '苏小棠', phone: '28' },
    offerList: [{ id: 9, shop, subAccount: null, offer_price: 150000 }],
  })
  const [quote] = wantedCar.offerList
  if (!quote) throw new Error('No quote')
  const taken = quotedCar(wantedCar, quote, null)
  expect(taken).toMatchObject({ name: '澄途行川2026款', seller: { name: '许望舟' }, form: { com_name: '苏小棠' } })
  expect({ ...blankTrade('2000'), ...taken.form }).toMatchObject({
    shop_resource_id: '',
    xunche_offer_id: 9,
    install_type: 4,
  })
})
