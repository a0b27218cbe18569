import type { Page } from '@playwright/test'
import { activitiesOf, statusOf } from '../../server/areas/activity/activities'
import { newIntention } from '../../server/areas/customer/intentions'
import { customersOf } from '../../server/areas/customer/sample'
import { FIRST_PRIVATE_CAR } from '../../server/areas/ershouche'
import { materialsOf } from '../../server/areas/material'
import { sourcesOnSale } from '../../server/areas/resource/sources'
import { usedCarsOf } from '../../server/areas/usedcar/cars'
import { appUsersOf } from '../../server/areas/user'
import { phoneOf } from '../../server/people'
import type { World } from '../../server/world'
import { ENDED } from '../../src/model/activity'
import { addressBook } from '../helpers/addresses'
import { trackRequests } from '../helpers/open-each'
import {
  expect,
  expectRoute,
  expectText,
  followLink,
  holdFiles,
  openPage,
  shownPage,
  storedOn,
  tap,
  test,
  waitForRender,
} from '../helpers/phone'

const FEEDBACK = '/pages/mine/feedback/feedback'
const OWN_CARS = '/pages/mine/myUsedcar/myUsedcar'
const IDENTITY = '/pages/login/identityAuth/identityAuth'

const SAVE = '是否保存后退出？'
const DISCARD = '内容尚未保存，确定退出？'
const reply = (page: Page, question: string, answer: string) =>
  page.getByRole('dialog', { name: question }).getByRole('button', { name: answer, exact: true }).click()
const discard = (page: Page) => reply(page, DISCARD, '确定')

/** Forms, and the question that back asks after a change. Their parameters are in tests/addresses. */
const forms: [question: typeof SAVE | typeof DISCARD, route: string][] = [
  [SAVE, '/pages/management/customerForm/customerForm'],
  [SAVE, '/pages/management/clueForm/clueForm'],
  [SAVE, '/pages/management/order-form/new-car'],
  [SAVE, '/pages/marketing/findCar/findCar'],
  [SAVE, '/pages/marketing/issueCar/issueCar'],
  [SAVE, '/pages/marketing/issueCarEdit/issueCarEdit'],
  [SAVE, '/pages/marketing/modelsRecommendForm/modelsRecommendForm'],
  [SAVE, '/pages/marketing/publishMoment/publishMoment'],
  [SAVE, '/pages/marketing/issueBusiness/issueBusiness'],
  [SAVE, '/pages/marketing/storeActivityForm/storeActivityForm'],
  [SAVE, '/pages/management/fodderDetail/fodderDetail'],
  [SAVE, '/pages/management/setTask/setTask'],
  [SAVE, '/pages/shop/verbalTrickForm/verbalTrickForm'],
  [SAVE, '/pages/usedcar/issueCarsource/issueCarsource'],
  [DISCARD, '/pages/client/baojia/baojia'],
  [DISCARD, '/pages/client/wuliu/wuliu'],
  [DISCARD, '/pages/client/buyDanbaobusiness/buyDanbaobusiness'],
  [DISCARD, '/pages/client/sellDanbaobusiness/sellDanbaobusiness'],
  [DISCARD, '/pages/management/addFodder/addFodder'],
  [DISCARD, '/pages/management/appointment/appointment'],
  [DISCARD, '/pages/management/contract-form/new-car'],
  [DISCARD, '/pages/management/creatGroupMessage/creatGroupMessage'],
  [DISCARD, '/pages/management/customerFollowForm/customerFollowForm'],
  [DISCARD, '/pages/management/transferCustomerForm/transferCustomerForm'],
  [DISCARD, '/pages/management/visitRemind/visitRemind'],
  [DISCARD, '/pages/marketing/complaint/complaint'],
  [DISCARD, '/pages/marketing/mapSearch/mapSearch'],
  [DISCARD, FEEDBACK],
  [DISCARD, '/pages/shop/collectSingleForm/collectSingleForm'],
  [DISCARD, '/pages/shop/peerIntoForm/peerIntoForm'],
  [DISCARD, '/pages/shop/transferCustomer/transferCustomer'],
]

for (const [question, route] of forms)
  test(`input survives a restart, and is discarded only after a question: ${route}`, async ({ page, open, server }) => {
    const address = (await addressBook(server))(route)
    const below = '/pages/mine/setting/setting'
    const show = async () => {
      await followLink(page, address)
      await expectRoute(page, route)
    }
    await open(below)
    await show()
    const text = shownPage(page).locator('textarea, input:not([readonly], [type=checkbox])').filter({ visible: true })
    await expect(text.first()).toBeEditable()
    await waitForRender(page)
    const long = shownPage(page).locator('textarea').filter({ visible: true })
    const field = ((await long.count()) > 0 ? long : text).first()
    const before = await field.inputValue()
    await field.fill('20270108')

    // The phone has killed the app, so session storage is gone.
    await page.addInitScript(() => sessionStorage.clear())
    await page.reload()
    await open(below)
    await show()
    await expect(field).toHaveValue('20270108')
    await tap(page, '返回')
    if (question === SAVE) {
      await reply(page, SAVE, '确认')
      await expectRoute(page, below)
      await show()
      await expect(field).toHaveValue('20270108')
      await tap(page, '返回')
    } else {
      await reply(page, DISCARD, '取消')
      await expect(field).toHaveValue('20270108')
      await tap(page, '返回')
    }
    await reply(page, question, question === SAVE ? '取消' : '确定')
    await expectRoute(page, below)
    await show()
    await expect(field).toHaveValue(before)
  })

/** Forms with a price: the price field, an invalid price and the submit button. */
const priced: [route: string, field: string, price: string, send: string, account?: string][] = [
  ['/pages/marketing/issueCar/issueCar', '.price-entry input', '16', '编辑提交'],
  ['/pages/client/baojia/baojia', '.price-entry input', '9999999', '确认报价', phoneOf.provider],
  ['/pages/marketing/modelsRecommendForm/modelsRecommendForm', '[placeholder=请输入门店销售价]', '1.28', '提交'],
  ['/pages/usedcar/issueCarsource/issueCarsource?id=', '.car-prices input', '0.05', '确认提交'],
]

for (const [route, field, price, send, account = phoneOf.boss] of priced)
  test.describe(route, () => {
    test.use({ account })
    test('an invalid price is still invalid after its draft is restored', async ({ page, open, server, world }) => {
      const { id } = world.requireAccount(account)
      const car = usedCarsOf(world).find((one) => one.sub_account_id === id && one.status === 1)
      const address = route.endsWith('=') ? `${route}${car?.id}` : (await addressBook(server))(route)
      await open(address)
      const button = shownPage(page).locator('.van-button', { hasText: send })
      await expect(button).toBeEnabled()
      await shownPage(page).locator(field).first().fill(price)
      await expect(button).toBeDisabled()

      await page.addInitScript(() => sessionStorage.clear())
      await page.reload()
      await open(address)
      await expect(button).toBeDisabled()
    })
  })

/** Ways to open one form for two different records: the first page, then the taps that lead to the form. */
const waysToForm: Record<string, (world: World) => [from: string, ...taps: string[]][]> = {
  'order for an intended car'(world) {
    const customer = customersOf(world).find((one) => one.sub_account_id === world.requireAccount(phoneOf.boss).id)
    const [first, second] = ['new_car', 'displace'].map((type) => newIntention(world, type, 30171, 30470))
    if (!customer || !first || !second) throw new Error('No customer of the boss')
    Object.assign(customer, { is_temporary: 0, intentions: [first, second] })
    const page = `/pages/management/customerDetail/customerDetail?id=${customer.id}&type=mine`
    return [
      [page, '意向产品', '转为订单'],
      [page, '意向产品', '转为订单 2'],
    ]
  },
  'note on a private car': () =>
    [0, 1].map((place) => [`/pages/client/usedCarDetail/usedCarDetail?id=${FIRST_PRIVATE_CAR + place}`, '修改备注']),
  'kind of order': () => ['买二手车', '以旧换新'].map((kind) => ['/pages/management/order/order', '新增订单', kind]),
  'kind of script': () =>
    ['个人话术', '企业话术'].map((kind) => ['/pages/shop/verbalTrick/verbalTrick', kind, '添加话术']),
  visitor: (world) =>
    appUsersOf(world)
      .slice(-2)
      .map((visitor) => {
        Object.assign(visitor, { username: '微信用户', phone: '' })
        return [`/pages/management/customerDynamic/customerDynamic?userID=${visitor.id}`, '新增客户']
      }),
  'complaint about a car on offer'(world) {
    const { shop_id } = world.requireAccount(phoneOf.provider)
    const cars = sourcesOnSale(world).filter((car) => car.shop_id === shop_id)
    return cars.map(({ id }) => [`/pages/client/youshiDetail/youshiDetail?id=${id}`, '虚假车源投诉', '其他'])
  },
  complaint: () => ['周启航', '韩冬梅'].map((name) => ['/pages/marketing/newMessage/newMessage', name, '更多', '举报']),
  'rule of an activity': (world) => activitiesAlike(world).map((form) => [form, '满减']),
  'prices of an activity': (world) => activitiesAlike(world).map((form) => [form, '增加车型']),
}

/** Returns the forms of two activities with the same content. */
function activitiesAlike(world: World) {
  const [first, second] = activitiesOf(world).filter((one) => statusOf(world, one) !== ENDED)
  if (!first || !second) throw new Error('Too few activities')
  first.rule = '<p>满减</p>'
  Object.assign(second, { rule: first.rule, carModel: first.carModel })
  return [first, second].map(({ id }) => `/pages/marketing/storeActivityForm/storeActivityForm?type=edit&id=${id}`)
}

for (const [name, waysOf] of Object.entries(waysToForm))
  test(`input for one record is not restored for another: ${name}`, async ({ page, open, world }) => {
    const [one = [''], other = ['']] = waysOf(world)
    const field = shownPage(page)
      .locator('textarea, input:not([readonly], [type=checkbox], [type=radio]), [contenteditable=true]')
      .filter({ visible: true })
      .first()
    const written = () => field.evaluate((box) => ('value' in box ? box.value : box.textContent))
    async function go([from = '', ...taps]: string[]) {
      await page.addInitScript(() => sessionStorage.clear())
      await page.reload()
      await open(from)
      for (const tapped of taps) {
        const [text = '', place = 1] = tapped.split(' ')
        const named = { name: text, exact: true }
        const button = shownPage(page)
          .getByRole('button', named)
          .or(page.getByText(text, { exact: true }))
        await button
          .filter({ visible: true })
          .nth(Number(place) - 1)
          .click()
      }
      await expect(field).toBeEditable()
      await waitForRender(page)
    }
    await open(FEEDBACK)
    await go(one)
    await field.fill('20270108')
    await go(other)
    expect(await written()).not.toBe('20270108')
    await go(one)
    expect(await written()).toBe('20270108')
  })

test('the reason for a refusal survives a reload, but only for its own request', async ({ page, open }) => {
  await open('/pages/usedcar/workBacklog/workBacklog')
  const reason = page.getByPlaceholder('请输入拒绝原因')
  const begin = (place: number) => shownPage(page).getByRole('button', { name: '拒绝', exact: true }).nth(place).click()
  await begin(0)
  await reason.fill('20270108')
  await page.getByRole('button', { name: '取 消' }).click()
  await begin(1)
  await expect(reason).toHaveValue('')
  await page.reload()
  await begin(0)
  await expect(reason).toHaveValue('20270108')
})

for (const route of [
  IDENTITY,
  '/pages/login/auth-realname/auth-realname',
  '/pages/login/edit-company/edit-company',
  '/pages/login/edit-realname/edit-realname',
  '/pages/mine/editBankAccount/editBankAccount',
  '/pages/shop/subAccountRegister/subAccountRegister',
])
  test(`sensitive data survive a reload, and are discarded only after a question: ${route}`, async ({ page, open }) => {
    await open(OWN_CARS)
    await followLink(page, route)
    await expectRoute(page, route)
    const leave = () =>
      shownPage(page)
        .getByRole('button', { name: /^(返回|关闭)$/ })
        .click()
    const field = shownPage(page).getByRole('textbox').first()
    await expect(field).toBeEditable()
    await waitForRender(page)
    await field.fill('20270108')
    await page.reload()
    await expect(field).toHaveValue('20270108')
    await leave()
    await reply(page, DISCARD, '取消')
    await expect(field).toHaveValue('20270108')
    await leave()
    await discard(page)
    await expectRoute(page, OWN_CARS)
  })

test('a form below another page keeps its text when the phone kills the app', async ({ page, open }) => {
  await open('/pages/mine/setting/setting')
  await followLink(page, FEEDBACK)
  const text = shownPage(page).getByPlaceholder('请留下你的宝贵意见')
  await text.fill('看板车价格更新太慢')
  await tap(page, '反馈历史')
  await expectRoute(page, '/pages/mine/feedbackHistory/feedbackHistory')
  // Reload twice, as the form isn't shown in between.
  await page.reload()
  await page.reload()
  await expectRoute(page, '/pages/mine/feedbackHistory/feedbackHistory')
  await page.goBack()
  await expect(text).toHaveValue('看板车价格更新太慢')
  await page.goBack()
  await discard(page)
  await expectRoute(page, '/pages/mine/setting/setting')
  await followLink(page, FEEDBACK)
  await expect(text).toHaveValue('')
})

test('going back during a reload opens the form below with its text', async ({ page, open }) => {
  await open('/pages/mine/setting/setting')
  await followLink(page, FEEDBACK)
  const text = shownPage(page).getByPlaceholder('请留下你的宝贵意见')
  await text.fill('看板车价格更新太慢')
  await tap(page, '反馈历史')
  await expectRoute(page, '/pages/mine/feedbackHistory/feedbackHistory')
  const release = await holdFiles(page, '**/*.js')
  await page.reload({ waitUntil: 'commit' })
  await page.evaluate(() => history.back())
  await expect(page).toHaveURL(new RegExp(FEEDBACK))
  release()
  await expect(text).toHaveValue('看板车价格更新太慢')
  await page.goBack()
  await discard(page)
  await expectRoute(page, '/pages/mine/setting/setting')
})

test('the next user in the same tab does not see earlier input', async ({ page, open, server }) => {
  await open(IDENTITY)
  const number = shownPage(page).getByPlaceholder('请输入身份证号码')
  await number.fill('330105190002290029')
  await page.reload()
  await expect(number).toHaveValue('330105190002290029')

  const [next] = storedOn(server, phoneOf.provider).origins
  await page.evaluate((entries) => {
    localStorage.clear()
    for (const { name, value } of entries) localStorage.setItem(name, value)
  }, next?.localStorage ?? [])
  await page.goto('about:blank')
  await openPage(page, `/#${IDENTITY}`)
  await expect(number).toHaveValue('')
  expect(await page.evaluate(() => JSON.stringify(sessionStorage))).not.toContain('330105190002290029')
})

test('changes to a saved text survive a reload, and its pictures are still sent', async ({ page, open, world }) => {
  const { id, gallery } = { ...materialsOf(world).find((material) => material.gallery.length > 1) }
  await open(`/pages/management/fodderDetail/fodderDetail?id=${id}`)
  const text = shownPage(page).getByPlaceholder('请输入')
  await expect(text).not.toHaveValue('')
  await text.fill('周末到店有礼')
  await page.reload()
  await expect(text).toHaveValue('周末到店有礼')
  await tap(page, '保存')
  await expectText(page, '保存素材成功')
  const changed = materialsOf(world).find((material) => material.id === id)
  expect(changed).toMatchObject({ content: '周末到店有礼', gallery })
})

async function signIn(page: Page, phone: string) {
  await expectRoute(page, '/pages/main/JLogin/JLogin')
  const type = (field: string, text: string) => shownPage(page).getByPlaceholder(field).fill(text)
  await type('请输入手机号', phone)
  await tap(page, '验证码')
  await expectText(page, '验证码已发送')
  await type('请输入验证码', '123456')
  await page.getByRole('checkbox').check()
  await tap(page, '登录')
  await expect(shownPage(page)).not.toHaveAttribute('data-route', '/pages/main/JLogin/JLogin')
}

test('input survives an expired session, but only for the same user', async ({ page, open, world, errors }) => {
  const FORM = '/pages/shop/collectSingleForm/collectSingleForm'
  const name = shownPage(page).getByLabel('客户名称', { exact: true })
  async function endSession() {
    world.answerNext('/apishop/home/feedbackTypeList', { status: 401 })
    await followLink(page, FEEDBACK)
  }
  await open(OWN_CARS)
  await followLink(page, FORM)
  await name.fill('欧阳若兰')
  await endSession()
  await signIn(page, phoneOf.manager)
  await followLink(page, FORM)
  await expect(name).toHaveValue('')
  await endSession()
  await signIn(page, phoneOf.boss)
  await followLink(page, FORM)
  await expect(name).toHaveValue('欧阳若兰')
  errors.length = 0
})

test('input is kept for each store when the user changes stores', async ({ page, open, world }) => {
  const waitForIdle = trackRequests(page)
  const name = shownPage(page).getByLabel('客户名称', { exact: true })
  const person = world.requireAccount(phoneOf.boss)
  const [own, other] = [person.shop_id, world.requireAccount(phoneOf.dealer).shop_id]
  const form = async () => {
    await followLink(page, '/pages/shop/collectSingleForm/collectSingleForm')
    await expect(name).toBeEditable()
    await waitForRender(page)
  }
  /** Moves the user to another store while the app is in the background. */
  async function moveTo(store: number) {
    person.shop_id = store
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
    await expectRoute(page, '/pages/main/message/message')
  }
  await open(OWN_CARS)
  await waitForIdle()
  await form()
  await name.fill('欧阳若兰')
  await moveTo(other)
  await form()
  await expect(name).toHaveValue('')
  await name.fill('顾先生')
  await moveTo(own)
  await form()
  await expect(name).toHaveValue('欧阳若兰')
})

test('opening a link keeps the text of a half-written form', async ({ page, open }) => {
  const REMIND = '/pages/management/visitRemind/visitRemind?id=20250'
  const remark = shownPage(page).getByLabel('提醒内容')
  await open(REMIND)
  await remark.fill('周五到店')
  await page.goto(`/?open=${encodeURIComponent('mvrshopapp://open?type=newcardetail&id=7')}`)
  await expectRoute(page, '/pages/client/youshiDetail/youshiDetail')
  await open(REMIND)
  await expect(remark).toHaveValue('周五到店')
})
