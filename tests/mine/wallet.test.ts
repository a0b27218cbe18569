import { DONE, ledgerOf } from '../../server/areas/finance/ledger'
import { phoneOf } from '../../server/people'
import { plus } from '../../src/model/money'
import { expectRoute, expect, loseResponse, expectText, sent, shownPage, tap, test, tapTwice } from '../helpers/phone'

const RECHARGE = '/pages/mine/coinRecharge/coinRecharge'
const WITHDRAW = '/pages/management/withdrawDeposit/withdrawDeposit?canWithDrw=12860.50'

test('a recharge is paid once, and the balance is the sum of the bills', async ({ page, open, world }) => {
  const store = world.store(world.requireAccount(phoneOf.boss).shop_id)
  const before = store?.balance ?? 0
  await open('/pages/mine/coinRecord/coinRecord')
  await expectText(page, '可提现:')
  await tap(page, '充值')
  for (const key of ['5', '0', '0']) await tap(page, key)
  await tapTwice(shownPage(page).getByRole('button', { name: '充值', exact: true }))
  await page.getByRole('button', { name: '成功' }).click()
  await expectText(page, '充值方式')
  expect(sent(world, '/apishop/coin/recharge')).toEqual(['{"money":"500","payType":1}'])
  await expect.poll(() => store?.balance).toBe(before + 500)
  await tap(page, '返回')
  await expect(shownPage(page).locator('.total')).toHaveText(`￥${(before + 500).toFixed(2)}`)

  await tap(page, '账单')
  const bills = shownPage(page).locator('.bill-row')
  await expect(bills.first()).toContainText('+500.00')
  const done = ledgerOf(world).filter(({ shop_id, status }) => shop_id === store?.id && status === DONE)
  const sum = plus(...done.map(({ finance_type, amount }) => (finance_type === 'income' ? amount : -amount)))
  expect(sum).toBe(before + 500)
  await bills.first().click()
  await expectText(page, '微信')
})

test('a long list of bills renders only some of them, even if the phone is never idle', async ({
  page,
  open,
  world,
}) => {
  await page.addInitScript(() => Object.assign(window, { requestIdleCallback: () => 0 }))
  const [bill] = ledgerOf(world)
  if (!bill) throw new Error('There are no bills')
  for (let i = 0; i < 1000; i++) ledgerOf(world).push({ ...bill, id: 10_000_000 + i })
  await open('/pages/mine/billingDetails/billingDetails')
  const bills = shownPage(page).locator('.bill-row')
  await expect(bills.first()).toBeVisible()
  const most = await shownPage(page)
    .locator('.scroller')
    .evaluate(async (scroller) => {
      let most = 0
      while (scroller.scrollTop < 20_000) {
        scroller.scrollTop += 200
        await new Promise(requestAnimationFrame)
        most = Math.max(most, scroller.querySelectorAll('.bill-row').length)
      }
      return most
    })
  expect(most).toBeLessThan(150)
})

test("a cancelled payment cancels the recharge, and amounts out of range aren't sent", async ({
  page,
  open,
  world,
}) => {
  await open(RECHARGE)
  await tap(page, '0')
  await expectText(page, '充值金额最少为1元，请调高金额后再试')
  await page.getByRole('button', { name: '确定' }).click()
  await tap(page, '5')
  await shownPage(page).getByRole('radio', { name: '支付宝支付' }).click()
  await tap(page, '确认充值')
  await page.getByRole('button', { name: '取消' }).click()
  await expectText(page, '充值失败')
  await expect.poll(() => sent(world, '/apishop/coin/cancelRecharge').length).toBe(1)
  for (const key of ['0', '0', '0', '0', '1']) await tap(page, key)
  await expectText(page, '充值金额最多为100000元，请降低金额后再试')
  expect(sent(world, '/apishop/coin/recharge')).toHaveLength(1)
})

test('a double tap requests a withdrawal once', async ({ page, open, world }) => {
  const store = world.store(world.requireAccount(phoneOf.boss).shop_id)
  if (!store) throw new Error('The boss has no store')
  Object.assign(store, { gongzhang_name: '', gongzhang_number: '', gongzhang_bank_name: '' })
  await open(WITHDRAW)
  await tap(page, '全部提现')
  await tap(page, '立即提现')
  await expectText(page, '请选择提现方式')

  await shownPage(page).getByRole('button', { name: '银行卡' }).click()
  await tap(page, '保存')
  await expectText(page, '请输入账户名')
  await shownPage(page).getByPlaceholder('请输入账户名').fill('晨光汽车')
  await shownPage(page).getByPlaceholder('请输入账号号码').fill('62220000')
  await shownPage(page).getByPlaceholder('请输入开户行支行名称').fill('城西支行')
  await tap(page, '保存')
  await expectText(page, '请输入正确的账号号码')
  await shownPage(page).getByPlaceholder('请输入账号号码').fill('622200001111')
  await tap(page, '保存')
  await shownPage(page).getByRole('radio', { name: '银行卡' }).click()
  await tapTwice(shownPage(page).getByRole('button', { name: '立即提现' }))
  await expectText(page, '提现方式')
  expect(sent(world, '/apishop/finance/withdrawApply')).toEqual([
    '{"withdraw_type":3,"amount":"12860.50","bank_name":"晨光汽车","bank_number":"622200001111","bank_thename":"城西支行"}',
  ])
})

test('a withdrawal uses the current bank account and balance', async ({ page, open, world }) => {
  const store = world.store(world.requireAccount(phoneOf.boss).shop_id)
  await open('/pages/mine/coinRecord/coinRecord')
  await expectText(page, '可提现:')
  // A colleague changes the bank account in the meantime.
  const now = { gongzhang_name: '晨光汽车', gongzhang_number: '622200009999', gongzhang_bank_name: '城东支行' }
  Object.assign(store ?? {}, now, { balance: 90_000 })
  await tap(page, '提现')
  await shownPage(page).getByRole('radio', { name: '银行卡' }).click()
  for (const key of ['8', '0', '0', '0', '0']) await tap(page, key)
  await expect(shownPage(page)).not.toContainText('输入金额超过可提现金额')
  await tap(page, '立即提现')
  await expect
    .poll(() => sent(world, '/apishop/finance/withdrawApply'))
    .toEqual([
      '{"withdraw_type":3,"amount":"80000","bank_name":"晨光汽车","bank_number":"622200009999","bank_thename":"城东支行"}',
    ])
})

test('binding Alipay verifies the current phone number', async ({ page, open, world }) => {
  const store = world.store(world.requireAccount(phoneOf.boss).shop_id)
  if (store) store.alipay = null
  await open('/pages/mine/coinRecord/coinRecord')
  // The number has been changed on another phone.
  await expectText(page, '可提现:')
  world.requireAccount(phoneOf.boss).phone = '13900000026'
  await shownPage(page).getByRole('button', { name: '我的支付宝' }).click()
  await expectText(page, /手机139.+0026/)
  await tap(page, '发送验证码')
  await shownPage(page).getByRole('timer').click()
  await expectText(page, '倒计时结束后再发送')
  await shownPage(page).getByRole('textbox').fill('123456')
  await tap(page, '下一步')
  await page.getByRole('button', { name: '成功' }).click()
  await expectText(page, '绑定成功')
  await expect(shownPage(page).getByRole('button', { name: '我的支付宝' })).toContainText('解绑')
})

test('leaving before the payment cancels the recharge', async ({ page, open, world }) => {
  await open('/pages/mine/coinRecord/coinRecord')
  await tap(page, '充值')
  await tap(page, '5')
  const release = world.holdNext('/apishop/coin/recharge')
  await tap(page, '确认充值')
  await expect.poll(() => sent(world, '/apishop/coin/recharge').length).toBe(1)
  await page.goBack()
  await expectText(page, '钱包总额（元）')
  release()
  await expect.poll(() => sent(world, '/apishop/coin/cancelRecharge').length).toBe(1)
  await expect(page.getByText('微信支付')).toHaveCount(0)
})

test('a payment interrupted by a reload asks before it is repeated', async ({ page, open, world }) => {
  await open(RECHARGE)
  await tap(page, '5')
  await tap(page, '确认充值')
  await expectText(page, '预付单号')
  await page.reload()
  await tap(page, '5')
  await tap(page, '确认充值')
  await expectText(page, /可能已经成功/)
  expect(sent(world, '/apishop/coin/recharge')).toHaveLength(1)
})

test('a bound Alipay account can be chosen while it is loading', async ({ page, open, world }) => {
  const store = world.store(world.requireAccount(phoneOf.boss).shop_id)
  if (store) store.alipay = { nick_name: '林', alipay_user_id: '2088' }
  const release = world.holdNext('/apishop/shop/alipayInfo')
  await open(WITHDRAW)
  await shownPage(page).getByRole('button', { name: '支付宝' }).click()
  release()
  await expect(shownPage(page).getByRole('radio', { name: '支付宝' })).toBeChecked()
})

test("an unknown balance isn't shown as 0", async ({ page, open, world }) => {
  world.answerNext('/apishop/finance/finance', { code: 1, message: '系统繁忙', times: 2 })
  await open('/pages/mine/coinRecord/coinRecord')
  await expectText(page, '系统繁忙')
  const total = shownPage(page).locator('.total')
  await expect(total).toHaveText('￥-')
  await expect(shownPage(page).getByText('可提现:')).toHaveText('可提现:-')
  await tap(page, '提现')
  await expectText(page, '提现金额')
  await expect(page.getByText(/可提现金额/)).toBeHidden()
  await tap(page, '返回')
  await expect(total).toHaveText(/^￥\d/)
})

test("frozen money can't be withdrawn, and a cancelled recharge is listed as failed", async ({ page, open, world }) => {
  await open('/pages/mine/coinRecord/coinRecord')
  const withdraw = async (enter: () => Promise<void>) => {
    await tap(page, '提现')
    await shownPage(page).getByRole('radio', { name: '银行卡' }).click()
    await enter()
    await tap(page, '立即提现')
    await expectText(page, '提现方式')
    await page.goBack()
  }
  await withdraw(async () => {
    for (const key of ['5', '0', '0', '0']) await tap(page, key)
  })
  await withdraw(() => tap(page, '全部提现'))
  const amounts = sent(world, '/apishop/finance/withdrawApply').map((body) => JSON.parse(body ?? '{}').amount)
  expect(amounts).toEqual(['5000', '7860.50'])

  await tap(page, '充值')
  await tap(page, '5')
  await tap(page, '确认充值')
  await page.getByRole('button', { name: '取消' }).click()
  await expectText(page, '充值失败')
  await page.goBack()
  await tap(page, '账单')
  await shownPage(page).locator('.bill-row').first().click()
  await expectRoute(page, '/pages/mine/dealDetail/dealDetail')
  await expect(shownPage(page)).toContainText('失败+5.00')
})

test('the old balance is hidden after a withdrawal without a response', async ({ page, open, world }) => {
  await open(WITHDRAW)
  await shownPage(page).getByRole('radio', { name: '银行卡' }).click()
  await tap(page, '5')
  await tap(page, '收起键盘')
  await expectText(page, /可提现金额/)
  world.answerNext('/apishop/finance/finance', { drop: true, times: 9 })
  await loseResponse(page, 'apishop/finance/withdrawApply')
  await tap(page, '立即提现')
  await expect(page.getByText(/可提现金额/)).toBeHidden()
})

test('a withdrawal confirmed after going back updates the frozen amount', async ({ page, open, world }) => {
  await open('/pages/mine/coinRecord/coinRecord')
  await tap(page, '提现')
  await shownPage(page).getByRole('radio', { name: '银行卡' }).click()
  await tap(page, '全部提现')
  const release = world.holdNext('/apishop/finance/withdrawApply')
  await tap(page, '立即提现')
  await expect.poll(() => sent(world, '/apishop/finance/withdrawApply').length).toBe(1)
  await page.goBack()
  await expectText(page, '冻结:0.00')
  release()
  await expectText(page, '冻结:12860.50')
})
