import type { Page } from '@playwright/test'
import { phoneOf } from '../../server/people'
import { expect, expectRoute, expectText, followLink, sent, shownPage, storedOn, tap } from '../helpers/phone'
import { SERVER_ORIGIN } from '../helpers/setup'
import { test } from './simulated-phone'

const emit = (page: Page, event: string, data?: object) =>
  page.evaluate(([event, data]) => window.simulatedPhone.emit(event, data), [event, data] as const)
const expectCall = (page: Page, name: string) =>
  expect.poll(() => page.evaluate((name) => window.simulatedPhone.calls.find(([call]) => call === name)?.[1], name))

test('the back button closes pages one by one, then minimizes the app', async ({ page, start }) => {
  await start()
  await expectCall(page, 'SplashScreen.hide').toBeDefined()
  await followLink(page, '/pages/mine/setting/setting')
  await expectRoute(page, '/pages/mine/setting/setting')
  await emit(page, 'backButton')
  await expectRoute(page, '/pages/main/message/message')
  await expectCall(page, 'App.minimizeApp').toBeUndefined()
  await emit(page, 'backButton')
  await expectCall(page, 'App.minimizeApp').toBeDefined()
})

test.describe('after the phone has cleared the web view', () => {
  test.use({ storageState: { cookies: [], origins: [] } })

  test('the account is restored from a copy, which is renewed when the app is hidden', async ({
    page,
    start,
    server,
  }) => {
    const stored = storedOn(server, phoneOf.boss).origins[0]?.localStorage ?? []
    const copy = Object.fromEntries(stored.map(({ name, value }) => [name, value]))
    await start({ 'Preferences.get': { value: JSON.stringify(copy) } })
    await expectRoute(page, '/pages/main/message/message')
    await page.evaluate(() => {
      Object.defineProperty(document, 'hidden', { value: true })
      document.dispatchEvent(new Event('visibilitychange'))
    })
    await expectCall(page, 'Preferences.set').toMatchObject({ value: expect.stringContaining('"app:Jtoken"') })
  })
})

test('a notice tapped before the start opens its page, and so does a link', async ({ page, start }) => {
  const notification = { body: '新消息', extra: { location: '/pages/mine/setting/setting' } }
  await start({}, { localNotificationActionPerformed: { notification } })
  await expectRoute(page, '/pages/mine/setting/setting')
  await emit(page, 'appUrlOpen', { url: 'mvrshopapp://open?type=order&subType=goldCoin' })
  await expectRoute(page, '/pages/mine/coinRecord/coinRecord')
})

test('the app receives the height of the keyboard', async ({ page, start }) => {
  await start()
  const height = page.evaluate(
    () => new Promise((told) => addEventListener('phone:keyboard', (event) => told((event as CustomEvent).detail))),
  )
  await emit(page, 'keyboardWillShow', { keyboardHeight: 301 })
  expect(await height).toEqual({ height: 301 })
})

test('without WeChat, sharing shows a message, and pictures can be saved to the album', async ({ page, start }) => {
  await start({ 'Media.getAlbumsPath': { path: '/media' } })
  await followLink(page, '/pages/shop/addEmployeesQuickly/addEmployeesQuickly')
  await tap(page, '微信分享')
  await expectText(page, '此版本尚未接入微信')
  await page.getByRole('button', { name: '确定' }).click()
  await tap(page, '保存至相册')
  await expectText(page, '保存成功')
  // The album downloads remote files itself.
  const picture = { path: expect.stringMatching(`^${SERVER_ORIGIN}/uploads/`), albumIdentifier: '/media/沐弗车商' }
  await expectCall(page, 'Media.savePhoto').toEqual(picture)
})

test('adding a photo asks for its source', async ({ page, start }) => {
  await start()
  await followLink(page, '/pages/mine/uploadShopPhoto/uploadShopPhoto')
  await shownPage(page).getByRole('button', { name: '选择图片' }).first().click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByText('从相册选择').click()
  await chooser
})

test("the address book shows the phone's contacts", async ({ page, start }) => {
  const contacts = [{ name: { display: '何佳' }, phones: [{ number: '139 0000 0102' }] }]
  await start({ 'Contacts.requestPermissions': { contacts: 'granted' }, 'Contacts.getContacts': { contacts } })
  await followLink(page, '/pages/management/addressBook/addressBook')
  await expectText(page, '何佳')
})

test('a position refused once is used after it has been permitted', async ({ page, start }) => {
  await page.addInitScript(() => localStorage.setItem('app:positionRefused', 'true'))
  const coords = { latitude: 30.27, longitude: 120.15 }
  const found = {
    'Geolocation.checkPermissions': { location: 'granted' },
    'Geolocation.getCurrentPosition': { coords },
  }
  await start(found, {}, 'ios')
  await followLink(page, '/pages/client/wuliu/wuliu')
  await expectText(page, '杭州市')
})

test("on an iPhone, external pages open in the browser, where they can't call the phone", async ({ page, start }) => {
  await start({ 'AppLauncher.openUrl': { completed: true } }, {}, 'ios')
  await followLink(page, `/pages/common/webview/webview?weburl=${encodeURIComponent('https://example.com/news')}`)
  await expectText(page, '网页已在浏览器中打开')
  await expectCall(page, 'AppLauncher.openUrl').toMatchObject({
    url: expect.stringMatching('https://example.com/news'),
  })
  expect(await page.locator('iframe').count()).toBe(0)
})

test.describe('with a back end that sends no CORS headers', () => {
  test.use({ storageState: { cookies: [], origins: [] } })

  test('the phone signs in, loads a list, sends a form with a picture and chats', async ({ page, start, world }) => {
    await start()
    await followLink(page, '/pages/main/JLogin/JLogin')
    const type = (field: string, text: string) => shownPage(page).getByPlaceholder(field).fill(text)
    await type('请输入手机号', phoneOf.boss)
    await tap(page, '验证码')
    await expectText(page, '验证码已发送')
    await type('请输入验证码', '123456')
    await page.getByRole('checkbox').check()
    await tap(page, '登录')
    await expectRoute(page, '/pages/main/message/message')

    await followLink(page, '/pages/shop/peerIntoForm/peerIntoForm')
    await type('请输入手机号码', '13912340000')
    await shownPage(page)
      .getByRole('button', { name: /添加照片/ })
      .click()
    const chooser = page.waitForEvent('filechooser')
    await page.getByText('从相册选择').click()
    await (await chooser).setFiles('public/static/sample/cars/suv-blue.png')
    await expect(page.getByRole('button', { name: '删除图片' })).toBeVisible()
    await tap(page, '提交')
    await expectText(page, '报备成功')
    const [report] = sent(world, '/apishop/shopPeerReport/add')
    expect(report).toContain(`${SERVER_ORIGIN}/uploads/`)

    // The QR code on the poster is on the server.
    await followLink(page, '/pages/marketing/agentPosterDetail/agentPosterDetail')
    await tap(page, '保存海报')
    await expectText(page, '保存成功')
    await expectCall(page, 'Media.savePhoto').toMatchObject({ path: expect.stringMatching(/^data:image/) })

    await followLink(page, '/pages/main/message/message')
    await shownPage(page).getByText('何文舟', { exact: true }).click()
    await shownPage(page).getByRole('textbox').fill('明天见')
    await tap(page, '发送')
    await expectText(page, '明天见')
  })
})

test("an embedded page can't open a window, which would replace the app on a phone", async ({
  page,
  start,
  errors,
}) => {
  await start()
  const rules = `${new URL(page.url()).origin}/uploads/documents/rules.html`
  await followLink(page, `/pages/common/webview/webview?weburl=${encodeURIComponent(rules)}`)
  const inside = page.frameLocator('iframe').locator('body')
  await expect(inside).not.toBeEmpty()
  expect(await inside.evaluate(() => window.open('about:blank') === null)).toBe(true)
  // The browser logs that it has blocked the window.
  errors.length = 0
})
