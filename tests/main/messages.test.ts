import type { Page } from '@playwright/test'
import { CUSTOMER, NOTICES, STAFF, STORE } from '../../server/areas/communication/chats'
import { chatsOf } from '../../server/areas/communication/conversations'
import { earnPoints } from '../../server/areas/riskManagement'
import { phoneOf } from '../../server/people'
import type { World } from '../../server/world'
import { trackRequests } from '../helpers/open-each'
import { drag, expect, expectRoute, expectText, sent, shownPage, tap, tapTwice, test } from '../helpers/phone'

const rows = (page: Page) => shownPage(page).locator('.conversation')
const row = (page: Page, name: string) => rows(page).filter({ has: page.getByText(name, { exact: true }) })
const names = (page: Page) => rows(page).locator('.top b').allInnerTexts()
const tab = (page: Page, name: string) => shownPage(page).locator('.tab-bar').getByRole('button', { name })
const publishMenu = (page: Page) => page.getByText('前往发布')

function write(world: World, name: string, content: string) {
  const chats = chatsOf(world)
  const from = chats
    .list(idOf(world, phoneOf.boss))
    .find(({ partner }) => chats.contact(partner).name === name)?.partner
  if (!from) throw new Error(`No conversation with ${name}`)
  chats.write(from, { id: idOf(world, phoneOf.boss), type: STAFF }, { msg_type: 'text', content })
}
const idOf = (world: World, phone: string) => world.account(phone)?.id ?? 0

test('the search matches special characters literally, lists names first and updates with new messages', async ({
  page,
  open,
  world,
}) => {
  write(world, '沈知秋', '<b>你好</b>.*')
  await open()
  const search = page.getByPlaceholder('请输入姓名/内容')
  for (const [text, found] of [
    ['[', ['孙佳宁', '吴小满']],
    ['.*', ['沈知秋']],
    ['车', ['青石桥车行', '系统通知', '何文舟', '赵启明']],
    ['👍', ['赵启明']],
  ] as const) {
    await search.fill(text)
    await expect.poll(() => names(page)).toEqual(found)
  }
  write(world, '何文舟', '👍👍')
  await expect.poll(() => names(page)).toEqual(['何文舟', '赵启明'])
  await tap(page, '清空')
  await expect(row(page, '沈知秋')).toContainText('<b>你好</b>.*')
})

test('pinning a chat moves it and closes its row, unless the server refuses', async ({ page, open, world }) => {
  await open()
  await expect(row(page, '系统通知').getByText('移除')).toHaveCount(0)
  const box = await row(page, '南桥汽贸').boundingBox()
  if (!box) throw new Error('The row is not on the screen')
  await drag(page, [300, box.y + 30], [100, box.y + 34])
  const pin = row(page, '南桥汽贸').getByText('置顶')
  await expect(pin).toBeInViewport({ ratio: 1 })

  world.answerNext('/apishop/communication/chatListSetTop', { message: '最多置顶五个会话' })
  await pin.click()
  await expectText(page, '最多置顶五个会话')
  await expect(pin).toBeInViewport({ ratio: 1 })

  // Another conversation takes this place in the list. The open buttons must move with their own row.
  write(world, '赵启明', '我到门口了')
  await expect.poll(async () => (await names(page))[3]).toBe('赵启明')
  await expect(row(page, '赵启明').getByText('置顶')).not.toBeInViewport()
  // A tap right after the first one would be ignored as a double tap.
  await page.waitForTimeout(400)
  await pin.click()
  await expect.poll(() => names(page).then((all) => all.indexOf('南桥汽贸'))).toBeLessThan(4)
  const unpin = row(page, '南桥汽贸').getByText('取消置顶')
  await expect(unpin).not.toBeInViewport()

  const store = world.stores.find(({ name }) => name === '南桥汽贸')?.id
  expect(sent(world, '/apishop/communication/chatListSetTop').at(-1)).toBe(
    JSON.stringify({ contactID: store, contactType: STORE, setTop: 1 }),
  )
  await row(page, '南桥汽贸').getByText('移除').click()
  await expect(row(page, '南桥汽贸')).toHaveCount(0)
})

test('a new message moves its conversation and updates all unread counts', async ({ page, open, world }) => {
  const conversation = chatsOf(world).conversation(idOf(world, phoneOf.boss), { id: 62, type: CUSTOMER })
  conversation.unread = 98
  await open()
  await expectText(page, '消息(107)')
  await expect(row(page, '赵启明').locator('.badge')).toHaveText('98')
  await expect(page.getByLabel('在线')).toBeVisible()
  write(world, '赵启明', '我到门口了')
  await expect(row(page, '赵启明').locator('.badge')).toHaveText('99')
  write(world, '赵启明', '&#128663;在哪停？')
  await expect(row(page, '赵启明')).toContainText('99+')
  await expect(row(page, '赵启明')).toContainText('🚗在哪停？')
  expect((await names(page))[3]).toBe('赵启明')
  await expect(tab(page, '消息')).toContainText('109')

  await tap(page, '全部已读')
  await expect(shownPage(page).getByRole('heading', { name: '消息', exact: true })).toBeVisible()
  await expect(rows(page).locator('.badge')).toHaveCount(0)
  await expect(tab(page, '消息')).toHaveText('消息')

  await row(page, '系统通知').click()
  await expectRoute(page, '/pages/marketing/systemMessage/systemMessage')
  const item = new URLSearchParams(page.url().split('?')[1]).get('item')
  expect(JSON.parse(item ?? '')).toMatchObject({ contacts_type: NOTICES, contacts_notice_type: 'system' })
})

test('the last conversations are shown at once, even without a network', async ({ page, open, world }) => {
  await open()
  await expect(rows(page).first()).toBeVisible()
  world.answerNext('*', { drop: true, times: 100 })
  await page.reload()
  await expect(row(page, '何文舟')).toBeVisible()
  await expectText(page, '网络连接失败，请稍后再试')
  await expect(row(page, '何文舟')).toBeVisible()

  world.answerAsUsual()
  write(world, '何文舟', '网络好了吗')
  await drag(page, [180, 320], [184, 560])
  await expect(row(page, '何文舟')).toContainText('网络好了吗')
})

test('the next store on a phone sees nothing of the first one', async ({ page, open, world }) => {
  await open()
  await expect(tab(page, '工作台')).toContainText(/\d/)
  await expect(rows(page).first()).toBeVisible()
  world.expire(phoneOf.boss)
  await tab(page, '我的').click()
  await expectRoute(page, '/pages/main/JLogin/JLogin')
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain('何文舟')

  await page.getByPlaceholder('请输入手机号').fill(phoneOf.provider)
  await tap(page, '验证码')
  await page.getByPlaceholder('请输入验证码').fill('123456')
  await page.getByRole('checkbox', { name: '同意协议' }).click()
  await tap(page, '登录')
  await expectRoute(page, '/pages/main/message/message')
  await expect(shownPage(page).locator('.tab-bar')).toHaveText(/^\s*首页\s*车源\s*1\s*消息\s*我的$/)
  await expect.poll(() => names(page)).toEqual(['系统通知', '林晓禾'])
  await expect(page.getByText('线索')).toHaveCount(0)
  await tap(page, '更多')
  await expect(page.getByRole('menuitem')).toHaveText(['发起聊天', '消息设置'])
  await page.goBack()
  await expect(page.getByRole('menuitem')).toHaveCount(0)
  await tap(page, '更多')
  await page.getByRole('menuitem', { name: '消息设置' }).click()
  await expect(shownPage(page).getByRole('heading', { level: 3 })).toHaveText(['待办事项'])
  await page.goBack()

  await tap(page, '发布')
  await expect(page.getByText('智能匹配车商订车需求')).toBeVisible()
  await page.getByRole('button', { name: '发同行圈' }).click()
  await expectRoute(page, '/pages/marketing/issueBusiness/issueBusiness')
  expect(page.url()).toContain('source=home')
})

test('the publish menu can be opened again after closing and after use', async ({ page, open }) => {
  await open('/pages/main/mine/mine')
  await tap(page, '发布')
  await publishMenu(page).waitFor()
  await page.mouse.click(190, 200)
  await expect(publishMenu(page)).toHaveCount(0)
  await tap(page, '发布')
  await publishMenu(page).click()
  await expectRoute(page, '/pages/marketing/findCar/findCar')
  await page.goBack()
  await expect(publishMenu(page)).toHaveCount(0)
})

test('a touch between the buttons of the publish menu only closes it', async ({ page, open }) => {
  await open()
  await tap(page, '发布')
  await publishMenu(page).waitFor()
  await page.evaluate(() => Promise.all(document.getAnimations().map(({ finished }) => finished)))
  const finger = await page.context().newCDPSession(page)
  const touchPoints = [{ x: 187, y: 560, radiusX: 12, radiusY: 12 }]
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints })
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await expect(publishMenu(page)).toHaveCount(0)
  await expectRoute(page, '/pages/main/message/message')
})

test('a double tap on a row or above the list acts once', async ({ page, open, world }) => {
  await open()
  const box = await row(page, '南桥汽贸').boundingBox()
  if (!box) throw new Error('The row is not on the screen')
  await drag(page, [300, box.y + 30], [100, box.y + 34])
  const pin = row(page, '南桥汽贸').getByText('置顶')
  await expect(pin).toBeInViewport({ ratio: 1 })
  await tapTwice(pin)
  await tapTwice(shownPage(page).getByRole('button', { name: '全部已读' }))
  await expect(rows(page).locator('.badge')).toHaveCount(0)
  expect(sent(world, '/apishop/communication/chatListSetTop')).toHaveLength(1)
  expect(sent(world, '/apishop/communication/cleanUnread')).toHaveLength(1)
})

test('a connection closed by the server is restored on any tab, with the missed messages', async ({
  page,
  open,
  world,
}) => {
  await page.clock.install()
  const waitForIdle = trackRequests(page)
  const opened = page.waitForEvent('websocket')
  await open()
  await expect(page.getByLabel('在线')).toBeVisible()
  await tab(page, '工作台').click()
  await expectRoute(page, '/pages/main/workbench/workbench')
  const lines = () => chatsOf(world).connectionsOf(idOf(world, phoneOf.boss))
  const closed = (await opened).waitForEvent('close')
  for (const line of lines()) line.cut('close')
  write(world, '何文舟', '还在吗')
  await closed
  await waitForIdle()
  await page.clock.fastForward(31_000)
  await expect.poll(() => lines().length).toBe(1)
  await tab(page, '消息').click()
  await expect(row(page, '何文舟')).toContainText('还在吗')
})

test('earned points are shown until they have been seen', async ({ page, open, world }) => {
  const points = page.getByRole('dialog', { name: '恭喜任务达成' })
  const read = () => sent(world, '/apishop/riskManagement/readTip').length
  earnPoints(world, phoneOf.boss, 5)
  await page.clock.install()
  await open()
  await expect(points).toContainText('+5')
  await points.getByRole('button', { name: '关闭' }).dblclick({ delay: 30 })
  await expect(points).toHaveCount(0)
  await expectRoute(page, '/pages/main/message/message')
  await expect.poll(read).toBe(1)

  earnPoints(world, phoneOf.boss, 5)
  await tab(page, '工作台').click()
  await expect(points).toBeVisible()
  await page.goBack()
  await expect(points).toHaveCount(0)
  await expect.poll(read).toBe(2)
  const account = page.waitForResponse(/\/auth\/userInfo/)
  await tab(page, '消息').click()
  await (await account).finished()
  await page.clock.runFor(1500)
  await expect(points).toHaveCount(0)

  earnPoints(world, phoneOf.boss, 5)
  await tab(page, '我的').click()
  await expect(points).toBeVisible()
  await page.mouse.click(190, 450)
  await points.getByRole('button', { name: '赚取更多积分' }).click()
  await expectRoute(page, '/pages/shop/reward-points/reward-points')
  await expect(points).toHaveCount(0)
  await expect.poll(read).toBe(3)
  await page.goBack()
  await page.clock.fastForward(1500)
  await expect(points).toHaveCount(0)
})
