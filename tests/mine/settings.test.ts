import type { Page } from '@playwright/test'
import { release } from '../../server/areas/index/platform'
import { phoneOf } from '../../server/people'
import { expect, expectRoute, expectText, sent, shownPage, tap, test, waitForRender } from '../helpers/phone'

const SIGN_IN = '/pages/main/JLogin/JLogin'
const SETTINGS = '/pages/mine/setting/setting'
const SECURITY = '/pages/mine/setting/safetyInfo/safetyInfo'
const EDIT = '/apishop/subAccount/editSetting'

const storedValue = (page: Page, key: string) => page.evaluate((key) => localStorage.getItem(`app:${key}`), key)
const notice = (page: Page, name: string) => shownPage(page).getByRole('switch', { name })
/** Taps a row by part of its name, which also includes its value. */
const row = (page: Page, name: string) => shownPage(page).getByRole('button', { name }).click()

test('a refused sign-out keeps the session and can be retried', async ({ page, open, world }) => {
  await open(SETTINGS)
  await tap(page, '退出登录')
  world.answerNext('/apishop/signOut', { message: '系统繁忙' })
  await tap(page, '确 定')
  await expectText(page, '系统繁忙')
  await expectText(page, /确定退出？/)
  expect(await storedValue(page, 'JisLogin')).toBe('true')

  await tap(page, '确 定')
  await expectRoute(page, SIGN_IN)
  expect([await storedValue(page, 'JisLogin'), await storedValue(page, 'accountID')]).toEqual(['false', '""'])
  expect(world.sessions.size).toBe(0)
  const ended = world.requests.map(({ path }) => path).filter((path) => /deleteFd|signOut/.test(path))
  expect(ended.slice(-2)).toEqual(['/apishop/communication/deleteFd', '/apishop/signOut'])
})

test('signing out works with an expired session', async ({ page, open, world }) => {
  await open(SETTINGS)
  await tap(page, '退出登录')
  world.expire(phoneOf.boss)
  await tap(page, '确 定')
  await expectRoute(page, SIGN_IN)
  expect(await storedValue(page, 'Jtoken')).toBe('""')
})

test('identity pages depend on the latest review result', async ({ page, open, world }) => {
  const info = world.account(phoneOf.boss)?.info
  if (!info) throw new Error('The boss has no papers')
  await open(SECURITY)
  await expect(shownPage(page).getByRole('button', { name: '身份认证' })).toContainText('已认证')

  info.op_idcard_status = 0
  await row(page, '企业认证')
  await expectText(page, '资料审核中，加急请联系在线客服')
  await expectRoute(page, SECURITY)

  info.op_idcard_status = 2
  await row(page, '企业认证')
  await expectRoute(page, '/pages/login/companyAuthInfo/companyAuthInfo')
  await page.goBack()

  // A result that arrives after leaving the page opens nothing, even after going back.
  const release = world.holdNext('/apishop/auth/userInfo')
  await row(page, '企业认证')
  await row(page, '设置密码')
  await expectRoute(page, '/pages/login/JsettingPassword/JsettingPassword')
  const word = page.waitForResponse(/auth\/userInfo/)
  release()
  await word
  await waitForRender(page)
  await page.goBack()

  info.op_idcard_status = -1
  await row(page, '身份认证')
  await expectText(page, '还未上传个人资料，请完善资料')
  await page.getByRole('button', { name: '确定' }).click()
  await expectRoute(page, '/pages/login/auth-realname/auth-realname')
  await expect(shownPage(page)).toContainText(`手机号码${phoneOf.boss}`)
})

test('the voice reminder is turned off only after a confirmation', async ({ page, open, world }) => {
  const voice = notice(page, '收到语音提醒开关')
  await open('/pages/mine/messageNotification/messageNotification')
  await expect(voice).toBeChecked()
  const answer = (name: string) => page.getByRole('button', { name, exact: true }).click()
  for (const cancel of [() => answer('取消'), () => page.goBack()]) {
    await voice.click()
    await expect(voice).not.toBeChecked()
    await cancel()
    await expect(voice).toBeChecked()
  }
  expect(sent(world, EDIT)).toEqual([])

  world.answerNext(EDIT, { message: '系统繁忙' })
  await voice.click()
  await answer('确定')
  await expectText(page, '系统繁忙')
  await expect(voice).not.toBeChecked()
  expect(sent(world, EDIT)).toEqual(['{"key":"voice_reminder","value":0}'])

  await voice.click()
  await expect(voice).toBeChecked()
  await expect.poll(() => storedValue(page, 'voice_reminder')).toBe('1')
  await expect.poll(() => sent(world, EDIT).at(-1)).toBe('{"key":"voice_reminder","value":1}')
})

test('a refused notification setting reverts', async ({ page, open, world }) => {
  await open(SETTINGS)
  await expect.poll(() => storedValue(page, 'settingNotList')).toContain('priceNotice')
  await row(page, '通知设置')
  world.answerNext(EDIT, { message: '系统繁忙' })
  await notice(page, '价格通知').click()
  await expectText(page, '系统繁忙')
  await expect(notice(page, '价格通知')).toBeChecked()
  await page.goBack()
  await row(page, '通知设置')
  await expect(notice(page, '价格通知')).toBeChecked()

  await notice(page, '金币变化').click()
  await expectText(page, '设置成功')
  expect(sent(world, EDIT).at(-1)).toBe('{"key":"coinNotice","value":0,"settingType":"push"}')
  expect((await storedValue(page, 'settingNotList'))?.match(/"key":"\w+","checked":false/g)).toEqual([
    '"key":"coinNotice","checked":false',
  ])
})

test.describe('on an iPhone', () => {
  test.use({ userAgent: 'iPhone' })

  test('a new version opens in the app store', async ({ page, context, open, world }) => {
    release(world, '2.6.0', '报价单可以直接发给客户。')
    await open(SETTINGS)
    const shop = context.waitForEvent('page')
    await page.getByRole('button', { name: '立即更新' }).click()
    await shop
    await expect(page.getByText('正在下载新版本')).toHaveCount(0)
  })
})

test('a new version is installed from a package, which can be deleted', async ({ page, open, world }) => {
  release(world, '2.6.0', '报价单可以直接发给客户。')
  await open(SETTINGS)
  await expectText(page, '发现新版本 2.6.0')
  await page.getByRole('button', { name: '以后再说' }).click()
  const toAbout = () => row(page, '关于')
  await toAbout()
  await row(page, '检测新版本')
  await expectText(page, '正在获取新版本信息......')
  await expectText(page, '报价单可以直接发给客户。')
  await tap(page, '立即更新')
  await expectText(page, '安装新版本')
  await page.getByRole('button', { name: '取消' }).click()
  await page.goBack()
  await toAbout()
  await shownPage(page).getByRole('button', { name: '清除缓存 3.24MB' }).click()
  await page.getByRole('button', { name: '立即清除' }).click()
  await expectText(page, '缓存清理完成')
  await expect(shownPage(page).getByRole('button', { name: '清除缓存 0B', exact: true })).toBeVisible()
})
