import { customersOf } from '../../server/areas/customer/sample'
import { ordersOf } from '../../server/areas/userOrder/sample'
import { phoneOf } from '../../server/people'
import { AWAITS_DEPOSIT, CANCELLED } from '../../src/model/order'
import { expect, expectRoute, expectText, openPage, shownPage, tap, test } from '../helpers/phone'

const CUSTOMER = '/pages/management/customerDetail/customerDetail'

test('a transferred customer creates a notice, and a follow-up record a reminder', async ({
  page,
  open,
  world,
  openAs,
}) => {
  const giver = world.requireAccount(phoneOf.boss).id
  const customer = customersOf(world).find(
    ({ sub_account_id, is_temporary, follows }) => sub_account_id === giver && !is_temporary && follows.length > 0,
  )
  if (!customer) throw new Error('No customer has been called')
  await open(`${CUSTOMER}?id=${customer.id}&type=mine`)
  await expectText(page, '跟进中')
  await tap(page, '更多')
  await tap(page, '转移客户')
  await shownPage(page).getByRole('button', { name: '苏小棠' }).click()
  await page.getByRole('button', { name: '确定', exact: true }).click()
  await expectText(page, '转移成功')

  const seller = await openAs(phoneOf.salesperson)
  const follow = async () => {
    await shownPage(seller).getByText('系统通知').click()
    await shownPage(seller).getByRole('button', { name: '查看详情' }).first().click()
    await expectRoute(seller, CUSTOMER)
    await expectText(seller, customer.customer_name)
  }
  await follow()
  await expectText(seller, '待跟进')
  await tap(seller, '客户跟进')
  await shownPage(seller).getByPlaceholder('请输入', { exact: true }).first().fill('已自我介绍')
  await shownPage(seller).getByRole('switch').click()
  await shownPage(seller).getByText('选择提醒时间', { exact: true }).click()
  await tap(seller, '确认')
  await shownPage(seller).getByLabel('提醒内容', { exact: true }).fill('约试驾')
  await tap(seller, '保存')
  await expectText(seller, '跟进中')

  await page.request.post('/world/remind', { data: {} })
  await openPage(seller, '/')
  await follow()
  await seller.goBack()
  await expectText(seller, `跟进${customer.customer_name}：约试驾`)
})

test('the new owner of a recalled customer can order the car that a colleague had ordered', async ({
  page,
  open,
  world,
  openAs,
}) => {
  const seller = world.requireAccount(phoneOf.salesperson).id
  const order = ordersOf(world).find(
    ({ status, sub_account_id }) => status === AWAITS_DEPOSIT && sub_account_id === seller,
  )
  const intention = customersOf(world).find(({ id }) => id === order?.customer_id)?.intentions[0]
  if (!order || !intention) throw new Error('No unpaid order')
  intention.business_type = 'new_car'
  order.intention_product_id = intention.id
  const id = order.customer_id
  await open(`${CUSTOMER}?id=${id}&type=sub`)
  await tap(page, '回收')
  await page.getByRole('button', { name: '确定', exact: true }).click()
  await expectText(page, '回收成功')

  const colleague = await openAs(phoneOf.manager, `${CUSTOMER}?id=${id}&isPublic=true`)
  await tap(colleague, '领取')
  await expectText(colleague, '领取成功')
  await openPage(colleague, `/#${CUSTOMER}?id=${id}&type=mine`)
  await shownPage(colleague).getByRole('tab', { name: '意向产品' }).click()
  await shownPage(colleague).getByRole('button', { name: '转为订单' }).first().click()
  for (const [name, colour] of [
    ['外观', '珠光白'],
    ['内饰', '黑色'],
  ] as const) {
    await shownPage(colleague).getByText(name, { exact: true }).click()
    await shownPage(colleague).getByText(colour, { exact: true }).first().click()
  }
  await shownPage(colleague).getByLabel('车辆报价(元)').fill('147800')
  await shownPage(colleague).getByLabel('定金(元)').fill('5000')
  await tap(colleague, '保存')
  await expectText(colleague, '添加成功')
  expect(order.status).toBe(CANCELLED)
})
