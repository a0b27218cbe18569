import type { Page } from '@playwright/test'
import { customersOf } from '../../server/areas/customer/sample'
import { ordersOf } from '../../server/areas/userOrder/sample'
import { customerAnswers, customerPays } from '../../server/areas/userOrder/workflow'
import { phoneOf } from '../../server/people'
import { expect, expectRoute, expectText, openPage, shownPage, storedOn, tap, test } from '../helpers/phone'

const CAR = '澄途 行川 2026款 1.5T 自动豪华型'
const DETAIL = '/pages/management/orderDetail/orderDetail'

test.use({ account: phoneOf.salesperson })

const row = (page: Page, text: string) => shownPage(page).getByText(text, { exact: true }).first()
const field = (page: Page, label: string) => shownPage(page).getByLabel(label, { exact: true })
const answer = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()

test("both phones show the same sums, from the customer's page to the delivery and the rebate", async ({
  page,
  open,
  world,
  server,
  browser,
}) => {
  test.slow()
  const seller = world.requireAccount(phoneOf.salesperson)
  const customer = customersOf(world).find(
    ({ sub_account_id, is_temporary, user_id }) => sub_account_id === seller.id && !is_temporary && !user_id,
  )
  if (!customer) throw new Error('The sample world lacks such a customer')
  customer.recommender = '周启航'
  const bossPhone = await browser.newContext({ baseURL: server.url, storageState: storedOn(server, phoneOf.boss) })
  const boss = await bossPhone.newPage()
  await page.clock.install()
  const done = async (text: string) => {
    await expectText(page, text)
    await page.clock.fastForward(1500)
  }

  await open(`/pages/management/customerDetail/customerDetail?id=${customer.id}&type=mine`)
  await tap(page, '创建订单')
  await expect(field(page, '客户手机')).toHaveValue(customer.phone)
  await row(page, '产品').click()
  for (const name of ['澄途', '行川', CAR]) await row(page, name).click()
  for (const [name, colour] of [
    ['外观', '珠光白'],
    ['内饰', '黑色'],
  ] as const) {
    await row(page, name).click()
    await row(page, colour).click()
  }
  await field(page, '车辆报价(元)').fill('147800.55')
  await field(page, '定金(元)').fill('5000.5')
  await shownPage(page).getByRole('radio', { name: '全款' }).click()
  await tap(page, '保存')
  await done('添加成功')
  await expectRoute(page, DETAIL)
  const order = ordersOf(world)[0]
  if (!order) throw new Error('No order was made')
  await openPage(boss, `/#${DETAIL}?orderID=${order.id}`)

  /** Reloads the order on both phones and checks its state and sums. */
  const expectSums = (state: string, contract: string, owed: string, received: string, open: string) =>
    Promise.all(
      [page, boss].map(async (phone) => {
        await phone.reload()
        await expect(shownPage(phone).locator('.order-head')).toContainText(state)
        await expect(shownPage(phone).locator('.money-card')).toContainText(
          `${contract}合同金额5,000.50定金0优惠${owed}应收金额${received}已收${open}待收`,
        )
      }),
    )
  await expectSums('待交定', '0', '147,800.55', '0', '0')

  await tap(page, '去收定')
  await answer(page, '确定')
  await answer(page, '成功')
  customerPays(world, order)
  await expectSums('待确认合同', '0', '147,800.55', '5,000.50', '0')

  await tap(page, '创建合同')
  await field(page, '合同金额(元)').fill('146999.95')
  await tap(page, '保存')
  await done('创建成功')
  await expectRoute(page, DETAIL)
  await shownPage(page).getByRole('tab', { name: '合同管理' }).click()
  await expectText(page, '￥146,999.95')
  await tap(page, '发送至客户确认合同')
  await expectText(page, '提醒客户成功')
  customerAnswers(world, order, true)
  await expectSums('待付尾款', '146,999.95', '146,999.95', '5,000.50', '141,999.45')

  await tap(page, '去收尾款')
  await expect(page.getByPlaceholder('请输入收款金额')).toHaveValue('141999.45')
  await answer(page, '确定')
  await answer(page, '成功')
  customerPays(world, order)
  await expectSums('待交车', '146,999.95', '146,999.95', '146,999.95', '0')
  await tap(page, '确认交车')
  await done('交车成功')

  await page.getByLabel('其他金额').fill('900.5')
  await answer(page, '申请支付')
  await done('申请已提交，请等待店总审核')
  await answer(page, '提交')
  await expectText(page, '评价成功')
  await openPage(boss, '/#/pages/usedcar/workBacklog/workBacklog')
  await shownPage(boss).getByRole('button', { name: '同意' }).first().click()
  await expect(boss.getByPlaceholder('请输入返佣金额')).toHaveValue('900.5')
  await answer(boss, '确认支付')
  await expect(shownPage(boss).getByRole('button', { name: '已返佣' })).toBeDisabled()
  await expectSums('已交车', '146,999.95', '146,999.95', '146,999.95', '0')
  await bossPhone.close()

  await open(`/pages/management/customerDetail/customerDetail?id=${customer.id}&type=mine`)
  await shownPage(page).getByRole('tab', { name: '订单记录' }).click()
  await expect(row(page, `订单号：${order.out_trade_no}`)).toBeVisible()
})
