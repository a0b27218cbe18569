import { createPinia, setActivePinia } from 'pinia'
import { afterAll, beforeEach, expect, test, vi } from 'vitest'
import { watch } from 'vue'
import { routes } from '@/config/routes'
import { firstTabs } from '@/config/tabs'
import { isNoticeGroup } from '@/model/settings'
import { storage } from '@/runtime/device'
import { currentRoute, goBack, livePages, relaunch, setRoutes, setTabBar, tabBar } from '@/runtime/pages'
import { coverPage, modals, notice, preview, previewImage, showModal } from '@/runtime/ui/feedback'
import { startServer } from '../../server'
import { setBadges } from '../../server/areas/workbench/menu'
import { phoneOf } from '../../server/people'

const HOME = '/pages/main/message/message'
const SIGN_IN = '/pages/main/JLogin/JLogin'
const MAINTENANCE = '/pages/login/underMaintenance/underMaintenance'

const server = await startServer()
const { world } = server
vi.stubEnv('VITE_API_SERVER', server.url)
const { request } = await import('@/utils/request')
const { adapter } = await import('@/utils/adapter')
const { put, remove } = await import('@/utils/call')
const { orAlreadyDone } = await import('@/forms/alreadyDone')
const { countShare } = await import('@/calls/carSchool')
const { cancelRecharge } = await import('@/calls/coin')
const { clearSign, readNoticesOf } = await import('@/calls/shop')
const { chat, useJuser, useSystem, useUser } = await import('@/store')
const { connect } = await import('./connect')

const toasts: string[] = []
watch(notice, (shown) => shown?.kind === 'toast' && toasts.push(shown.title), { flush: 'sync' })

/** Routes of newly opened pages, in order. */
const opened: string[] = []
watch(livePages, (now, before) => opened.push(...now.flatMap((page) => (before.includes(page) ? [] : page.route))), {
  flush: 'sync',
})

const sent = () => world.requests.map(({ path }) => path.replace('/apishop/', ''))
const ask = (path = 'appFunction') => request({ url: `/apishop/${path}`, method: 'GET' })
const signedOut = { JisLogin: false, Jtoken: '', JuserInfo: {}, JauthIDS: [], JisShopBoss: false, accountID: '' }
const kept = () => Object.fromEntries(Object.keys(signedOut).map((key) => [key, storage.get(key)]))

function signIn(phone = phoneOf.boss) {
  const account = world.account(phone)
  if (!account) throw new Error('No such sample account')
  useJuser().setJtoken(world.signIn(account))
  return useJuser().JupdateUserInfo()
}

beforeEach(async () => {
  setRoutes({ routes, views: {}, entry: HOME, missing: () => Promise.resolve({ default: {} }) })
  await relaunch(HOME)
  storage.clear()
  setActivePinia(createPinia())
  connect()
  world.answerAsUsual()
  Object.assign(chat, { isOpen: () => false, close: () => {} })
  await signIn()
  await vi.waitFor(() => expect(storage.get('voice_reminder')).toBe(1))
  for (const seen of [world.requests, toasts, opened]) seen.length = 0
  // Dismisses earlier toasts.
  coverPage()()
})

afterAll(() => server.close())

test('requests contain the token and keep the parameters of the page', async () => {
  const token = storage.text('Jtoken')
  const common = { version: '2.5.6', os: 'android', isShopSub: '1' }
  await request({ url: '/apishop/appFunction?page=1', method: 'GET' })
  await request({ url: '/apishop/shop/complaint', method: 'POST', data: { b: 1, a: '你' }, contentType: 'text/plain' })
  await request({ url: '/apishop/index/getSystemConfig', method: 'GET', noNeedToken: true })
  await adapter({ url: '/apishop/carousel?name=home', method: 'GET' })

  const [list, complaint, settings, native] = world.requests
  expect(Object.entries(list?.query ?? {})).toEqual(Object.entries({ page: '1', my_token: token, ...common }))
  // A content type would cause a CORS preflight for each GET request.
  expect(list?.contentType).toBe('')
  expect(complaint).toMatchObject({ contentType: 'text/plain', body: { b: 1, a: '你' } })
  expect(settings?.query).toEqual(common)
  expect(native?.query).toEqual({ name: 'home', my_token: token, ...common })
})

const busy = '服务器繁忙，请稍后再试：502'
const unreachable = '网络连接失败，请稍后再试'
test.each([
  ['a refusal', { code: 7, message: '车源已下架' }, { code: 7, message: '车源已下架', data: null }, [], HOME],
  ['another success status', { status: 201, message: '稍后' }, { message: '稍后' }, ['稍后'], HOME],
  ['maintenance', { code: 886, message: '系统维护中' }, { message: '系统维护中' }, [], MAINTENANCE],
  ['an expired session', { code: 401, message: '请登录' }, { message: '请登录' }, ['请登录'], SIGN_IN],
  ['a code under another name', { body: '{"status":"403","msg":"停用"}' }, { message: '停用' }, ['停用'], SIGN_IN],
  ['a refused status', { status: 502 }, { message: busy }, [busy], HOME],
  ['a cut connection', { drop: true }, { message: unreachable }, [unreachable], HOME],
  ['the sign-in page of a guest network', { body: '<html>' }, { message: unreachable }, [unreachable], HOME],
])('%s', async (_case, answer, expected, shown, page) => {
  world.answerNext('/apishop/appFunction', answer)
  expect({ reply: await ask() }).toMatchObject({ reply: expected })
  expect(toasts).toEqual(shown)
  expect(currentRoute()).toBe(page)
  if (page === MAINTENANCE) expect(storage.get('maintainTxt')).toBe('系统维护中')
  expect(storage.get('JisLogin')).toBe(page !== SIGN_IN)
})

test('a lost connection shows no message to the next user', async () => {
  let cut = () => {}
  world.answerNext('/apishop/appFunction', { drop: true, until: new Promise((done) => (cut = done)) })
  const lost = ask()
  await vi.waitFor(() => expect(sent()).toContain('appFunction'))
  await signIn(phoneOf.provider)
  cut()
  expect(await lost).toMatchObject({ isShown: true })
  expect(toasts).toEqual([])
})

test('requests in the background show no errors', async () => {
  world.answerNext('*', { drop: true, times: 4 })
  const calls = [countShare(7), cancelRecharge('2027010300001'), clearSign('myPage_xunche_offer'), readNoticesOf(1)]
  for (const answer of await Promise.all(calls)) expect(answer).toMatchObject({ failed: unreachable })
  expect(toasts).toEqual([])
})

test('a timeout and a missing network show different messages', async () => {
  vi.spyOn(AbortSignal, 'timeout').mockReturnValueOnce(AbortSignal.abort(new DOMException('', 'TimeoutError')))
  expect(await ask()).toEqual({ message: 'Error: 请求超时', isShown: true, unconfirmed: 'safeToRepeat' })

  vi.spyOn(navigator, 'onLine', 'get').mockReturnValueOnce(false)
  world.answerNext('/apishop/appFunction', { drop: true })
  const offline = '当前无网络，请检查网络配置后重试'
  expect(await ask()).toMatchObject({ message: offline, unconfirmed: 'safeToRepeat' })
  expect(toasts).toEqual(['Error: 请求超时', offline, offline])
})

test('after a lost response, a lookup finds an action that worked; after a timeout, it would take too long', async () => {
  const isDone = vi.fn(async () => true)
  const claim = () => orAlreadyDone(put('clueV2/receive'), isDone)
  world.answerNext('/apishop/clueV2/receive', { drop: true })
  expect(await claim()).toEqual({ data: undefined })

  vi.spyOn(AbortSignal, 'timeout').mockReturnValueOnce(AbortSignal.abort(new DOMException('', 'TimeoutError')))
  expect(await claim()).toMatchObject({ failed: 'Error: 请求超时' })
  expect(isDone).toHaveBeenCalledOnce()
})

test('a repeated delete succeeds if the response was lost and the record is gone', async () => {
  const gone = { code: 1, message: '报价不存在' }
  for (const answer of [gone, { drop: true }, { code: 1, message: '您无权删除' }, { drop: true }, gone, gone])
    world.answerNext('/apishop/calc_offer', answer)
  const answers: unknown[] = []
  for (let i = 0; i < 6; i++) answers.push(await remove('calc_offer', { id: 7 }))
  const refused = { failed: gone.message }
  const lost = { failed: unreachable, unconfirmed: 'safeToRepeat', isShown: true }
  expect(answers).toEqual([refused, lost, { failed: '您无权删除' }, lost, { data: '' }, refused])
})

test('a lost change is harmless to repeat unless it counts each time', async () => {
  for (const unsafeToRepeat of [undefined, true]) {
    world.answerNext('/apishop/usedcar/editResource', { drop: true })
    expect(await put('usedcar/editResource', {}, { unsafeToRepeat })).toMatchObject({
      unconfirmed: unsafeToRepeat ? 'unsafeToRepeat' : 'safeToRepeat',
    })
  }
})

test('native pages get each error as a code, without a toast or redirect', async () => {
  const answers = [{ code: 401, message: '请登录' }, { code: 886, message: '维护' }, { status: 500 }, { drop: true }]
  for (const answer of answers) {
    world.answerNext('/apishop/carousel', answer)
    const { data } = await adapter({ url: '/apishop/carousel?name=home', method: 'GET' })
    expect(data.message).not.toBe('')
    expect(data.code).toBe(answer.code ?? -1)
  }
  expect([toasts, opened]).toEqual([[], []])
})

test('simultaneous refused calls end the session only once', async () => {
  const close = vi.fn()
  Object.assign(chat, { isOpen: () => close.mock.calls.length === 0, close })
  world.expire(phoneOf.boss)
  // The session ends without waiting for this response.
  const letGo = world.holdNext('/apishop/communication/deleteFd')
  await Promise.all(Array.from({ length: 5 }, () => ask()))
  await vi.waitFor(() => expect(sent().slice(5).sort()).toEqual(['communication/deleteFd', 'signOut']))
  expect(await ask()).toBeUndefined()
  expect(sent()).toHaveLength(8)
  expect(opened).toEqual([SIGN_IN])
  expect(kept()).toEqual(signedOut)
  expect(close).toHaveBeenCalled()
  letGo()
})

test('dialogs and previews close when the session ends', async () => {
  void showModal({ content: '确定删除客户何文舟？' })
  previewImage({ urls: ['/uploads/identity.png'] })
  world.expire(phoneOf.boss)
  await ask()
  expect([currentRoute(), modals.length, preview.shown]).toEqual([SIGN_IN, 0, false])
})

test('after an HTTP 401, the message is shown for two seconds before sign-in opens', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  world.answerNext('*', { status: 401, times: 9 })
  await Promise.all([ask(), ask()])
  await vi.waitFor(() => expect(kept()).toEqual(signedOut))
  expect([toasts[0], opened]).toEqual(['登录token失效,请重新登录', []])
  await vi.advanceTimersByTimeAsync(2000)
  expect(opened).toEqual([SIGN_IN])
  vi.useRealTimers()
})

test('signing out calls the server first, and an error keeps the user signed in', async () => {
  world.answerNext('/apishop/signOut', { code: 1, message: '请稍后再试' })
  await useJuser().JlogOut()
  expect([toasts, storage.get('JisLogin')]).toEqual([['请稍后再试'], true])

  world.requests.length = 0
  await useJuser().JlogOut({ leaveChat: true })
  expect(sent()).toEqual(['communication/deleteFd', 'signOut'])
  expect([kept(), opened]).toEqual([signedOut, [SIGN_IN]])
})

test('signing out with an expired token opens sign-in without a message', async () => {
  world.expire(phoneOf.boss)
  await useJuser().JlogOut({ leaveChat: true })
  await ask()
  expect(sent()).toEqual(['communication/deleteFd', 'signOut', 'appFunction'])
  expect([kept(), opened, toasts]).toEqual([signedOut, [SIGN_IN], []])
})

test('notification settings are restored for each account at sign-in', async () => {
  const setting = (key: string, settingType?: string) =>
    request({ url: '/apishop/subAccount/editSetting', method: 'POST', data: { key, value: 0, settingType } })
  const off = () =>
    storage
      .list('settingNotList')
      .filter(isNoticeGroup)
      .flatMap(({ childSet }) => childSet.filter(({ checked }) => !checked).map(({ name }) => name))
  const reminds = () => storage.get('voice_reminder')

  await setting('coinNotice', 'push')
  await signIn(phoneOf.provider)
  await vi.waitFor(() => expect(reminds()).toBe(1))
  await setting('voice_reminder')
  expect(off()).toEqual([])
  world.answerNext('/apishop/subAccount/setting', { drop: true })
  await signIn()
  await vi.waitFor(() => expect(sent().filter((path) => path === 'subAccount/setting')).toHaveLength(2))
  await vi.waitFor(async () => {
    await useJuser().JupdateUserInfo()
    expect([off(), reminds()]).toEqual([['金币变化'], 1])
  })
})

test('late responses for a previous account are ignored', async () => {
  const late = { delay: 50 }
  world.answerNext('/apishop/auth/userInfo', late)
  const reload = useJuser().JupdateUserInfo()
  useJuser().setJlogOut()
  await reload
  expect(kept()).toEqual({ ...signedOut, accountID: expect.anything() })

  await signIn()
  world.answerNext('/apishop/appFunction', { ...late, code: 401 })
  const old = ask()
  await signIn(phoneOf.provider)
  expect(await old).toBeUndefined()
  expect([useJuser().JuserInfo?.phone, opened]).toEqual([phoneOf.provider, []])
})

test('a boss without identity papers is sent to the form once each time the app returns to the foreground', async () => {
  const account = world.account(phoneOf.boss)
  const info = account?.info
  if (account) account.info = null
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const readTwice = async () => {
    await Promise.all([useJuser().JupdateUserInfo(), useJuser().JupdateUserInfo()])
    await vi.advanceTimersByTimeAsync(1500)
    await useJuser().JupdateUserInfo()
    await vi.advanceTimersByTimeAsync(1500)
    return opened.length
  }
  const comeBack = () => document.dispatchEvent(new Event('visibilitychange'))
  const forms = [await readTwice()]
  comeBack()
  forms.push(await readTwice())
  goBack()
  forms.push(await readTwice())
  comeBack()
  forms.push(await readTwice())
  vi.useRealTimers()
  if (account && info) account.info = info
  expect(forms).toEqual([1, 1, 1, 2])
  expect([new Set(opened), toasts]).toEqual([
    new Set(['/pages/login/identityAuth/identityAuth']),
    ['请上传身份信息', '请上传身份信息'],
  ])
})

test('the tab bar follows the kind of store', async () => {
  const bar = () => tabBar.items.map(({ text, badge, dot }) => text + badge + (dot ? '·' : ''))
  setTabBar(firstTabs, '')
  setBadges(world, phoneOf.boss, 21)
  await useJuser().vuexApi_getIndexNumCount()
  expect(bar()).toEqual(['消息', '工作台21', '车源', '我的', '门店'])
  setBadges(world, phoneOf.boss, 0, 3)
  await useJuser().vuexApi_getIndexNumCount()
  expect(bar()[1]).toBe('工作台·')
  useJuser().setJlogOut()
  expect(bar()[1]).toBe('工作台')
  setBadges(world, phoneOf.provider, 4)
  await signIn(phoneOf.provider)
  await useJuser().vuexApi_getIndexNumCount()
  expect(bar()).toEqual(['首页', '车源', '消息', '我的', '门店'])

  const store = world.stores.find(({ id }) => id === world.account(phoneOf.boss)?.shop_id)
  if (!store) throw new Error('No such store')
  setBadges(world, phoneOf.boss, 5)
  await signIn()
  await useJuser().vuexApi_getIndexNumCount()
  expect(bar()[1]).toBe('工作台5')
  store.is_resource = 1
  await useJuser().JupdateUserInfo()
  expect(bar()[1]).toBe('车源')
  store.is_resource = 0
})

test('settings are also read from error responses, and kept if a response has none', async () => {
  const { updateSystemSet } = useUser()
  world.answerNext('/apishop/index/getSystemConfig', { code: 3, data: { guaranteeDeposit: '900' } })
  await updateSystemSet()
  world.answerNext('/apishop/index/getSystemConfig', { code: 3 })
  await updateSystemSet()
  expect(useUser().systemSet).toEqual({ guaranteeDeposit: '900' })
})

test('brands are grouped by letter and a failed load keeps them', async () => {
  await useSystem().updateUsedcarPinpai()
  const groups = useSystem().usedcarPinpai
  expect(groups[0]).toEqual({ letter: expect.any(String), data: expect.any(Array) })
  world.answerNext('/apishop/usedcar/getBrandList', { code: 1 })
  await useSystem().updateUsedcarPinpai()
  expect(useSystem().usedcarPinpai).toBe(groups)
  expect(notice.value?.kind).not.toBe('loading')
})
