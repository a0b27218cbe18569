// The app as a native shell starts it, on Capacitor's own bridge, with the methods that the plug-ins' Android sources declare. The phone
// behind it is played: it answers what a test tells it to, and writes down every call.
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Page } from '@playwright/test'
import { root } from '../../scripts/setup.mjs'
import { at, expect, says, shownPage, storedOn, tap, test as base } from '../helpers/phone'

const modules = join(root, 'phone/node_modules/')
const android = `${modules}@capacitor/android/capacitor/src/main/`
const read = (file: string) => readFileSync(file, 'utf8')
const methodsIn = (code: string) =>
  [...code.matchAll(/@PluginMethod[^]*?(?:void|fun) (\w+)\(/g)].map(([, name]) => name)
const common = methodsIn(read(`${android}java/com/getcapacitor/Plugin.java`))

const plugins = Object.keys(JSON.parse(read(join(root, 'phone/package.json'))).dependencies)
  .filter((name) => !/^@capacitor\/(core|cli|android|ios)$/.test(name))
  .flatMap((name) => {
    const folder = `${modules}${name}/android/src/main/`
    const files = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((file) => /\.(java|kt)$/.test(file))
    return files.map((file) => read(folder + file)).filter((code) => code.includes('@CapacitorPlugin'))
  })
  .map((code) => ({
    name: /@CapacitorPlugin\([^]*?name = "(\w+)"/.exec(code)?.[1],
    methods: [...common, ...methodsIn(code)].map((name) => ({
      name,
      rtype: name === 'addListener' ? undefined : 'promise',
    })),
  }))

type Told = Record<string, object>

interface Played {
  calls: [name: string, options: Record<string, unknown>][]
  happen: (event: string, data?: object) => void
}
declare global {
  interface Window {
    played: Played
    Capacitor: { fromNative: (answer: object) => void }
  }
}

type System = 'android' | 'ios'

interface Call {
  callbackId: string
  pluginId: string
  methodName: string
  options: Record<string, unknown> & { eventName?: string }
}

/** Runs in the page. `waiting` are events that happened before the app could hear them. */
function play({
  plugins,
  answers,
  waiting,
  system,
}: {
  plugins: object
  answers: Told
  waiting: Told
  system: System
}) {
  const heard: Record<string, string> = {}
  const answer = (callbackId: string | undefined, data: object = {}, save = false) =>
    setTimeout(() => window.Capacitor.fromNative({ callbackId, success: true, save, data }))
  const happen = (event: string, data = {}) => {
    if (heard[event]) answer(heard[event], data, true)
    else waiting[event] = data
  }
  const calls: Played['calls'] = []
  const take = ({ callbackId, pluginId, methodName, options }: Call) => {
    if (options.eventName) {
      heard[options.eventName] = callbackId
      if (waiting[options.eventName]) happen(options.eventName, waiting[options.eventName])
    } else {
      calls.push([`${pluginId}.${methodName}`, options])
      answer(callbackId, answers[`${pluginId}.${methodName}`])
    }
  }
  const bridge =
    system === 'ios'
      ? { webkit: { messageHandlers: { bridge: { postMessage: take } } } }
      : { androidBridge: { postMessage: (text: string) => take(JSON.parse(text)) } }
  const Capacitor = { PluginHeaders: plugins, isLoggingEnabled: false }
  Object.assign(window, { played: { calls, happen }, Capacitor, ...bridge, WEBVIEW_SERVER_URL: location.origin })
}

const test = base.extend<{ start: (answers?: Told, waiting?: Told, system?: System) => Promise<void> }>({
  build: 'SHELL_APP',
  start: ({ page, open }, use) =>
    use(async (answers = {}, waiting = {}, system = 'android') => {
      await page.addInitScript(play, { plugins, answers, waiting, system })
      await page.addInitScript(read(`${android}assets/native-bridge.js`))
      await open()
    }),
})

const happen = (page: Page, event: string, data?: object) =>
  page.evaluate(([event, data]) => window.played.happen(event, data), [event, data] as const)
const called = (page: Page, name: string) =>
  expect.poll(() => page.evaluate((name) => window.played.calls.find(([call]) => call === name)?.[1], name))
const openHere = (page: Page, route: string) => page.evaluate((route) => void (location.hash = route), route)

test('the back key closes pages one by one, then puts the app aside', async ({ page, start }) => {
  await start()
  await called(page, 'SplashScreen.hide').toBeDefined()
  await openHere(page, '/pages/mine/setting/setting')
  await at(page, '/pages/mine/setting/setting')
  await happen(page, 'backButton')
  await at(page, '/pages/main/message/message')
  await called(page, 'App.minimizeApp').toBeUndefined()
  await happen(page, 'backButton')
  await called(page, 'App.minimizeApp').toBeDefined()
})

test.describe('on a phone that has emptied the web view', () => {
  test.use({ storageState: { cookies: [], origins: [] } })

  test('the copy brings the account back, and a new one is made when the app goes', async ({ page, start, server }) => {
    const stored = storedOn(server, '13800000026').origins[0]?.localStorage ?? []
    const copy = Object.fromEntries(stored.map(({ name, value }) => [name, value]))
    await start({ 'Preferences.get': { value: JSON.stringify(copy) } })
    await at(page, '/pages/main/message/message')
    await page.evaluate(() => {
      Object.defineProperty(document, 'hidden', { value: true })
      document.dispatchEvent(new Event('visibilitychange'))
    })
    await called(page, 'Preferences.set').toMatchObject({ value: expect.stringContaining('"app:Jtoken"') })
  })
})

test('a notice that was tapped before the start opens its page; so does a link', async ({ page, start }) => {
  const notification = { body: '新消息', extra: { location: '/pages/mine/setting/setting' } }
  await start({}, { localNotificationActionPerformed: { notification } })
  await at(page, '/pages/mine/setting/setting')
  await happen(page, 'appUrlOpen', { url: 'mvrshopapp://open?type=order&subType=goldCoin' })
  await at(page, '/pages/mine/coinRecord/coinRecord')
})

test('the app hears how high the keyboard stands', async ({ page, start }) => {
  await start()
  const height = page.evaluate(
    () => new Promise((told) => addEventListener('phone:keyboard', (event) => told((event as CustomEvent).detail))),
  )
  await happen(page, 'keyboardWillShow', { keyboardHeight: 301 })
  expect(await height).toEqual({ height: 301 })
})

test('without an account at WeChat sharing is refused in words; pictures go to the album', async ({ page, start }) => {
  await start({ 'Media.getAlbumsPath': { path: '/media' } })
  await openHere(page, '/pages/shop/addEmployeesQuickly/addEmployeesQuickly')
  await tap(page, '微信分享')
  await says(page, '此版本尚未接入微信')
  await page.getByRole('button', { name: '确定' }).click()
  await tap(page, '保存至相册')
  await says(page, '保存成功')
  const picture = { path: expect.stringMatching(/^data:image/), albumIdentifier: '/media/沐弗车商' }
  await called(page, 'Media.savePhoto').toEqual(picture)
})

test('who adds a photo is asked for its source', async ({ page, start }) => {
  await start()
  await openHere(page, '/pages/mine/uploadShopPhoto/uploadShopPhoto')
  await shownPage(page).getByRole('button', { name: '选择图片' }).first().click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByText('从相册选择').click()
  await chooser
})

test('the address book shows the phone’s contacts', async ({ page, start }) => {
  const contacts = [{ name: { display: '何佳' }, phones: [{ number: '139 0000 0102' }] }]
  await start({ 'Contacts.requestPermissions': { contacts: 'granted' }, 'Contacts.getContacts': { contacts } })
  await openHere(page, '/pages/management/addressBook/addressBook')
  await says(page, '何佳')
})

test('on an iPhone a page of somebody else opens in the browser, where it can’t call the phone', async ({
  page,
  start,
}) => {
  await start({ 'AppLauncher.openUrl': { completed: true } }, {}, 'ios')
  await openHere(page, `/pages/common/webview/webview?weburl=${encodeURIComponent('https://example.com/news')}`)
  await says(page, '网页已在浏览器中打开')
  await called(page, 'AppLauncher.openUrl').toMatchObject({ url: expect.stringMatching('https://example.com/news') })
  expect(await page.locator('iframe').count()).toBe(0)
})
