import type { Page } from '@playwright/test'
import { modelAt } from '../../server/areas/car/models'
import { customersOf } from '../../server/areas/customer/sample'
import { applicationsOf } from '../../server/areas/subAccount/applications'
import { ordersOf } from '../../server/areas/userOrder/sample'
import { phoneOf } from '../../server/people'
import { queryString } from '../../src/utils/url/codec'
import {
  expect,
  expectRoute,
  expectText,
  loseResponse,
  openPage,
  sent,
  shownPage,
  storedOn,
  tap,
  test,
} from '../helpers/phone'

const FORMS = '/pages/management/order-form'
const DETAIL = '/pages/management/orderDetail/orderDetail'
const TO_DO = '/pages/usedcar/workBacklog/workBacklog'

test.use({ account: phoneOf.salesperson })

const row = (page: Page, text: string) => shownPage(page).getByText(text, { exact: true }).first()
const field = (page: Page, label: string) => shownPage(page).getByLabel(label, { exact: true })
const answer = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()

async function colours(page: Page, outside: string, inside: string, place = 0) {
  for (const [name, colour] of [
    ['外观', outside],
    ['内饰', inside],
  ] as const) {
    await shownPage(page).getByText(name, { exact: true }).nth(place).click()
    await row(page, colour).click()
  }
}

test('an order for an own customer is restored from a draft and created once', async ({ page, open, world }) => {
  const seller = world.requireAccount(phoneOf.salesperson)
  const customer = customersOf(world).find((one) => one.sub_account_id === seller.id && !one.is_temporary)
  await open(TO_DO)
  await open(`${FORMS}/new-car?source=工作台-订单管理`)
  await shownPage(page).getByRole('button', { name: '选择客户' }).click()
  await row(page, customer?.phone ?? '').click()
  await expect(field(page, '客户名称')).toHaveValue(customer?.customer_name ?? '')
  await row(page, '外观').click()
  await expectText(page, '请先选择车型')
  await row(page, '产品').click()
  for (const name of ['澄途', '行川', '澄途 行川 2026款 1.5T 自动豪华型']) await row(page, name).click()
  await colours(page, '珠光白', '黑色')
  await field(page, '车辆报价(元)').fill('147800')
  await tap(page, '返回')
  await expectText(page, '是否保存后退出？')
  await answer(page, '确认')

  await page.clock.install()
  await open(`${FORMS}/new-car?source=工作台-订单管理`)
  await expect(field(page, '客户手机')).toHaveValue(customer?.phone ?? '')
  for (const text of ['澄途 行川 2026款 1.5T 自动豪华型', '珠光白', '黑色']) await expectText(page, text)
  await field(page, '定金(元)').fill('0')
  await tap(page, '保存')
  await expectText(page, '定金必须大于0')
  await field(page, '定金(元)').fill('5000')
  await shownPage(page).getByRole('radio', { name: '分期' }).click()
  await field(page, '首付(元)').fill('44340')
  await row(page, '24').click()
  await answer(page, '36')
  const save = shownPage(page).getByRole('button', { name: '保存' })
  await save.click()
  await save.dispatchEvent('click')
  await expectText(page, '添加成功')
  await page.clock.fastForward(1500)
  await expectRoute(page, DETAIL)
  const [order] = ordersOf(world)
  expect(order).toMatchObject({ customer_id: customer?.id, source: '工作台-订单管理', number_of_periods: 36 })
  expect(sent(world, '/apishop/userOrder/create')).toHaveLength(1)

  await open(`${FORMS}/new-car`)
  await expect(field(page, '客户手机')).toHaveValue('')
})

test('an order without a response is repeated only after a confirmation, even after another error', async ({
  page,
  open,
  world,
}) => {
  const seller = world.requireAccount(phoneOf.salesperson)
  const customer = customersOf(world).find((one) => one.sub_account_id === seller.id && !one.is_temporary)
  await page.clock.install()
  await open(`${FORMS}/new-car?${queryString({ username: customer?.customer_name, phone: customer?.phone })}`)
  await row(page, '产品').click()
  for (const name of ['澄途', '行川', '澄途 行川 2026款 1.5T 自动豪华型']) await row(page, name).click()
  await colours(page, '珠光白', '黑色')
  await field(page, '车辆报价(元)').fill('147800')
  await field(page, '定金(元)').fill('5000')
  const save = () => tap(page, '保存')
  await loseResponse(page, 'userOrder/create')
  await save()
  await expectText(page, /网络连接失败/)
  await save()
  await expectText(page, /上次提交没有收到回复/)
  world.answerNext('/apishop/customer/checkExists', { message: '系统繁忙' })
  await answer(page, '确定')
  await expectText(page, '系统繁忙')
  await save()
  await expectText(page, /上次提交没有收到回复/)
  await answer(page, '取消')
  expect(sent(world, '/apishop/userOrder/create')).toHaveLength(1)
})

test("orders for unknown, pooled and colleagues' customers need another step first", async ({
  page,
  open,
  world,
  server,
  browser,
}) => {
  const customers = customersOf(world).filter(({ is_temporary }) => !is_temporary)
  const pooled = customers.find(({ sub_account_id }) => !sub_account_id)
  const foreign = customers.find(
    ({ sub_account_id }) => sub_account_id && sub_account_id !== world.requireAccount(phoneOf.salesperson).id,
  )
  const owner = world.requireAccount(foreign?.sub_account_id ?? 0).name
  const { id: carxing_id, fullname: full_name, price: carxing_price } = modelAt(0)
  const old = modelAt(3)
  await page.clock.install()
  const intention = { username: '客户', carxing_id, full_name, carxing_price }
  const oldCar = { old_carxing_id: old.id, old_carxing_fullname: old.fullname }

  // The draft for another customer must still be there at the end.
  await open(TO_DO)
  await open(`${FORMS}/new-car`)
  await field(page, '客户手机').fill('13912349999')
  await tap(page, '返回')
  await answer(page, '确认')
  await expectRoute(page, TO_DO)

  const wished = `${FORMS}/displace?${queryString({ ...intention, ...oldCar, phone: '13912340000' })}`
  await open(wished)
  await colours(page, '岩石灰', '棕色')
  await row(page, '上牌时间').click()
  await answer(page, '确认')
  await row(page, '上牌城市').click()
  await answer(page, '确认')
  await field(page, '行驶里程').fill('3.8')
  await colours(page, '珠光白', '黑色', 1)
  for (const name of ['新车价格(元)', '旧车折价(元)', '新车定金(元)']) await field(page, name).fill('5000.5')

  const save = () => tap(page, '保存')
  await save()
  await expectText(page, '该客户不存在,请先创建客户')
  await answer(page, '取 消')
  await field(page, '客户手机').fill('+8613912340000')
  await save()
  await answer(page, '创建客户')
  await expectRoute(page, '/pages/management/customerForm/customerForm')
  await expect(field(page, '手机')).toHaveValue('13912340000')
  await tap(page, '返回')
  await answer(page, '取消')
  await field(page, '客户手机').fill(pooled?.phone ?? '')
  await save()
  await expectText(page, '该客户在公海池，请先认领为您的客户')
  await answer(page, '立即认领')
  await expectRoute(page, '/pages/management/customerDetail/customerDetail')
  await page.goBack()
  const typed = `+86${foreign?.phone}`
  await field(page, '客户手机').fill(typed)
  await save()
  await expectText(page, /当前客户属于同事.+，订单需店总审核后方能生效/)
  // The form is covered, as further input wouldn't be sent.
  const release = world.holdNext('/apishop/subAccount/businessHasApply')
  await answer(page, '继续提交')
  await expectText(page, '正在加载')
  release()
  await expectText(page, '申请已提交，请等待店总审核')
  await page.clock.fastForward(1500)
  await expectRoute(page, TO_DO)
  expect(sent(world, '/apishop/userOrder/create')).toEqual([])
  // Pending requests are found by the number as it was typed.
  expect(sent(world, '/apishop/subAccount/businessHasApply')).toEqual([
    JSON.stringify({ phone: typed, type: 'user_order_audit' }),
  ])

  const request = applicationsOf(world)[0]
  const bossPhone = await browser.newContext({ baseURL: server.url, storageState: storedOn(server, phoneOf.boss) })
  const boss = await bossPhone.newPage()
  await boss.clock.install()
  await openPage(boss, `/#${TO_DO}`)
  await shownPage(boss).getByRole('button', { name: '同意' }).first().click()
  await expectText(boss, old.fullname)
  await tap(boss, '通过')
  await boss.clock.fastForward(1500)
  await tap(boss, '以旧换新')
  await expectRoute(boss, DETAIL)
  await bossPhone.close()
  expect(ordersOf(world)[0]).toMatchObject({
    id: request?.user_order_id,
    old_carxing_appearance: '岩石灰',
    carxing_appearance: '珠光白',
    sub_account_id: world.requireAccount(phoneOf.salesperson).id,
  })
  expect(foreign?.sub_account_id).toBe(world.requireAccount(phoneOf.salesperson).id)

  await shownPage(page).getByRole('tab', { name: '已同意' }).click()
  await shownPage(page).getByRole('button', { name: '已同意' }).first().click()
  await expectText(page, '通过')
  // The owner at the time of the request.
  await expect(shownPage(page)).toContainText(new RegExp(`客户所属\\s*${owner}`))
  await open(`${FORMS}/new-car`)
  await expect(field(page, '客户手机')).toHaveValue('13912349999')
  // The request has been sent, so its draft is gone.
  await open(wished)
  await expect(field(page, '新车价格(元)')).toHaveValue('')
})

test('a draft order takes over the new name of its customer', async ({ page, open }) => {
  const show = (username: string) => open(`${FORMS}/new-car?${queryString({ username, phone: '13912340000' })}`)
  await open(TO_DO)
  await show('陈先生')
  await field(page, '车辆报价(元)').fill('147800')
  await page.reload()
  await open(TO_DO)
  await show('陈伟')
  await expect(field(page, '车辆报价(元)')).toHaveValue('147800')
  await expect(field(page, '客户名称')).toHaveValue('陈伟')
})

test.describe('the boss', () => {
  test.use({ account: phoneOf.boss })

  test('refuses with a reason, which is suggested for the next refusal', async ({ page, open, world }) => {
    await page.clock.install()
    await open(TO_DO)
    const refuse = async (title: string) => {
      const card = shownPage(page).locator('article', { hasText: title }).first()
      await card.getByRole('button', { name: '拒绝' }).click()
    }
    await refuse('权限申请')
    await page.getByPlaceholder('请输入拒绝原因').fill('暂不开放')
    await answer(page, '确 定')
    await expect(page.getByRole('status')).toHaveText('已拒绝')
    await page.clock.fastForward(1500)

    // If refusing the applicant fails, the request stays open.
    world.answerNext('/apishop/auth/audit', { message: '系统繁忙' })
    await refuse('员工注册申请')
    await expect(page.getByPlaceholder('请输入拒绝原因')).toHaveValue('暂不开放')
    await answer(page, '确 定')
    await expectText(page, '系统繁忙')
    expect(sent(world, '/apishop/subAccount/refuseBusinessApply')).toHaveLength(1)
    await answer(page, '确 定')
    await expect.poll(() => sent(world, '/apishop/subAccount/refuseBusinessApply').length).toBe(2)
  })
})
