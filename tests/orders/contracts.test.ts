import type { Page } from '@playwright/test'
import { ordersOf } from '../../server/areas/userOrder/sample'
import { phoneOf } from '../../server/people'
import type { World } from '../../server/world'
import { AWAITS_CONTRACT, AWAITS_DELIVERY } from '../../src/model/order'
import { expect, expectRoute, expectText, sent, shownPage, tap, test, waitForRender } from '../helpers/phone'

const field = (page: Page, label: string) => shownPage(page).getByLabel(label, { exact: true })

const expectSum = (page: Page, sum: string) => expect(shownPage(page).getByText(sum, { exact: true })).toBeVisible()

/** Returns an order of the boss that needs a contract, with a coupon of 800.5 yuan. */
function orderToSign(world: World, business_type: 'new_car' | 'displace') {
  const boss = world.requireAccount(phoneOf.boss)
  const order = ordersOf(world).find((one) => one.business_type === business_type && one.shop_id === boss.shop_id)
  if (!order) throw new Error('The sample world lacks such an order')
  return Object.assign(order, {
    sub_account_id: boss.id,
    status: AWAITS_CONTRACT,
    contract: null,
    order_price: 200000,
    old_discount_price: business_type === 'displace' ? 50000 : 0,
    deposit: 5000,
    hire_purchase: 0,
    usedCoupon: [{ id: 1, couponInfo: { amount: 800.5, coupon: { title: '到店礼券' } } }],
  })
}

test('a contract can be created and changed, and every page shows the same sum', async ({ page, open, world }) => {
  const order = orderToSign(world, 'new_car')
  const detail = '/pages/management/contract-detail/new-car'
  await page.clock.install()
  await open('/pages/management/order/order')
  await open(`/pages/management/contract-form/new-car?orderID=${order.id}`)
  await expectSum(page, '￥199,199.50')
  await field(page, '合同金额(元)').fill('5000')
  await tap(page, '保存')
  await expectText(page, '合同金额必须大于定金金额')
  await field(page, '合同金额(元)').fill('198000')
  await page.clock.fastForward(500)
  await expectSum(page, '￥197,199.50')
  const save = shownPage(page).getByRole('button', { name: '保存' })
  await save.click()
  await save.dispatchEvent('click')
  await expectText(page, '创建成功')
  expect(sent(world, '/apishop/userOrder/createContract')).toHaveLength(1)

  await open(`${detail}?orderID=${order.id}`)
  await expectSum(page, '￥197,199.50')
  await tap(page, '编辑')
  await expectSum(page, '￥197,199.50')
  await field(page, '合同金额(元)').fill('190000')
  await tap(page, '保存')
  await expectText(page, '保存成功')
  await page.clock.fastForward(1500)
  await expectRoute(page, detail)
  await expectSum(page, '￥189,199.50')
})

test('changing a contract that the customer has approved needs a confirmation', async ({ page, open, world }) => {
  const boss = world.requireAccount(phoneOf.boss).id
  const order = ordersOf(world).find(
    ({ sub_account_id, status, business_type }) =>
      sub_account_id === boss && status === AWAITS_DELIVERY && business_type === 'new_car',
  )
  await open(`/pages/management/contract-detail/new-car?orderID=${order?.id}`)
  const question = page.getByRole('dialog', { name: '客户已确认该合同，修改后需客户重新确认' })
  for (const answer of ['取消', '确定']) {
    await tap(page, '编辑')
    await question.getByRole('button', { name: answer }).click()
    await expect(question).toBeHidden()
  }
  await expectRoute(page, '/pages/management/contract-form/new-car')
})

test('a trade-in contract subtracts the old car, so the store may have to pay', async ({ page, open, world }) => {
  const order = orderToSign(world, 'displace')
  await page.clock.install()
  await open(`/pages/management/contract-form/displace?orderID=${order.id}`)
  await expectSum(page, '￥149,199.50')
  await field(page, '旧车折价(元)').fill('210000')
  await page.clock.fastForward(500)
  await expectText(page, '应付款(元)')
  await expectSum(page, '￥10,800.50')
  await shownPage(page).getByRole('radio', { name: '全款' }).click()
  await tap(page, '保存')
  await expectText(page, '请选择购车方案')
  await shownPage(page).getByRole('radio', { name: '全款' }).click()
  await tap(page, '保存')
  await expectText(page, '创建成功')
  expect(order.contract).toMatchObject({ total_amount: -10800.5 })

  // The prices still match the sum, also when the contract is edited.
  await open(`/pages/management/contract-detail/displace?orderID=${order.id}`)
  await expectSum(page, '￥10,800.50')
  await expectText(page, '210,000.00')
  await tap(page, '编辑')
  await expectSum(page, '￥10,800.50')
})

test('a contract that failed to save keeps its number', async ({ page, open, world }) => {
  const number = shownPage(page).getByText(/HT\d+/)
  await open(`/pages/management/contract-form/new-car?orderID=${orderToSign(world, 'new_car').id}`)
  const first = await number.textContent()
  await field(page, '合同金额(元)').fill('198000')
  await page.route('**/createContract*', (route) => route.abort())
  const numberResponse = page.waitForResponse(/contractOutTradeNo/)
  await tap(page, '保存')
  await expectText(page, /网络连接失败/)
  await (await numberResponse).finished()
  await waitForRender(page)
  await expect(number).toHaveText(first ?? '')
})

test('an agreed amount of 0 is copied to the contract and counts as filled in', async ({ page, open, world }) => {
  const order = Object.assign(orderToSign(world, 'displace'), { hire_purchase: 1, number_of_periods: 24 })
  Object.assign(order, { old_discount_price: 0, down_payment: 0, monthly_payment: '' })
  await open(`/pages/management/contract-form/displace?orderID=${order.id}`)
  await expect(field(page, '旧车折价(元)')).toHaveValue('0')
  await expect(field(page, '首付(元)')).toHaveValue('0')
  await tap(page, '保存')
  await expectText(page, '请输入分期月供')
  await field(page, '月供(元)').fill('4000')
  await tap(page, '保存')
  await expectText(page, '创建成功')
  expect(order).toMatchObject({ old_discount_price: 0, down_payment: 0, contract: { total_amount: 199199.5 } })
})

test('the general form copies phone and plan from the order', async ({ page, open, world }) => {
  const order = Object.assign(orderToSign(world, 'new_car'), { hire_purchase: -1 })
  await open(`/pages/management/contract-form/contractForm?orderID=${order.id}`)
  await field(page, '购买方').fill('孙佳宁')
  await field(page, '合同金额(元)').fill('198000')
  await tap(page, '保存')
  await expectText(page, '创建成功')
  expect(order.contract).toMatchObject({ username: '孙佳宁', phone: order.phone, hire_purchase: 0 })
})

test.describe('outside China', () => {
  test.use({ timezoneId: 'America/New_York' })

  test('the registration day of an old car stays the same', async ({ page, open, world }) => {
    const order = ordersOf(world).find(({ business_type, contract }) => business_type === 'displace' && contract)
    Object.assign(order ?? {}, { old_carxing_license_time: Date.parse('2024-05-06T00:00+08:00') / 1000 })
    for (const route of ['orderDetail/orderDetail', 'contract-detail/displace', 'contract-form/displace']) {
      await open(`/pages/management/${route}?orderID=${order?.id}`)
      await expectText(page, '2024-05-06')
    }
    await shownPage(page).getByText('上牌时间').click()
    await page.getByRole('button', { name: '确认', exact: true }).click()
    await expectText(page, '2024-05-06')
  })
})
