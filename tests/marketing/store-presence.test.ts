import { renderSVG } from 'uqr'
import { customerCouponsOf } from '../../server/areas/coupon/customers'
import { expect, expectRoute, expectText, shownPage, tap, test } from '../helpers/phone'

test("the saved poster contains the official account's QR code", async ({ page, open, world }) => {
  // A coupon's code, so that the app's own scanner can check the poster.
  const coupon = { type: 'user_coupon', coupon_code: Number(customerCouponsOf(world)[0]?.code) }
  const content = renderSVG(JSON.stringify(coupon))
  world.uploads.set('codes/official-account.svg', { type: 'image/svg+xml', content })
  const release = world.holdNext('/apishop/shop/officialAccountQrcode')
  await open('/pages/shop/gzhCode/gzhCode')
  await shownPage(page).getByRole('img', { name: '关注公众号' }).click({ delay: 700 })
  const file = page.waitForEvent('download')
  await page.getByRole('button', { name: '保存', exact: true }).click()
  release()
  const poster = await (await file).path()
  await expectText(page, '保存成功')

  await open('/pages/mine/coupon/coupon')
  await tap(page, '核销')
  await page.getByRole('button', { name: '扫一扫' }).click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '从相册选择' }).click()
  await (await chooser).setFiles(poster)
  await expectRoute(page, '/pages/mine/couponDetail/couponDetail')
})

test('a store page shows its certifications and leads to a map', async ({ page, open, world }) => {
  const store = world.stores.find(({ name }) => name === '云杉汽车')
  Object.assign(store ?? {}, { authentication_type: 2 })
  await open(`/pages/shop/storeInfo/storeInfo?id=${store?.id}`)
  await expect(shownPage(page).locator('.store-checks')).toHaveText('营业执照身份证')
  await expectText(page, '认证店')
  await tap(page, '导航')
  await page.getByRole('button', { name: '高德地图' }).click()
  await expectText(page, /poiname=.*&lat=31\.8\d+&lon=117\.\d+/)
})
