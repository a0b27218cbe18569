import type { Page } from '@playwright/test'
import { phoneOf } from '../../server/people'
import { expect, expectRoute, expectText, openPage, shownPage, tap, test } from '../helpers/phone'

const SIGN_IN = '/pages/main/JLogin/JLogin'

/** Sets the document's title to what is visible when the splash screen closes. */
const withSplash = (page: Page) =>
  page.addInitScript(() => {
    const closeSplash = () => (document.title = document.querySelector('.page:not(.hidden)')?.textContent ?? '')
    window.phone = { closeSplash }
  })

for (const [view, isKnown, text] of [
  ['JLogin', true, /欢迎使用沐弗车商/],
  ['guide', false, /\S/],
] as const) {
  test.describe('signed out', () => {
    test.use({ account: '' })

    test(`the splash screen stays until ${view} is visible`, async ({ page }) => {
      await withSplash(page)
      if (!isKnown) await page.addInitScript(() => localStorage.removeItem('app:launchFlag'))
      await page.route(`**/assets/${view}-*.js`, async (route) => {
        await new Promise((done) => setTimeout(done, 700))
        await route.continue()
      })
      await openPage(page, '/')
      await expectRoute(page, isKnown ? SIGN_IN : '/pages/main/guide/guide')
      await expect(page).not.toHaveTitle('沐弗车商')
      await expect(page).toHaveTitle(text)
    })
  })
}

test.describe('signed out', () => {
  test.use({ account: '' })

  test('the splash screen closes even if a link replaces the first page', async ({ page }) => {
    await withSplash(page)
    await openPage(page, `/?open=${encodeURIComponent('mvrshopapp://open?type=subAccountRegister&shopID=12')}`)
    await expectRoute(page, '/pages/shop/subAccountRegister/subAccountRegister')
    await expect(page).not.toHaveTitle('沐弗车商', { timeout: 3000 })
  })

  test('a boss without identity papers is asked for them after signing in, even if the brands load slowly', async ({
    page,
    open,
    world,
  }) => {
    world.requireAccount(phoneOf.boss).info = null
    world.answerNext('/apishop/car/pinpaiList', { delay: 2600, times: 9 })
    await open(SIGN_IN)
    await shownPage(page).getByText('密码登录').click()
    await shownPage(page).getByPlaceholder('请输入账号').fill(phoneOf.boss)
    await shownPage(page).getByPlaceholder('请输入密码').fill('car123456')
    await page.getByRole('checkbox').check()
    await tap(page, '登录')
    await expectRoute(page, '/pages/login/identityAuth/identityAuth')
    await expect(shownPage(page).getByRole('button').nth(1)).toBeVisible()
    await page.goBack()
    await expectRoute(page, '/pages/main/message/message')
  })
})

test('a complaint about an unknown subject still has a text field', async ({ page, open }) => {
  await open('/pages/common/complaint/complaint')
  await shownPage(page).getByPlaceholder('请输入您想说的话!').fill('车款对不上')
  await tap(page, '我要投诉')
  await expectText(page, '投诉对象不存在')
})
