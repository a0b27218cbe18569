import type { Page } from '@playwright/test'
import { admit } from '../../server/areas/auth/joining'
import { phoneOf } from '../../server/people'
import { expect, expectRoute, expectText, sent, shownPage, tap, test } from '../helpers/phone'

const SIGN_IN = '/pages/main/JLogin/JLogin'
const REGISTER = '/pages/main/JRegister/JRegister'
const MESSAGES = '/pages/main/message/message'
const OPEN_STORE = '/pages/login/create-join/create-join'

const type = (screen: Page, field: string, text: string) => shownPage(screen).getByPlaceholder(field).fill(text)
const token = (screen: Page) => screen.evaluate(() => localStorage.getItem('app:Jtoken'))

async function enterCode(screen: Page, phone: string, code = '123456') {
  await type(screen, '请输入手机号', phone)
  await tap(screen, '验证码')
  await expectText(screen, '验证码已发送')
  await type(screen, '请输入验证码', code)
  await screen.getByRole('checkbox').check()
  await tap(screen, '登录')
}

test.describe('signed out', () => {
  test.use({ account: '' })
  test.beforeEach(({ open }) => open(SIGN_IN))

  test('a dealer signs in with a verification code after some mistakes', async ({ page, world }) => {
    await page.clock.install({ time: '2026-03-18T10:00' })
    await tap(page, '验证码')
    await expectText(page, '请输入手机号码')
    await type(page, '请输入手机号', '+86 138 0000 0026')
    await tap(page, '验证码')
    await expectText(page, '手机号码格式错误')
    expect(sent(world, '/apishop/auth/loginSms')).toEqual([])

    await type(page, '请输入手机号', '138 0000 0026')
    await page.clock.pauseAt('2026-03-18T10:10')
    await tap(page, '验证码')
    await expectText(page, '60s后重试')
    await page.getByText('密码登录').click()
    await page.clock.runFor(59_000)
    await page.getByText('验证码登录').click()
    await expectText(page, '1s后重试')
    await page.clock.runFor(1000)
    await expect(page.getByRole('button', { name: '验证码', exact: true })).toBeVisible()
    await page.clock.resume()

    await type(page, '请输入验证码', '654321')
    await tap(page, '登录')
    await tap(page, '取 消')
    await expect(page.getByRole('checkbox')).not.toBeChecked()
    await tap(page, '登录')
    await tap(page, '确 定')
    await expectText(page, '验证码错误')

    await expect(page.getByPlaceholder('请输入手机号')).toHaveValue(phoneOf.boss)
    await type(page, '请输入验证码', '123456')
    await page.getByPlaceholder('请输入验证码').press('Enter')
    await expectRoute(page, MESSAGES)
    expect(sent(world, '/apishop/auth/login')).toEqual([
      expect.stringMatching(/^{"phone":"13800000026","code":"654321","login_type":"captcha","uni_client_id":"\w+"}$/),
      expect.stringContaining('"code":"123456"'),
    ])
  })

  test('a double tap signs in with a password once', async ({ page, world }) => {
    const release = world.holdNext('/apishop/auth/login')
    await page.getByText('密码登录').click()
    await type(page, '请输入账号', '008613800000026')
    await type(page, '请输入密码', 'car123456')
    await page.getByRole('checkbox').check()
    await shownPage(page).getByRole('button', { name: '登录', exact: true }).dblclick()
    await page.getByPlaceholder('请输入密码').press('Enter')
    release()
    await expectRoute(page, MESSAGES)
    expect(sent(world, '/apishop/auth/login')).toEqual([
      expect.stringMatching(
        /^{"phone":"008613800000026","password":"car123456","login_type":"password","uni_client_id":"\w+"}$/,
      ),
    ])
  })

  for (const refusal of [{ code: 403, message: '账号已停用' }, { status: 401 }]) {
    test(`a refused account (${JSON.stringify(refusal)}) stays on the sign-in page`, async ({
      page,
      world,
      errors,
    }) => {
      await page.clock.install()
      world.answerNext('/apishop/auth/userInfo', refusal)
      await enterCode(page, phoneOf.boss)
      await expectText(page, refusal.message ?? '登录token失效,请重新登录')
      await page.clock.runFor(3000)
      await expectRoute(page, SIGN_IN)
      await expect(page.getByPlaceholder('请输入手机号')).toHaveValue(phoneOf.boss)
      world.sendSms(phoneOf.boss, 'login')
      await tap(page, '登录')
      await expectRoute(page, MESSAGES)
      await expectText(page, '何文舟')
      errors.length = 0
    })
  }

  test('a phone without free storage shows a message and goes on', async ({ page }) => {
    await page.evaluate(() => {
      for (const area of [localStorage, sessionStorage]) {
        for (let text = 'x'.repeat(2 ** 20); text;) {
          try {
            area.setItem(`full ${area.length}`, text)
          } catch {
            text = text.slice(0, text.length >> 1)
          }
        }
      }
    })
    await enterCode(page, phoneOf.boss)
    await expectText(page, /手机存储空间已满/)
    await expectRoute(page, MESSAGES)
    await expectText(page, '何文舟')
  })

  test('signing in with a new number creates an account and leads to opening a store', async ({ page, world }) => {
    await enterCode(page, '13911112222')
    await expectText(page, '注册成功')
    expect(sent(world, '/apishop/auth/register')).toEqual([
      '{"phone":"13911112222","code":"123456","register_type":"login"}',
    ])
    await expectRoute(page, OPEN_STORE)
    expect(world.signedIn(JSON.parse((await token(page)) ?? ''))?.phone).toBe('13911112222')
    await page.goBack()
    await expectRoute(page, SIGN_IN)
    expect(await token(page)).toBe('""')
  })

  test('an applicant sees the state of the application, also after a restart', async ({ page, world }) => {
    await enterCode(page, phoneOf.applicant)
    await expectRoute(page, '/pages/login/audit-result/audit-result')
    await expectText(page, '您加入「禾岸汽车销售中心」的申请正在审核中，请耐心等待')
    admit(world, phoneOf.applicant, 'pass')
    await page.reload()
    await expectRoute(page, MESSAGES)
  })

  test('signing in with an unknown number offers to register', async ({ page, world }) => {
    await page.getByText('密码登录').click()
    await type(page, '请输入账号', '13911112222')
    await type(page, '请输入密码', 'new-pass1')
    await page.getByRole('checkbox').check()
    await tap(page, '登录')
    await expectText(page, /^账号未注册$/)
    await page.getByRole('button', { name: '去注册' }).click()
    await expectRoute(page, REGISTER)
    await tap(page, '注册')
    await expectText(page, '请输入验证码')
    await tap(page, '获取验证码')
    await expectText(page, '验证码已发送')
    await type(page, '请输入验证码', '123456')
    await type(page, '设置登录密码', 'new-pass1')
    await type(page, '确认登录密码', 'new-pass1')
    await tap(page, '注册')
    await expectRoute(page, OPEN_STORE)
    expect(sent(world, '/apishop/auth/register').at(-1)).toMatch(
      /^{"phone":"13911112222","code":"123456","password":"new-pass1","comfirm_password":"new-pass1","uni_client_id":"\w+","register_type":"register"}$/,
    )
  })

  test("leaving the registration before its response doesn't sign in", async ({ page, world }) => {
    await page.clock.install()
    await tap(page, '注册账号')
    await type(page, '请输入手机号', '13911112222')
    await tap(page, '获取验证码')
    await type(page, '请输入验证码', '123456')
    await type(page, '设置登录密码', 'new-pass1')
    await type(page, '确认登录密码', 'new-pass1')
    const release = world.holdNext('/apishop/auth/register')
    await tap(page, '注册')
    await page.goBack()
    release()
    await expectText(page, '注册成功')
    await page.clock.fastForward(2000)
    await expectRoute(page, SIGN_IN)
    expect(await token(page)).toBe('""')
  })

  test('a new phone shows the guide once', async ({ page }) => {
    await page.evaluate(() => localStorage.removeItem('app:launchFlag'))
    await page.reload()
    await expectRoute(page, '/pages/main/guide/guide')
    await page.getByRole('button', { name: '跳过' }).first().click()
    await expectRoute(page, SIGN_IN)
    await page.reload()
    await expectRoute(page, SIGN_IN)
  })

  test('a forgotten password can be reset', async ({ page, world }) => {
    await page.getByText('密码登录').click()
    await tap(page, '忘记密码')
    await type(page, '请输入手机号', phoneOf.boss)
    await tap(page, '获取验证码')
    await expectText(page, '验证码已发送')
    await type(page, '请输入验证码', '123456')
    await type(page, '设置新密码', 'new-pass1')
    await type(page, '确认新密码', 'new-pass2')
    await tap(page, '确认修改并登录')
    await expectText(page, '两次输入的密码不一致')
    await type(page, '确认新密码', 'new-pass1')
    await tap(page, '确认修改并登录')
    await expectText(page, '密码修改成功，请重新登录')
    await expectRoute(page, SIGN_IN)
    expect(sent(world, '/apishop/auth/reset').at(-1)).toBe(
      '{"phone":"13800000026","code":"123456","password":"new-pass1","comfirm_password":"new-pass1"}',
    )
  })
})

test('maintenance closes the app with a reason until it is over', async ({ page, open, world }) => {
  world.maintenance('系统升级，预计 23:00 恢复')
  await open()
  await expectRoute(page, '/pages/login/underMaintenance/underMaintenance')
  await expect(page.getByText('系统升级，预计 23:00 恢复')).toHaveCount(1)
  world.maintenance(null)
  await tap(page, '确定')
  await expectRoute(page, MESSAGES)
})

test('changing the password needs one new sign-in', async ({ page, open, world }) => {
  await page.clock.install()
  await open('/pages/login/JsettingPassword/JsettingPassword')
  await tap(page, '忘记原密码')
  await tap(page, '返回')
  await type(page, '请输入旧密码', 'car123456')
  await type(page, '请输入新密码', 'new-pass1')
  await type(page, '请确认新密码', 'new-pass1')
  // A new password ends all sessions, including this one.
  for (const path of ['signOut', 'communication/deleteFd']) world.answerNext(`/apishop/${path}`, { code: 401 })
  const refusal = page.waitForResponse(/\/signOut/)
  await tap(page, '完成')
  await expectRoute(page, SIGN_IN)
  await (await refusal).finished()
  await expectText(page, '密码修改成功，请重新登录')
  expect(sent(world, '/apishop/auth/changePassword')).toEqual([
    '{"phone":"13800000026","old_password":"car123456","password":"new-pass1","comfirm_password":"new-pass1"}',
  ])
  await type(page, '请输入手机号', phoneOf.boss)
  await page.clock.fastForward(1800)
  await expect(page.getByPlaceholder('请输入手机号')).toHaveValue(phoneOf.boss)
})

test('changing the phone number verifies both numbers', async ({ page, open, world }) => {
  await open('/pages/login/rebindPhone/rebindPhone')
  await type(page, '请输入验证码', '12345')
  await tap(page, '下一步')
  await expectText(page, '请输入验证码')
  await tap(page, '验证码')
  await expectText(page, /^\d\d秒$/)
  await type(page, '请输入验证码', '123456')
  await tap(page, '下一步')
  await type(page, '请输入新手机号码', '13911112222')
  await tap(page, '验证码')
  await expectText(page, /^\d\d秒$/)
  await type(page, '请输入验证码', '123456')
  await tap(page, '下一步')
  await expectText(page, '更改成功')
  expect(sent(world, '/apishop/home/update_phone')).toEqual(['{"phone":"13911112222","code":"123456"}'])
  expect(world.requests.find(({ path }) => path === '/apishop/home/check_old_phone')?.query).toMatchObject({
    code: '123456',
  })
})
