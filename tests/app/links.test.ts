import { expectRoute, test } from '../helpers/phone'

test('a shared car opens once, even if the app is reloaded after going back', async ({ page }) => {
  await page.clock.install()
  await page.goto(`/?open=${encodeURIComponent('mvrshopapp://open?type=newcardetail&id=7')}`)
  await expectRoute(page, '/pages/client/youshiDetail/youshiDetail')
  await page.goBack()
  await expectRoute(page, '/pages/main/message/message')
  await page.reload()
  await page.clock.fastForward(1000)
  await expectRoute(page, '/pages/main/message/message')
})
