import { customerCouponsOf } from '../../server/areas/coupon/customers'
import { expectRoute, expect, expectText, sent, shownPage, tap, test, tapTwice } from '../helpers/phone'

const COUPONS = '/pages/mine/coupon/coupon'
const DETAIL = '/pages/mine/couponDetail/couponDetail'
const WRITE_OFF = '/apishop/coupon/writeOffUserCoupon'

test("a customer's coupon can be redeemed once, by its code", async ({ page, open, world }) => {
  const [coupon] = customerCouponsOf(world)
  await open(`${COUPONS}?showHXPopup=1`)
  const find = page.getByRole('dialog', { name: '沐弗口令核销' }).getByRole('button', { name: '立即核销' })
  await find.click()
  await expectText(page, '请输入核销码')
  await page.getByPlaceholder('请输入核销码').fill(coupon?.code ?? '')
  await find.click()
  await expectRoute(page, DETAIL)
  await expectText(page, '使用门店：全部门店')
  await expect(shownPage(page).locator('.worth')).toContainText(/￥500\s*全场通用/)

  const writeOff = shownPage(page).getByRole('button', { name: '立即核销' })
  const release = world.holdNext(WRITE_OFF)
  await tapTwice(writeOff)
  release()
  await expectText(page, '核销成功')
  await expect(shownPage(page).getByRole('img', { name: '已使用' })).toBeVisible()
  await expect(writeOff).toHaveCount(0)
  expect(sent(world, WRITE_OFF)).toEqual([`{"code":"${coupon?.code}","id":${coupon?.id}}`])
})

test('a scanned code opens its coupon, and an invalid one shows a message', async ({ page, open, world }) => {
  const reserved = customerCouponsOf(world)[3]
  await open(COUPONS)
  await tap(page, '核销')
  const scan = async (text: string) => {
    await page.getByRole('button', { name: '扫一扫' }).click()
    await page.getByPlaceholder('或输入二维码内容').fill(text)
    await page.getByRole('button', { name: '确定' }).click()
  }
  await scan('8812')
  await expectText(page, '二维码无效')
  await scan('{"type":"car","coupon_code":"1"}')
  await expectText(page, '核销码无效')
  await page.goBack()
  await tap(page, '核销')
  await scan(JSON.stringify({ type: 'user_coupon', coupon_code: Number(reserved?.code) }))
  await tap(page, '立即核销')
  await expectText(page, '该优惠券仅限北港汽车资源中心使用')
  await expect(shownPage(page).getByRole('button', { name: '立即核销' })).toBeVisible()
})

test("the store's own coupons can be viewed but not redeemed", async ({ page, open, world }) => {
  await open(COUPONS)
  const rows = shownPage(page).locator('.coupon-card:visible')
  await expect(rows).toHaveCount(3)
  await rows.first().getByRole('button', { name: '使用说明' }).click()
  await expectText(page, /每笔订单限用一张/)
  await page.getByRole('button', { name: '我知道了' }).click()

  await shownPage(page).getByRole('tab', { name: '已过期' }).click()
  await expect(rows.getByRole('img', { name: '已过期' })).toHaveCount(1)
  await shownPage(page).getByRole('tab', { name: '待使用' }).click()
  await expect(rows).toHaveCount(3)
  const sentQueries = () =>
    world.requests
      .filter(({ path }) => path === '/apishop/coupon/list')
      .map(({ query }) => `${query.status} ${query.page}`)
  await expect.poll(sentQueries).toEqual(['1 1', '3 1', '1 1'])

  await rows.first().getByRole('heading').click()
  await expectRoute(page, DETAIL)
  await expectText(page, '有效期:')
  await expect(shownPage(page).getByRole('button', { name: '立即核销' })).toHaveCount(0)
})
