import { book, freeOf, WAITING } from '../../server/areas/finance/ledger'
import { addApplication, applicationsOf } from '../../server/areas/subAccount/applications'
import type { Order } from '../../server/areas/userOrder/records'
import { ordersOf } from '../../server/areas/userOrder/sample'
import { customerAnswers, customerPays } from '../../server/areas/userOrder/workflow'
import { phoneOf } from '../../server/people'
import type { World } from '../../server/world'
import { AWAITS_BALANCE, AWAITS_DELIVERY, AWAITS_DEPOSIT, CANCELLED, DELIVERED } from '../../src/model/order'
import { expect, expectRoute, expectText, loseResponse, sent, shownPage, tap, test, type } from '../helpers/phone'

const PAGE = '/pages/management/orderDetail/orderDetail'

function orderOf(world: World, phone: string, matches: (order: Order) => boolean): Order {
  const { id } = world.requireAccount(phone)
  const order = ordersOf(world).find((one) => one.sub_account_id === id && matches(one))
  if (!order) throw new Error('No such order')
  return order
}

test('deposit, contract, balance and delivery are each sent once, with exact sums', async ({ page, open, world }) => {
  const order = orderOf(
    world,
    phoneOf.boss,
    ({ status, business_type }) => status === AWAITS_DEPOSIT && business_type === 'new_car',
  )
  Object.assign(order, { collections: [], usedCoupon: [] })
  const shown = shownPage(page)
  const again = async () => {
    await page.reload()
    await expect(shown.getByText(order.out_trade_no)).toBeVisible()
  }
  await open(`${PAGE}?orderID=${order.id}`)

  await tap(page, '去收定')
  await page.getByRole('button', { name: '确定' }).dblclick()
  await expect.poll(() => order.collections).toHaveLength(1)
  await expectText(page, `id=${order.id}&collectionID=${order.collections[0]?.id}&isFromShop=true`)
  const release = world.holdNext('/apishop/userOrder/info')
  await page.getByRole('button', { name: '成功' }).click()
  expect(sent(world, '/apishop/userOrder/depositCollection')).toHaveLength(1)
  await expect(page.getByText('收定金')).toBeHidden()
  // The request for payment is known once the order has reloaded.
  await tap(page, '去收定')
  release()
  await expectText(page, '订单已存在，请勿再次发起')
  await page.getByRole('button', { name: '确定' }).click()
  await expect(shown.getByText('待收款')).toBeVisible()

  customerPays(world, order)
  await again()
  await expect(shown.getByRole('button', { name: '创建合同' })).toBeVisible()
  order.contract = {
    id: 77,
    out_trade_no: 'HT77',
    status: 0,
    sign_time: world.now(),
    username: order.username,
    phone: order.phone,
    total_amount: 212999.5,
    remark: '',
    hire_purchase: 0,
    down_payment: '',
    monthly_payment: '',
    number_of_periods: '',
  }
  await again()
  await shown.getByRole('tab', { name: '合同管理' }).click()
  await tap(page, '发送至客户确认合同')
  await expectText(page, '提醒客户成功')
  await expect(shown.getByRole('button', { name: '再次发送确认合同' })).toBeVisible()
  customerAnswers(world, order, true)
  await again()

  const rest = 212999.5 - order.deposit
  await expect(shown.locator('.money-card')).toContainText(rest.toLocaleString('en', { minimumFractionDigits: 2 }))
  await tap(page, '去收尾款')
  await expect(page.getByPlaceholder('请输入收款金额')).toHaveValue(rest.toFixed(2))
  await page.getByText('在线收款').click()
  await page.getByText('线下收款').click()
  await page.getByRole('button', { name: '确定' }).click()
  await expectText(page, '请上传凭证')
  const chooser = page.waitForEvent('filechooser')
  await page.getByText('图片信息').click()
  await (await chooser).setFiles(['public/static/common/order-new.png', 'public/static/common/order-td.png'])
  // Pictures can't be deleted while they upload.
  await expect(page.getByRole('button', { name: '删除图片' })).toHaveCount(2)
  await expect(page.locator('[data-error]')).toHaveCount(0)
  await page.getByRole('button', { name: '确定' }).dblclick()
  await expectText(page, '收款成功')
  expect(sent(world, '/apishop/userOrder/retainageCollection')).toHaveLength(1)

  await shown.getByRole('button', { name: '确认交车' }).dblclick()
  await expectText(page, '交车成功')
  await expect(shown.getByText('已交车')).toBeVisible()
  expect(sent(world, '/apishop/userOrder/delivery')).toHaveLength(1)
  await expect(shown.locator('.money-card')).toContainText('212,999.50已收')
})

test("an order that was cancelled while the phone was offline isn't delivered", async ({ page, open, world }) => {
  const order = orderOf(world, phoneOf.boss, ({ status }) => status === AWAITS_DELIVERY)
  await page.route('**/userOrder/attachmentList*', (route) => route.abort())
  await open(`${PAGE}?orderID=${order.id}`)
  await shownPage(page).getByRole('tab', { name: '附件信息' }).click()
  await expect(shownPage(page).getByRole('button', { name: '重试' })).toBeVisible()

  await tap(page, '上传合同凭证')
  await expectRoute(page, '/pages/management/uploadVoucher/uploadVoucher')
  await page.route('**/userOrder/info*', (route) => route.abort())
  const failed = page.waitForEvent('requestfailed')
  await page.goBack()
  await failed
  await page.unrouteAll()
  order.status = CANCELLED
  await tap(page, '确认交车')
  await expectText(page, '内容已更新')
  expect(sent(world, '/apishop/userOrder/delivery')).toEqual([])
  await expect(shownPage(page).getByRole('button', { name: /^查看附件/ })).not.toHaveCount(0)
})

test('one retry loads the contract, payments and attachments', async ({ page, open, world }) => {
  const order = orderOf(world, phoneOf.boss, ({ status }) => status === AWAITS_DELIVERY)
  await page.route(/userOrder\/(contractInfo|collectionList|attachmentList)/, (route) => route.abort())
  await open(`${PAGE}?orderID=${order.id}`)
  await shownPage(page).getByRole('tab', { name: '收款记录' }).click()
  await expect(shownPage(page).getByRole('button', { name: '重试' })).toBeVisible()
  await page.unrouteAll()
  await tap(page, '重试')
  await expect(shownPage(page).getByText('已支付')).not.toHaveCount(0)
  await shownPage(page).getByRole('tab', { name: '附件信息' }).click()
  await expect(shownPage(page).getByRole('button', { name: /^查看附件/ })).not.toHaveCount(0)
  await shownPage(page).getByRole('tab', { name: '合同管理' }).click()
  await expectText(page, /^合同编号/)
})

test("a request for payment isn't repeated if the response was lost", async ({ page, open, world }) => {
  const order = orderOf(world, phoneOf.boss, ({ status }) => status === AWAITS_DEPOSIT)
  order.collections = []
  await open(`${PAGE}?orderID=${order.id}`)
  await loseResponse(page, 'userOrder/depositCollection')
  await tap(page, '去收定')
  await page.getByRole('button', { name: '确定' }).click()
  await expectText(page, '网络连接失败')
  await expect(page.getByText('收定金')).toBeHidden()
  await shownPage(page).getByRole('tab', { name: '收款记录' }).click()
  await expect(shownPage(page).getByText('待收款')).toBeVisible()
  await tap(page, '去收定')
  await expectText(page, '若需提醒用户支付')
  customerPays(world, order)
  await page.getByRole('button', { name: '确定' }).click()
  await expect(shownPage(page).getByText('待收款')).toHaveCount(0)
})

test('a voucher that failed to upload blocks nothing once its sheet is closed', async ({ page, open, world }) => {
  const order = orderOf(world, phoneOf.boss, ({ status }) => status === AWAITS_BALANCE)
  await open(`${PAGE}?orderID=${order.id}`)
  await tap(page, '去收尾款')
  await page.getByText('在线收款').click()
  await page.getByText('线下收款').click()
  await page.route('**/home/upload_image*', (route) => route.abort())
  const chooser = page.waitForEvent('filechooser')
  await page.getByText('图片信息').click()
  await (await chooser).setFiles('public/static/common/order-new.png')
  await expectText(page, '图片上传失败，请检查网络')
  await page.getByRole('button', { name: '取消' }).click()
  await tap(page, '标记为退单状态')
  await page.getByRole('button', { name: '确定' }).filter({ visible: true }).click()
  await expectText(page, '退单成功')
})

test("an online payment doesn't include a voucher chosen before", async ({ page, open, world }) => {
  const order = orderOf(world, phoneOf.boss, ({ status }) => status === AWAITS_BALANCE)
  await open(`${PAGE}?orderID=${order.id}`)
  await tap(page, '去收尾款')
  await page.getByText('在线收款').click()
  await page.getByText('线下收款').click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByText('图片信息').click()
  await (await chooser).setFiles('public/static/common/order-new.png')
  await expect(page.getByRole('button', { name: '删除图片' })).toBeVisible()
  await page.getByText('线下收款').click()
  await page.getByText('在线收款').click()
  await page.getByRole('button', { name: '确定' }).click()
  await expectText(page, 'isFromShop=true')
  const [body = ''] = sent(world, '/apishop/userOrder/retainageCollection')
  expect(JSON.parse(body)).toMatchObject({ attachment: [] })
})

test('an employee requests a rebate, the boss pays it with a coupon, and both see it as paid', async ({
  page,
  open,
  openAs,
  world,
}) => {
  const order = orderOf(world, phoneOf.manager, ({ status }) => status === DELIVERED)
  Object.assign(order, { partner_id: 90004, user_id: order.user_id || 7, commission_id: 0 })
  const store = world.store(order.shop_id)
  const before = store?.balance ?? 0

  const manager = await openAs(phoneOf.manager, `${PAGE}?orderID=${order.id}`)
  await expectText(manager, '合伙人返佣')
  await manager.getByRole('button', { name: '￥600' }).click()
  await expectText(manager, '当前等级最低金额为700')
  await expect(manager.getByText('账户余额')).toHaveCount(0)
  await manager.getByLabel('其他金额').fill('880.5')
  await manager.getByRole('button', { name: '申请支付' }).dblclick()
  await expectText(manager, '合伙人服务评论')
  await manager.getByRole('button', { name: '提交' }).click()
  await expectText(manager, '评价成功')
  const [body] = sent(world, '/apishop/subAccount/businessApply')
  expect(JSON.parse(body ?? '')).toEqual({
    type: 'user_order_commission',
    relationID: order.id,
    param: { commission: 880.5, commissionUserID: 90004 },
  })

  const applyID = applicationsOf(world).find(({ relation_id }) => relation_id === order.id)?.id
  await open(`${PAGE}?orderID=${order.id}&applyID=${applyID}`)
  await expect(page.getByPlaceholder('请输入返佣金额')).toHaveValue('880.5')
  await expectText(page, '￥780.5')
  await page.getByRole('button', { name: '确认支付' }).dblclick()
  await expect(shownPage(page).getByRole('button', { name: '已返佣' })).toBeDisabled()
  expect(sent(world, '/apishop/subAccount/agreeBusinessApply')).toHaveLength(1)
  expect(store?.balance).toBe(before - 780.5)
  await manager.reload()
  await expect(shownPage(manager).getByRole('button', { name: '已返佣' })).toBeDisabled()
})

test("a changed rebate survives a visit to another page, and isn't paid twice if the response is lost", async ({
  page,
  open,
  world,
}) => {
  const order = orderOf(world, phoneOf.manager, ({ status }) => status === DELIVERED)
  Object.assign(order, { partner_id: 90004, user_id: order.user_id || 7, commission_id: 0 })
  const { id } = addApplication(world, {
    type: 'user_order_commission',
    relation_id: order.id,
    shop_id: order.shop_id,
    sub_account_id: order.sub_account_id,
    param: JSON.stringify({ commission: 880.5, commissionUserID: 90004 }),
  })
  const store = world.store(order.shop_id)
  if (!store) throw new Error('No store')
  // All but 800 yuan are being withdrawn.
  const frozen = { action: '提现到银行卡', finance_type: 'pay', amount_source: 'platform', status: WAITING } as const
  book(world, { ...frozen, shop_id: order.shop_id, amount: freeOf(world, store) - 800 })
  // Recharged money can be spent even if it can't be withdrawn.
  const free = freeOf(world, store)
  world.answerNext('/apishop/finance/finance', {
    code: 0,
    data: { balance: `${free + 5000}`, canWithDrw: '0', freeze: '5000' },
  })
  await open(`${PAGE}?orderID=${order.id}&applyID=${id}`)
  const amount = page.getByPlaceholder('请输入返佣金额')
  await expect(amount).toHaveValue('880.5')
  await expectText(page, '￥800')
  await amount.fill('901')
  await expectText(page, '余额不足请修改金额')
  await amount.fill('750')
  await page.getByRole('button', { name: '充值' }).click()
  await expectRoute(page, '/pages/mine/coinRecharge/coinRecharge')
  await page.goBack()
  await expect(amount).toHaveValue('750')

  await loseResponse(page, 'subAccount/agreeBusinessApply')
  await page.getByRole('button', { name: '确认支付' }).click()
  await expect(shownPage(page).getByRole('button', { name: '已返佣' })).toBeDisabled()
  await expect(amount).toBeHidden()
  expect(sent(world, '/apishop/subAccount/agreeBusinessApply').map((body) => JSON.parse(body).param)).toMatchObject([
    { commission: 750 },
  ])
})

test('an order is read-only for colleagues, and can be cancelled by its owner', async ({ page, open, world }) => {
  const other = orderOf(world, phoneOf.manager, ({ status }) => status === AWAITS_BALANCE)
  await open(`${PAGE}?orderID=${other.id}`)
  await expect(shownPage(page).getByText('待付尾款')).toBeVisible()
  for (const name of ['去收尾款', '标记为退单状态', '上传合同凭证'])
    await expect(shownPage(page).getByRole('button', { name })).toHaveCount(0)

  const own = orderOf(
    world,
    phoneOf.boss,
    (order) => order.status === AWAITS_DELIVERY && order.intention_product_id > 0,
  )
  await open(`/pages/management/customerDetail/customerDetail?id=${own.customer_id}&type=mine`)
  await shownPage(page).getByRole('tab', { name: '意向产品' }).click()
  await tap(page, '查看订单')
  await tap(page, '标记为退单状态')
  await expectText(page, '标记退单状态该将失效')
  await page.getByRole('button', { name: '确定' }).click()
  await expectText(page, '退单成功')
  await expect(shownPage(page).getByRole('img', { name: '已退单' })).toBeVisible()
  // The progress bar stays at the step where the order was cancelled.
  await expect(shownPage(page).locator('.step-bar .done')).toHaveCount(3)
  // The intended car can be ordered again.
  await page.goBack()
  await expect(shownPage(page).getByRole('button', { name: '转为订单' })).toBeVisible()
})

test('filters for state and rebate exclude each other, and a search sends one request', async ({
  page,
  open,
  world,
}) => {
  await open('/pages/management/order/order')
  const last = () => JSON.parse(sent(world, '/apishop/userOrder/list').at(-1) ?? '{}')
  const menu = (name: string) => shownPage(page).getByRole('button', { name, exact: true })
  await menu('订单状态').click()
  await shownPage(page).getByRole('radio', { name: '待交车' }).click()
  await expect.poll(() => last().search?.status).toBe(4)
  await menu('更多').click()
  await tap(page, '本周')
  await shownPage(page).getByLabel('最低金额').fill('5000')
  await shownPage(page).getByRole('radio', { name: '待返佣' }).click()
  await tap(page, '确定')
  await expectText(page, '请输入最高金额')
  await shownPage(page).getByLabel('最高金额').fill('900000')
  await tap(page, '确定')
  await expect
    .poll(() => last().search)
    .toEqual({
      createTime: expect.stringMatching(/^\d+,\d+$/),
      status: '',
      businessType: '',
      totalAmount: '5000,900000',
      commissionStatus: 1,
    })
  // Midnight on this phone, in UTC.
  const clockOf = (seconds: string) => new Date(Number(seconds) * 1000).toISOString().slice(11, 16)
  expect(last().search.createTime.split(',').map(clockOf)).toEqual(['16:00', '16:00'])
  await menu('订单状态').click()
  await shownPage(page).getByRole('radio', { name: '全部' }).first().click()
  await expect.poll(() => last().search.commissionStatus).toBe('')
  expect(last().search).not.toHaveProperty('status')

  await tap(page, '搜索')
  await expectRoute(page, '/pages/management/order/search/search')
  const sentBefore = sent(world, '/apishop/userOrder/list').length
  await type(shownPage(page).getByPlaceholder('搜索客户名称/订单单号'), '雨桐')
  await expect(shownPage(page).getByText('我负责的', { exact: true })).toBeVisible()
  expect(sent(world, '/apishop/userOrder/list').slice(sentBefore)).toEqual([
    '{"page":1,"limit":10,"search":{"status":"","createTime":"","totalAmount":"","businessType":"","keyword":"雨桐"},"order":[]}',
  ])
})
