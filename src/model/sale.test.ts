import { expect, test } from 'vitest'
import { contractBody, contractNeeds, amountOwed, saleOf, type ContractKind } from './contractForm'
import { customerFrom } from './customer'
import type { BusinessType } from './customerIntention'
import { missing, type Needs } from './missing'
import { orderFrom } from './order'
import { blankSale, newOrder, orderNeeds, ownerOf, type Sale } from './sale'

const filled: Partial<Sale> = {
  username: '孙佳宁',
  phone: '13800000071',
  carxing_id: 7,
  carxing_name: '澄途 行川',
  carxing_appearance: '珠光白',
  carxing_interior: '黑色',
  license_time: 1700000000,
  mileage: '3.8',
  license_city: '浙江省杭州市',
  old_carxing_id: 8,
  old_carxing_appearance: '银',
  old_carxing_interior: '灰',
  old_carxing_license_time: 1600000000,
  old_carxing_mileage: '8',
  old_carxing_license_city: '江苏省苏州市',
  old_discount_price: '50000',
  car_frame_number: 'LSV1',
  order_price: '300000',
  deposit: '5000',
  hire_purchase: 1,
  down_payment: '90000',
  monthly_payment: '4000',
  total_amount: '299000',
}

/** The messages that a form shows as it is filled in from the last field to the first. */
function errors(needs: Needs<Sale>) {
  const said: string[] = []
  const sale: Sale = { ...blankSale(), ...filled }
  for (const field of Object.keys(needs).toReversed()) {
    Object.assign(sale, { [field]: '' })
    said.unshift(missing(sale, needs)?.message ?? '')
  }
  return said.join(' ')
}

const places = '请选择上牌时间 请输入行驶里程 请选择上牌城市'
const plan = '请选择购车方案 请输入分期首付 请输入分期月供'

test.each<[BusinessType, string]>([
  ['new_car', '请选择产品 请选择外观 请选择内饰 请输入报价 定金不能为空'],
  ['buy_used_car', `请选择产品 请选择外观 请选择内饰 ${places} 请输入报价 定金不能为空`],
  [
    'displace',
    `请选择旧车型 请选择旧车外观 请选择旧车内饰 ${places} 请选择新车型 请选择新车外观 请选择新车内饰 请输入新车价格 请输入旧车折价 定金不能为空`,
  ],
])('an order of type %s reports missing fields from top to bottom', (type, rest) => {
  expect(errors(orderNeeds[type])).toBe(`客户名称不能为空！ 客户手机不能为空！ ${rest}`)
})

test.each<[ContractKind, string]>([
  ['new_car', `${plan} 请输入合同金额`],
  ['buy_used_car', `${places} 请输入车架号 ${plan} 请输入合同金额`],
  ['displace', `请输入上牌时间 请输入行驶里程 请输入上牌城市 请输入旧车折价 请输入新车价格 ${plan}`],
])('a contract of type %s reports missing fields from top to bottom', (kind, rest) => {
  // Instalments are only required with a plan, so check these two separately.
  const { down_payment, monthly_payment, number_of_periods: _isAlwaysChosen, ...needs } = contractNeeds[kind]
  const instalments = errors({ down_payment, monthly_payment })
  expect(errors(needs).replace('请选择购车方案', `请选择购车方案 ${instalments}`)).toBe(
    `请输入客户名称 请输入客户手机 ${rest}`,
  )
})

test('distinguishes invalid values from missing ones', () => {
  const order = (change: Partial<Sale>) =>
    missing({ ...blankSale(), ...filled, ...change }, orderNeeds.new_car)?.message
  for (const phone of ['13800000071', '+8613800000071', '008619900000071']) expect(order({ phone })).toBeUndefined()
  for (const phone of ['12800000071', '1380000007', '+8513800000071'])
    expect(order({ phone })).toBe('请输入正确的手机号码')
  for (const deposit of ['0', '0.00', '-5']) expect(order({ deposit })).toBe('定金必须大于0')

  const contract = (total_amount: string) =>
    missing({ ...blankSale(), ...filled, total_amount }, contractNeeds.new_car)?.message
  expect(contract('5000')).toBe('合同金额必须大于定金金额')
  expect(contract('5000.01')).toBeUndefined()
})

test('sends instalments only with an instalment plan', () => {
  const sent = (hire_purchase: Sale['hire_purchase']) => {
    const order = newOrder(
      'new_car',
      { ...blankSale(), ...filled, hire_purchase },
      { source: '', intention_product_id: '' },
    )
    return [order.hire_purchase, order.down_payment, order.number_of_periods, order.monthly_payment]
  }
  expect(sent(1)).toEqual([1, '90000', 24, '4000'])
  expect(sent(0)).toEqual([0, '', '', ''])
  expect(sent(-1)).toEqual([-1, '', '', ''])
  expect(sent('')).toEqual([-1, '', '', ''])
})

test('a number belongs to the account, a colleague, the pool or nobody', () => {
  expect(ownerOf(undefined, 5)).toBe('nobody')
  expect([0, 5, 6].map((sub_account_id) => ownerOf(customerFrom({ id: 1, sub_account_id }), 5))).toEqual([
    'pool',
    'self',
    'colleague',
  ])
})

test('the total of a contract is computed from its prices and coupons', () => {
  const order = orderFrom({
    business_type: 'displace',
    order_price: '300000',
    old_discount_price: 50000,
    hire_purchase: -1,
    usedCoupon: [{ id: 1, couponInfo: { amount: '2000.5' } }],
  })
  const sale = { ...blankSale(), ...saleOf(order) }
  expect(sale.hire_purchase).toBe('')
  expect(contractBody(order, 'displace', sale).totalAmount).toBe(247999.5)
  expect(amountOwed(order, 'displace', { ...sale, old_discount_price: '310000' })).toBe(-12000.5)

  // 0 is a value, but missing amounts stay empty.
  const named = { ...order, hire_purchase: 1, old_discount_price: 0, down_payment: 0, monthly_payment: '' }
  const begun = saleOf(orderFrom(named))
  expect(begun).toMatchObject({ old_discount_price: '0', down_payment: '0', monthly_payment: '' })

  const usual = orderFrom({ ...order, business_type: 'new_car' })
  // Without an amount, the price of the order applies.
  expect(amountOwed(usual, 'new_car', sale)).toBe(297999.5)
  expect(amountOwed(usual, 'new_car', { ...sale, total_amount: '200000' })).toBe(197999.5)
})
