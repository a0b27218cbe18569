import type { Page } from '@playwright/test'
import { ordersOf } from '../../server/areas/guarantee/orders'
import { sourcesOnSale } from '../../server/areas/resource/sources'
import { person } from '../../server/areas/shop/owners'
import { acceptsQuotes, wantedCarsOf } from '../../server/areas/xunche/wantedCars'
import { quote } from '../../server/areas/xuncheOffer/quotes'
import { phoneOf } from '../../server/people'
import type { World } from '../../server/world'
import { stages } from '../../src/model/guarantee'
import { trackRequests } from '../helpers/open-each'
import { expect, expectRoute, expectText, openPage, sent, shownPage, tap, test } from '../helpers/phone'

const START = '/pages/client/buyDanbaobusiness/buyDanbaobusiness'
const BOUGHT = '/pages/client/buyDanbaobusinessDetail/buyDanbaobusinessDetail'
const SOLD = '/pages/client/sellDanbaobusiness/sellDanbaobusiness'

const carOf = (world: World, phone: string) => {
  const { shop_id } = world.requireAccount(phone)
  const source = sourcesOnSale(world).find((one) => one.shop_id === shop_id)
  if (!source) throw new Error('Nothing on offer')
  return source
}
const newest = (world: World) => {
  const [order] = ordersOf(world)
  if (!order) throw new Error('No order')
  return order
}

const agree = (screen: Page) => shownPage(screen).getByRole('checkbox', { name: /同意/ }).click()
const confirm = (screen: Page) =>
  screen
    .getByRole('button', { name: /^(确定|确认)$/ })
    .last()
    .click()

async function pay(screen: Page, way: string, outcome: string) {
  await screen.getByRole('button', { name: way }).dblclick()
  await screen.getByRole('dialog').getByRole('button', { name: outcome }).click()
}

/** Reopens the order on both phones and checks its text. */
async function expectBoth(buyer: Page, seller: Page, id: number, bought: RegExp, sold: RegExp) {
  for (const [screen, route, text] of [
    [buyer, BOUGHT, bought],
    [seller, SOLD, sold],
  ] as const) {
    await openPage(screen, '/#/pages/mine/feedback/feedback')
    await openPage(screen, `/#${route}?orderID=${id}`)
    await expect(shownPage(screen)).toContainText(text)
  }
}

async function begin(page: Page, world: World, open: (route: string) => Promise<void>) {
  await open(`${START}?resource_id=${carOf(world, phoneOf.provider).id}`)
  await tap(page, '发起合同并支付定金')
  await expectText(page, '请勾选在线交易服务协议')
  await agree(page)
  await tap(page, '发起合同并支付定金')
}

test('two stores trade a car, from the deposit to the rating', async ({ page, open, world, openAs }) => {
  const seller = await openAs(phoneOf.provider)
  await open(`${START}?resource_id=${carOf(world, phoneOf.provider).id}`)
  await expect(shownPage(page)).toContainText('￥2000元')
  await shownPage(page).locator('.van-stepper__plus').click()
  await expect(shownPage(page)).toContainText('￥4000.00元')
  await shownPage(page).getByLabel('每辆定金(元)').fill('2500')
  await page.reload()
  await expect(shownPage(page)).toContainText('￥5000.00元')
  await agree(page)
  // The last input counts, even if the order is sent at once.
  await shownPage(page).getByLabel('每辆定金(元)').fill('3000')
  await tap(page, '发起合同并支付定金')
  await pay(page, '微信支付', '成功')
  await expectText(page, /您已成功发起交易/)
  await confirm(page)
  await expectRoute(page, BOUGHT)
  // The seller hasn't answered yet.
  const reached = shownPage(page).locator('.step-bar .done')
  await expect(reached).toHaveText([/提交信息/])
  const order = newest(world)
  expect(order).toMatchObject({ status: '1', is_pay: '1', pay_money: '6000.00', deposit: '3000', buy_number: 2 })
  expect(sent(world, '/apishop/guarantee/create')).toHaveLength(1)
  expect(sent(world, '/apishop/guarantee/payment')).toEqual([
    JSON.stringify({ orderID: order.id, payType: 1, payMoney: '6000.00' }),
  ])

  await openPage(seller, '/#/pages/client/sellCarOrder/sellCarOrder')
  await shownPage(seller).getByRole('article').first().click()
  await expectRoute(seller, SOLD)
  await expect(shownPage(seller).getByRole('button', { name: '确认签约' })).toBeDisabled()
  await expect(shownPage(seller)).toContainText(/数量\s*2\s*定金\s*6000.00元/)
  // The phone may kill the app at any time, so each step restores its input.
  await shownPage(seller).getByPlaceholder('填写备注信息').fill('周五到店')
  await seller.reload()
  await agree(seller)
  await shownPage(seller).getByRole('button', { name: '确认签约' }).click()
  await confirm(seller)
  await expectText(seller, '签约成功')
  await expectBoth(page, seller, order.id, /周五到店/, /待商家提车/)
  await expect(shownPage(seller).getByPlaceholder('填写备注信息')).toHaveValue('周五到店')

  await tap(page, '确认提车')
  await confirm(page)
  await page.getByText('服务评价').first().waitFor()
  await page.getByRole('radio', { name: '2星' }).click()
  await page.getByRole('button', { name: '提交' }).click()
  await expectText(page, '请输入您的反馈和意见')
  await page.getByPlaceholder('请输入你的反馈和意见').fill('交车慢了两天')
  await page.reload()
  await page.getByRole('button', { name: '提交' }).click()
  await expectText(page, '评论成功')
  await expectBoth(page, seller, order.id, /交车慢了两天/, /交车慢了两天/)
  await expect(reached).toHaveCount(4)
  expect(newest(world)).toMatchObject({ status: '3', comment_grade: 2 })
})

test('a cancelled payment can be made later, and a refused trade returns the deposit', async ({
  page,
  open,
  world,
  openAs,
}) => {
  const seller = await openAs(phoneOf.provider)
  await begin(page, world, open)
  await pay(page, '支付宝支付', '取消')
  await expectText(page, '支付失败')
  await expectRoute(page, START)
  const order = newest(world)
  await expectBoth(page, seller, order.id, /再次发起合同并支付定金/, /待我确认/)

  await agree(page)
  await tap(page, '再次发起合同并支付定金')
  await pay(page, '支付宝支付', '成功')
  await confirm(page)
  await shownPage(page).getByRole('button', { name: '终止交易' }).waitFor()

  await openPage(seller, '/#/pages/mine/feedback/feedback')
  await openPage(seller, `/#${SOLD}?orderID=${order.id}`)
  await agree(seller)
  await shownPage(seller).getByRole('button', { name: '拒绝交易并退还定金' }).click()
  await expectText(seller, '您确定拒绝交易并退还本金？')
  await confirm(seller)
  await expectText(seller, '操作成功')
  await expectBoth(page, seller, order.id, /订金将原路退回/, /卖家信息/)
  for (const screen of [page, seller]) await expect(shownPage(screen).getByAltText('交易失败')).toBeVisible()
})

test('an outdated page shows the current state of the order, and one paid elsewhere opens after a reload', async ({
  page,
  open,
  world,
  openAs,
}) => {
  const form = `${START}?resource_id=${carOf(world, phoneOf.provider).id}`
  const remark = shownPage(page).locator('textarea')
  await open(form)
  await remark.fill('周五到店')
  await agree(page)
  await tap(page, '发起合同并支付定金')
  await page.getByRole('button', { name: '微信支付' }).click()
  await page.getByRole('dialog').getByRole('button', { name: '成功' }).waitFor()
  const order = newest(world)
  await page.request.post('/world/guarantee', { data: { number: order.number, step: 'payment' } })
  await page.reload()
  await expectRoute(page, BOUGHT)
  await open(form)
  await expect(remark).toHaveValue('')
  // The first trade is confirmed, so the next one doesn't ask whether to repeat it.
  await agree(page)
  await tap(page, '发起合同并支付定金')
  await page.getByRole('button', { name: '微信支付' }).click()
  await page.getByRole('dialog').getByRole('button', { name: '取消' }).click()
  await expectText(page, '支付失败')
  await open(`${BOUGHT}?orderID=${order.id}`)

  const seller = await openAs(phoneOf.provider, `${SOLD}?orderID=${order.id}`)
  await shownPage(seller).getByRole('button', { name: '确认签约' }).waitFor()
  await tap(page, '终止交易')
  await confirm(page)
  await expectText(page, '已终止')
  await agree(seller)
  await shownPage(seller).getByRole('button', { name: '确认签约' }).click()
  await confirm(seller)
  await expectText(seller, '订单状态已变化')
  await expect(shownPage(seller).getByAltText('交易失败')).toBeVisible()
  await expect(shownPage(seller).getByRole('button', { name: '确认签约' })).toHaveCount(0)
})

test("a deposit charged despite a reported failure isn't paid again for a second order", async ({
  page,
  open,
  world,
}) => {
  await begin(page, world, open)
  await pay(page, '微信支付', '取消')
  await expectText(page, '支付失败')
  const order = newest(world)
  await page.request.post('/world/guarantee', { data: { number: order.number, step: 'payment' } })
  await tap(page, '发起合同并支付定金')
  await page.getByRole('button', { name: '微信支付' }).click()
  await expectRoute(page, BOUGHT)
  expect(page.url()).toContain(`orderID=${order.id}`)
  expect(sent(world, '/apishop/guarantee/create')).toHaveLength(1)
})

test('a payment interrupted by a reload asks before it is repeated, and a finished one clears the form', async ({
  page,
  open,
  world,
}) => {
  const remark = shownPage(page).locator('textarea')
  const paid = page.getByRole('dialog').getByRole('button', { name: '成功' })
  async function pay(way = '微信支付') {
    await agree(page)
    await tap(page, '发起合同并支付定金')
    await page.getByRole('button', { name: way }).click()
  }
  await page.addInitScript(() => sessionStorage.clear())
  await open(`${START}?resource_id=${carOf(world, phoneOf.provider).id}`)
  await pay()
  await paid.waitFor()
  await page.reload()

  await remark.fill('周五到店')
  await pay('支付宝支付')
  await expectText(page, /上次提交没有收到回复/)
  expect(sent(world, '/apishop/guarantee/create')).toHaveLength(1)
  await confirm(page)
  await paid.click()
  await expectText(page, /您已成功发起交易/)
  await page.reload()
  await expect(remark).toHaveValue('')
})

test('a delivery date that has passed in the meantime must be chosen again', async ({ page, open, world }) => {
  const waitForIdle = trackRequests(page)
  await page.clock.install()
  await open(`${START}?resource_id=${carOf(world, phoneOf.provider).id}`)
  await shownPage(page).getByRole('button', { name: '约定交车时间' }).click()
  await confirm(page)
  await agree(page)
  await waitForIdle()
  await page.clock.fastForward('48:00:00')
  await tap(page, '发起合同并支付定金')
  await expectText(page, '你的选择时间已过期，请重新选择')
  await expect(page.getByText('请选择支付方式')).toBeHidden()
})

test('the boss pays for a trade of the staff', async ({ page, open, world, openAs }) => {
  const staff = await openAs(phoneOf.salesperson)
  await openPage(staff, `/#${START}?resource_id=${carOf(world, phoneOf.provider).id}`)
  await agree(staff)
  await shownPage(staff).getByRole('button', { name: '申请发起交易' }).dblclick()
  await expectText(staff, '申请完成,待店总确认')
  await expectRoute(staff, BOUGHT)
  await expect(shownPage(staff)).toContainText('店总处理支付中...')
  expect(sent(world, '/apishop/guarantee/create')).toHaveLength(1)

  await open(`${BOUGHT}?orderID=${newest(world).id}`)
  await agree(page)
  await tap(page, '确认交易并支付')
  await pay(page, '微信支付', '成功')
  await confirm(page)
  await shownPage(page).getByRole('button', { name: '终止交易' }).waitFor()
  expect(JSON.parse(sent(world, '/apishop/guarantee/payment')[0] ?? '')).toHaveProperty('applyID')
})

test('the platform refunds a buyer who ends a signed trade', async ({ page, world, openAs }) => {
  const seller = await openAs(phoneOf.provider)
  const [buying, selling] = [phoneOf.boss, phoneOf.provider].map((who) => world.requireAccount(who).shop_id)
  const order = ordersOf(world).find((one) => one.buyer_shop_id === buying && one.seller_shop_id === selling)
  if (!order) throw new Error('No order')
  Object.assign(order, stages.signed)

  await expectBoth(page, seller, order.id, /卖家信息/, /待商家提车/)
  await tap(page, '终止交易并申请退款')
  await page.getByRole('button', { name: '提交' }).click()
  await expectText(page, '请选择终止原因')
  for (const reason of ['其他', '客户退单']) await page.getByRole('checkbox', { name: reason }).click()
  await page.getByRole('button', { name: '提交' }).click()
  await expect(shownPage(page)).toContainText('终止交易处理中...')
  await expect(shownPage(page).getByRole('button', { name: '确认提车' })).toBeDisabled()
  await expectBoth(page, seller, order.id, /终止交易处理中/, /买方申请终止交易/)
  await tap(seller, '查看详情')
  await expect(seller.locator('.refund-sheet')).toContainText(/客户退单\s*其他/)

  await page.request.post('/world/guarantee', { data: { number: order.number, step: 'endTrade' } })
  await expectBoth(page, seller, order.id, /买家信息/, /买家信息/)
  expect(order).toMatchObject({ status: '5', is_pay: '3' })
  await expect(shownPage(seller).getByAltText('交易失败')).toBeVisible()
})

test('a boss who refuses a trade gives a reason', async ({ page, open, world, openAs }) => {
  const staff = await openAs(phoneOf.salesperson)
  await openPage(staff, `/#${START}?resource_id=${carOf(world, phoneOf.provider).id}`)
  await agree(staff)
  await tap(staff, '申请发起交易')
  await expectRoute(staff, BOUGHT)
  const { id } = newest(world)
  await open(`${BOUGHT}?orderID=${id}`)
  await tap(page, '拒绝')
  await page.getByPlaceholder('请输入拒绝理由').fill('店里有现车')
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await expectText(page, /已拒绝苏小棠申请发起/)
  await expect(shownPage(page).getByRole('button', { name: '确认交易并支付' })).toHaveCount(0)

  await openPage(staff, '/#/pages/mine/feedback/feedback')
  await openPage(staff, `/#${BOUGHT}?orderID=${id}`)
  await expect(shownPage(staff)).toContainText('被拒绝：店里有现车')
  await agree(staff)
  await tap(staff, '再次申请支付')
  await expectRoute(staff, '/pages/client/youshiDetail/youshiDetail')
})

test('orders can be filtered by state and date, and transferred to a colleague', async ({ page, open, world }) => {
  // Late in the evening, some of the sample orders would be from today.
  for (const order of ordersOf(world)) order.createtime -= 86400
  await open('/pages/client/buyCarOrder/buyCarOrder')
  const cards = shownPage(page).getByRole('article')
  await shownPage(page).getByRole('button', { name: '交易状态' }).click()
  await page.getByRole('radio', { name: '待卖方确认' }).click()
  await expect(cards.first().getByAltText('待确认')).toBeVisible()
  await expect(shownPage(page).getByAltText('待支付')).toHaveCount(0)

  const number = /DB\d+/.exec(await cards.first().innerText())?.[0] ?? ''
  await cards.first().getByRole('button', { name: '转移订单' }).click()
  await expectRoute(page, '/pages/shop/selStaffManagement/selStaffManagement')
  await shownPage(page).getByText('冯一帆').click()
  await confirm(page)
  await expectText(page, '转移成功')
  const keeper = ordersOf(world).find((order) => order.number === number)?.buyer_account_id
  expect(world.account(keeper ?? 0)?.name).toBe('冯一帆')

  await expectRoute(page, '/pages/client/buyCarOrder/buyCarOrder')
  await expect(cards.filter({ hasText: number })).toContainText('冯一帆')
  await shownPage(page).getByRole('button', { name: '更多' }).click()
  await shownPage(page).getByRole('button', { name: '结束时间' }).click()
  await page.getByText('确认', { exact: true }).click()
  await shownPage(page).getByRole('button', { name: '搜索' }).click()
  await expect(shownPage(page)).toContainText('暂无')
  const lastQuery = world.requests.findLast(({ path }) => path === '/apishop/guarantee/getBuyCarList')?.query
  expect(lastQuery).toMatchObject({ status: '1', page: '1', createTime: expect.stringMatching(/^(\d+),\1$/) })
  const keys = 'status page limit pinpai_id out_trade_no createTime seller_shop_name seller_name seller_phone'.split(
    ' ',
  )
  expect(Object.keys(lastQuery ?? {}).slice(0, keys.length)).toEqual(keys)
})

test("a buyer can't pay an unseen price, for an expired offer, or twice for one quote", async ({
  page,
  open,
  world,
}) => {
  const source = carOf(world, phoneOf.provider)
  const { purchase_price: before } = source
  await open(`${START}?resource_id=${source.id}`)
  await agree(page)
  source.purchase_price += 28_800
  await tap(page, '发起合同并支付定金')
  await page.getByRole('button', { name: '微信支付' }).click()
  const prices = [before, source.purchase_price].map((yuan) => `${yuan / 10_000}万`)
  await expectText(page, `卖方已将车价从${prices.join('改为')}，是否继续？`)
  await page.getByRole('button', { name: '取消' }).last().click()
  await expect(shownPage(page)).toContainText(`${source.purchase_price / 10_000}`)
  expect(sent(world, '/apishop/guarantee/create')).toEqual([])
  await tap(page, '发起合同并支付定金')
  await pay(page, '微信支付', '成功')
  await confirm(page)
  await expectRoute(page, BOUGHT)
  expect(newest(world).purchase_price).toBe(source.purchase_price)

  Object.assign(source, { overtime: world.now() - 60, salesLocation: [] })
  await openPage(page, `/#/pages/client/youshiDetail/youshiDetail?id=${source.id}`)
  await expect(shownPage(page).getByRole('button', { name: '已失效' })).toBeDisabled()
  await expect(shownPage(page)).toContainText(/销售区域\s*全国/)

  const { id: sub_account_id, shop_id } = world.requireAccount(phoneOf.boss)
  const search = wantedCarsOf(world).find((one) => acceptsQuotes(world, one))
  if (!search) throw new Error('No open request for a car')
  Object.assign(search, { sub_account_id, shop_id })
  quote(world, search, person(world, phoneOf.provider), { offer_price: 150_000 })
  await openPage(page, `/#/pages/client/myXuncheDetail/myXuncheDetail?id=${search.id}`)
  await shownPage(page).getByRole('button', { name: '担保交易' }).first().click()
  await agree(page)
  await tap(page, '发起合同并支付定金')
  await pay(page, '微信支付', '成功')
  await confirm(page)
  await expectRoute(page, BOUGHT)
  await page.goBack()
  await expect(shownPage(page).getByText('交易中')).toHaveCount(2)
  // The request expires before the seller has signed.
  search.youxiaoqi = 0
  await page.reload()
  await expect(shownPage(page).getByRole('button', { name: '取消寻车' })).toBeDisabled()
  await expect(shownPage(page).getByText('交易中')).toHaveCount(2)
})
