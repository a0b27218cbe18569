import { expect, test } from 'vitest'
import { missing } from './missing'
import {
  blankForm,
  changedBody,
  isFrom,
  orderBody,
  orderNeeds,
  receiveOrderOf,
  type ReceiveOrderForm,
} from './receiveOrder'

const car = { id: 30171, pinpai_id: 111, chexi_id: 301, fullname: '澄途 行川 2026款', price: 159800 }
const typed = { pinpai_id: '111', pinpai_name: '澄途', chexi_id: '301', chexi_name: '行川', model_name: '试装版' }
const formWith = (change: Partial<ReceiveOrderForm>) => ({ ...blankForm(), ...change })

test('sends a custom model by name without an id, with the typed price', () => {
  const form = formWith({ chexingInfo: car, inputModelInfo: typed, price: '168,000.00' })
  expect(orderBody(form)).toMatchObject({ carxing_id: 30171, carxing_name: car.fullname, carxing_guide_price: 159800 })
  expect(orderBody({ ...form, is_custom_car_model: 1 })).toMatchObject({
    pinpai_id: '111',
    carxing_id: '',
    carxing_name: '试装版',
    carxing_guide_price: '168000.00',
  })
})

test('sends hidden fields as well, except manufacturer finance without a loan', () => {
  const form = formWith({ isManufacturersJr: true, dzCurrent: 0, loan_approved_quota: '103,460.00' })
  const hidden = { is_advance: 0, advance_type: 'self', is_loan: 0, loan_approved_quota: '103460.00' }
  expect(orderBody(form)).toMatchObject({ ...hidden, is_manufacturer_finance: 0 })
  expect(orderBody({ ...form, isLoans: true }).is_manufacturer_finance).toBe(1)
  expect(orderBody(blankForm()).loan_approved_quota).toBe('')
  expect(changedBody(7, blankForm())).toMatchObject({ orderID: 7, loan_approved_quota: 0 })
})

test('recognizes the order that a form would create', () => {
  const dateStmp = Date.parse('2027-01-08T09:00') / 1000
  const form = formWith({ dateStmp, chexingInfo: car, carxing_appearance: '白', invoice_price: '159,800.5' })
  const order = receiveOrderOf({ ...orderBody(form), invoice_price: '159800.50', loan_approved_quota: '0.00' })
  expect(isFrom(form, order)).toBe(true)
  expect(isFrom({ ...form, dateStmp: dateStmp + 600 }, order)).toBe(true)
  expect(isFrom({ ...form, dateStmp: dateStmp + 86400 }, order)).toBe(false)
  expect(isFrom({ ...form, invoice_price: '139,800' }, order)).toBe(false)
  expect(isFrom({ ...form, carxing_appearance: '黑' }, order)).toBe(false)
})

const known = {
  customer_name: '孙'.repeat(20),
  idcard_front: 'a',
  idcard_reverse: 'b',
  chexingInfo: car,
  carxing_appearance: '白',
  carxing_interior: '黑',
}
const paid = { invoice_price: '1', purchaseContract: ['c'], platformDeposit: ['d'] }

test.each<[keyof typeof orderNeeds, Partial<ReceiveOrderForm>, string | undefined]>([
  ['car', known, undefined],
  ['car', { ...known, customer_name: '孙'.repeat(21) }, '客户名称长度最大为20个字'],
  ['car', { ...known, idcard_reverse: '' }, '请选择身份证反面照片'],
  ['car', { ...known, is_custom_car_model: 1 }, '请选择车型'],
  ['car', { ...known, is_custom_car_model: 1, inputModelInfo: { ...typed, model_name: '' } }, '请选择车型'],
  ['car', { ...known, carxing_interior: '' }, '请选择内饰'],
  ['money', paid, undefined],
  ['money', { ...paid, isLoans: true, loan_approved_quota: '0' }, '请输入贷款额度'],
  ['money', { ...paid, isLoans: true, loan_approved_quota: '9' }, '请提供贷款批复凭证'],
  ['money', { ...paid, invoice_price: '0' }, '请输入要求发票价'],
  ['change', { ...paid, idcard_front: 'a', idcard_reverse: 'b', customer_name: '孙'.repeat(21) }, undefined],
  ['change', { ...paid, idcard_front: 'a' }, '请上传反面照片'],
])('%s: reports missing fields in order', (step, filled, error) => {
  expect(missing<ReceiveOrderForm>(formWith(filled), orderNeeds[step])?.message).toBe(error)
})
