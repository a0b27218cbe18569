import { customersOf } from '../../server/areas/customer/sample'
import type { Order } from '../../server/areas/userOrder/records'
import { ordersOf, payingUser } from '../../server/areas/userOrder/sample'
import { customerPays } from '../../server/areas/userOrder/workflow'
import { phoneOf } from '../../server/people'
import type { World } from '../../server/world'
import { AWAITS_BALANCE, AWAITS_DELIVERY } from '../../src/model/order'
import { expect, expectRoute, expectText, shownPage, tap, test } from '../helpers/phone'

const ORDER = '/pages/management/orderDetail/orderDetail'

function orderOf(world: World, matches: (order: Order) => boolean): Order {
  const { id } = world.requireAccount(phoneOf.boss)
  const order = ordersOf(world).find((one) => one.sub_account_id === id && matches(one))
  if (!order) throw new Error('No such order')
  return order
}

test('a customer without a partner causes no rebate', async ({ page, open, world }) => {
  // In the sample data, an account with such an id would have a partner.
  const order = orderOf(
    world,
    ({ status, customer_id }) => status === AWAITS_BALANCE && payingUser(customer_id) % 3 === 1,
  )
  const customer = customersOf(world).find(({ id }) => id === order.customer_id)
  if (!customer) throw new Error('No such customer')
  Object.assign(order, { user_id: 0, partner_id: 0 })
  Object.assign(customer, { user_id: 0, recommender: '' })

  await open(`${ORDER}?orderID=${order.id}`)
  await tap(page, '去收尾款')
  await page.getByRole('button', { name: '确定', exact: true }).click()
  await page.getByRole('button', { name: '成功', exact: true }).click()
  customerPays(world, order)
  await page.reload()
  await tap(page, '确认交车')
  await expectText(page, '交车成功')
  await expectText(page, '已交车')
  await expect(page.getByText('返佣').filter({ visible: true })).toHaveCount(0)
})

test('a trade-in counts with the price of its new car, and a cancelled order has no open amount', async ({
  page,
  open,
  world,
}) => {
  const order = orderOf(
    world,
    ({ status, business_type }) => status === AWAITS_DELIVERY && business_type === 'displace',
  )
  if (!order.contract) throw new Error('No contract')
  const paid = { collection_type: 'deposit', pay_type: 2, pay_amount: 5000, pay_time: 1, create_time: 1 } as const
  Object.assign(order, { order_price: 100_000, old_discount_price: 150_000, create_time: world.now(), usedCoupon: [] })
  order.contract.total_amount = -50_000
  order.collections = [{ ...paid, id: 1, username: '', attachment: [] }]

  const REPORT = '/pages/management/bordereaux/bordereaux'
  const turnover = async () => {
    await open(REPORT)
    await expectRoute(page, REPORT)
    const shown = shownPage(page).locator('p', { hasText: '完成金额:' })
    await expect(shown).toHaveText(/\d/)
    return Number((await shown.innerText()).replace(/[^\d.-]/g, ''))
  }
  const before = await turnover()
  await open(`${ORDER}?orderID=${order.id}`)
  await expect(shownPage(page).locator('.money-card')).toContainText('55,000.00应退客户')
  await tap(page, '确认交车')
  await expectText(page, '交车成功')
  expect(await turnover()).toBe(before + 100_000)

  const other = orderOf(world, ({ status }) => status === AWAITS_BALANCE)
  await open(`${ORDER}?orderID=${other.id}`)
  await tap(page, '标记为退单状态')
  await page.getByRole('button', { name: '确定' }).filter({ visible: true }).click()
  await expectText(page, '退单成功')
  await expect(shownPage(page).locator('.money-card')).toContainText(/已收0待收/)
})
