import type { Page } from '@playwright/test'
import { launchOptions } from '../../playwright.config'
import { CUSTOMER, STAFF, STORE, type Party } from '../../server/areas/communication/chats'
import { chatsOf, sampleMessages } from '../../server/areas/communication/conversations'
import { phoneOf } from '../../server/people'
import type { World } from '../../server/world'
import { expect, expectRoute, expectText, followLink, sent, shownPage, tap, tapTwice, test } from '../helpers/phone'

const ROOM = '/pages/marketing/chatRoom/chatRoom'
const PICTURE = 'public/static/sample/photos/mpv-blue-side.png'
const customer: Party = { id: 61, type: CUSTOMER }

test.use({
  launchOptions: {
    ...launchOptions,
    args: [...launchOptions.args, '--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
  },
  permissions: ['microphone', 'geolocation'],
  geolocation: { latitude: 30.27, longitude: 120.15 },
})

const partyOf = (world: World, phone = phoneOf.boss): Party => ({ id: world.account(phone)?.id ?? 0, type: STAFF })
const list = (screen: Page) => screen.locator('.chat-list')
const rows = (screen: Page) => screen.locator('.message-row')
const field = (screen: Page) => screen.getByLabel('输入消息')

async function enter(screen: Page, name: string) {
  await shownPage(screen).getByText(name, { exact: true }).click()
  await expectRoute(screen, ROOM)
  await field(screen).waitFor()
}

async function say(screen: Page, text: string) {
  await field(screen).fill(text)
  await tap(screen, '发送')
}

async function choosePicture(screen: Page) {
  const chooser = screen.waitForEvent('filechooser')
  await tap(screen, '相册')
  await (await chooser).setFiles(PICTURE)
}

async function hold(screen: Page, ms: number, up = 0) {
  const box = await screen.getByText('按住 说话').boundingBox()
  if (!box) throw new Error('Nothing to hold')
  const [x, y] = [box.x + 100, box.y + 20]
  await screen.mouse.move(x, y)
  await screen.mouse.down()
  await screen.waitForTimeout(ms)
  if (up) await screen.mouse.move(x, y - up)
  await screen.mouse.up()
}

test('text, pictures, places and voice messages arrive on the other phone, with read receipts', async ({
  page,
  open,
  openAs,
}) => {
  test.slow()
  await open()
  await enter(page, '吴小满')
  const other = await openAs(phoneOf.dealer)
  await enter(other, '林晓禾')

  const text = '<img src=x onerror=alert(1)>\n&amp;👍'
  await say(page, text)
  await expect(rows(other).last()).toContainText('<img src=x onerror=alert(1)>')
  await expect(rows(other).last()).toContainText('👍')
  await expect(rows(page).last()).toContainText('已读')
  await expect(field(page)).toHaveValue('')

  await tap(page, '更多功能')
  await choosePicture(page)
  await expect.poll(() => rows(other).last().locator('.message-picture img').getAttribute('src')).toContain('/uploads/')
  await tap(page, '位置')
  await page.getByText('苏州市').first().click()
  await expect(rows(other).last()).toContainText('苏州市')

  // The browser takes time to open its first microphone.
  await page.evaluate(async () => {
    const sound = await navigator.mediaDevices.getUserMedia({ audio: true })
    for (const track of sound.getTracks()) track.stop()
  })
  await tap(page, '语音输入')
  await hold(page, 2100)
  // On a slow machine, the recording is longer.
  const voice = other.getByRole('button', { name: /^播放语音，[2-9]秒$/ })
  await voice.click()
  await expect(other.getByRole('button', { name: /^停止语音/ })).toBeVisible()
  await expect(voice).toBeVisible()

  const count = await rows(page).count()
  await hold(page, 0)
  await expectText(page, '发送时间过短')
  await hold(page, 1200, 80)
  await page.waitForTimeout(500)
  await expect(rows(page)).toHaveCount(count)
})

test('the input stays in place when keyboard and panels alternate', async ({ page, open }) => {
  const { width = 0, height = 0 } = page.viewportSize() ?? {}
  /** Opens a keyboard of this height, which shrinks the window; 0 closes it. */
  const keyboard = async (tall: number) => {
    await page.setViewportSize({ width, height: height - tall })
    await page.evaluate((height) => {
      window.dispatchEvent(new CustomEvent('phone:keyboard', { detail: { height } }))
    }, tall)
  }
  const top = () => field(page).evaluate((input) => Math.round(input.getBoundingClientRect().top))
  await open()
  await enter(page, '孙佳宁')
  // The first visit opens the keyboard.
  await expect(field(page)).toBeFocused()
  const low = await top()
  await keyboard(300)
  await expect.poll(top).toBe(low - 300)

  await tap(page, '表情')
  await expect(field(page)).not.toBeFocused()
  await keyboard(0)
  await expect.poll(top).toBe(low - 300)
  await page.locator('.emoji-box').getByText('😀').click()
  await tap(page, '更多功能')
  await expect(page.locator('.tool-box button')).toHaveText(['相册', '拍摄', '位置', '成为顾问', '联系'])
  expect(await top()).toBe(low - 300)

  await field(page).click()
  expect(await top()).toBe(low - 300)
  await keyboard(300)
  await expect.poll(top).toBe(low - 300)
  await list(page).click({ position: { x: 4, y: 4 } })
  await keyboard(0)
  await expect.poll(top).toBe(low)

  await tap(page, '常用语')
  await page.getByText('方便留个电话吗？').click()
  await expect(field(page)).toHaveValue('方便留个电话吗？我把详细报价发给您。')
  await tap(page, '语音输入')
  await expect(page.locator('.useful-box')).toHaveCount(0)
  await page.waitForTimeout(300)
  await tap(page, '键盘输入')
  await expect(field(page)).toBeFocused()
  expect(await list(page).evaluate((box) => box.scrollTop)).toBe(0)
})

test('an unsent message is marked and can be sent again', async ({ page, open, world, errors }) => {
  await open()
  await enter(page, '何文舟')
  const chats = chatsOf(world)
  const boss = partyOf(world)
  const arrived = () =>
    chats
      .conversation(boss.id, customer)
      .messages.slice(2)
      .map(({ content }) => content)
  await expect.poll(() => chats.connectionsOf(boss.id).length).toBe(1)
  for (const connection of chats.connectionsOf(boss.id)) connection.cut('drop')
  await expect.poll(async () => (await say(page, '断线'), page.getByText('未发送').count())).toBeGreaterThan(0)
  await expect.poll(() => chats.connectionsOf(boss.id).length).toBe(1)
  await page.getByLabel('重新发送').first().click()
  await expect.poll(arrived).toContain('断线')

  world.answerNext('/apishop/communication/upload', { code: 1, message: '稍后再试' })
  await tap(page, '更多功能')
  await choosePicture(page)
  const picture = rows(page).last()
  await expect(picture).toContainText('未发送')
  await picture.getByLabel('重新发送').click()
  await expect.poll(arrived).toContain('[图片]')
  await expect(rows(page).last()).toContainText('未读')
  errors.length = 0
})

test('older and newer messages load without moving the visible ones', async ({ page, open, world }) => {
  await open()
  await enter(page, '青石桥车行')
  const chats = chatsOf(world)
  const store: Party = { id: world.stores.find(({ name }) => name === '青石桥车行')?.id ?? 0, type: STORE }
  const place = (text: string) =>
    rows(page)
      .filter({ hasText: text })
      .first()
      .evaluate((row) => Math.round(row.getBoundingClientRect().top))

  await expect(rows(page)).toHaveCount(20)
  await page.waitForTimeout(200)
  const release = world.holdNext('/apishop/communication/getChatRecode')
  await list(page).evaluate((box) => (box.scrollTop = -box.scrollHeight))
  const text = (await rows(page).nth(3).innerText()).split('\n')[0] ?? ''
  const before = await place(text)
  release()
  await expect(rows(page)).toHaveCount(40)
  const row = rows(page).nth(23)
  await expect(row).toContainText(text)
  expect(await row.evaluate((row) => Math.round(row.getBoundingClientRect().top))).toBe(before)

  chats.write(store, partyOf(world), { msg_type: 'text', content: '还在吗' })
  await expect(rows(page)).toHaveCount(41)
  expect(await row.evaluate((row) => Math.round(row.getBoundingClientRect().top))).toBe(before)
  await tap(page, '新消息')
  await expect(rows(page).last()).toBeInViewport()
  await expect(rows(page).last()).toContainText('还在吗')
})

test('markup is shown as text in every type of message', async ({ page, open, world }) => {
  const markup = '<img src="/missing.png" onerror="document.title=1"><b>粗</b>'
  const marked = (value: unknown): unknown => {
    if (Array.isArray(value)) return value.map(marked)
    if (typeof value !== 'object' || value === null) return typeof value === 'string' ? markup : value
    const kept = ['txt_img_type', 'url', 'img', 'fengmian_image', 'show_picture']
    return Object.fromEntries(
      Object.entries(value).map(([key, inner]) => [key, kept.includes(key) ? inner : marked(inner)]),
    )
  }
  await open()
  await enter(page, '何文舟')
  const kinds = Object.values(sampleMessages).map(([, text]) => text)
  for (const { msg_type, ext } of [
    ...kinds,
    { msg_type: 'text', ext: '{' },
    { msg_type: 'unheard', ext: '[null,1]' },
  ]) {
    const sent = ext && ext.startsWith('{"') ? JSON.stringify(marked(JSON.parse(ext))) : ext
    chatsOf(world).write(customer, partyOf(world), { msg_type, content: markup, ext: sent })
  }
  await expect(rows(page).last()).toContainText(markup)
  await page.goBack()
  await enter(page, '何文舟')
  await expect(rows(page).last()).toContainText(markup)
  await expect(page.locator('.chat-list b:text-is("粗")')).toHaveCount(0)
  expect(await page.title()).not.toBe('1')
})

test('a chat can be muted and reported, and a reload keeps unsent text', async ({ page, open, world }) => {
  await open()
  await enter(page, '何文舟')
  await field(page).fill('我下午')
  await tap(page, '更多')
  const shield = page.getByRole('switch', { name: '屏蔽消息' })
  world.answerNext('/apishop/communication/setShield', { code: 1, message: '暂时不能屏蔽' })
  await shield.click()
  await expectText(page, '暂时不能屏蔽')
  await expect(shield).not.toBeChecked()
  await tapTwice(shield)
  await expectText(page, '屏蔽成功')
  expect(sent(world, '/apishop/communication/setShield')).toHaveLength(2)
  await expect(shield).toBeChecked()

  await page.getByText('举报').click()
  const complaint = page.getByPlaceholder('请在此输入您想说的话')
  await complaint.fill('一直发广告')
  await page.reload()
  await expect(complaint).toHaveValue('一直发广告')
  await tap(page, '提交投诉')
  await expectText(page, '提交成功')
  expect(world.requests.findLast(({ path }) => path.endsWith('/complaint'))?.body).toMatchObject({
    complaintUserID: customer.id,
    complaintUserType: CUSTOMER,
    content: '一直发广告',
  })
  await expectRoute(page, '/pages/marketing/contactPeople/contactPeople')
  await page.goBack()
  await expect(field(page)).toHaveValue('我下午')
  await expect(rows(page).first()).toContainText('购车合同')

  // New messages in a muted chat are shown, but not counted.
  await page.goBack()
  chatsOf(world).write(customer, partyOf(world), { msg_type: 'text', content: '在吗？在吗？' })
  const conversation = shownPage(page).locator('.conversation').filter({ hasText: '在吗？在吗？' })
  await expect(conversation).toBeVisible()
  await expect(conversation.locator('.badge')).toHaveCount(0)
})

test('users can manage their own phrases', async ({ page, open }) => {
  await open()
  await enter(page, '何文舟')
  await tap(page, '常用语')
  await tap(page, '添加常用语')
  const text = page.getByPlaceholder('请在此输入内容')
  await text.fill('a&b=1 100%#2')
  await tap(page, '保存')
  await expect(page.locator('.useful-box')).toContainText('a&b=1 100%#2')
  await tap(page, '管理')
  await expect(page.getByRole('button', { name: '编辑' })).toHaveCount(1)
  await tap(page, '编辑')
  await expect(text).toHaveValue('a&b=1 100%#2')
  await page.goBack()
  await tap(page, '删除')
  await page.getByRole('dialog').getByText('确定').click()
  await expectText(page, '删除成功')
  await expect(page.getByRole('button', { name: '编辑' })).toHaveCount(0)
})

test('a message that arrives after leaving a chat stays unread', async ({ page, open, world }) => {
  const chats = chatsOf(world)
  const boss = partyOf(world)
  await open()
  await shownPage(page).getByText('系统通知', { exact: true }).click()
  await expectRoute(page, '/pages/marketing/systemMessage/systemMessage')
  await followLink(page, '/pages/marketing/newMessage/newMessage')
  await shownPage(page).getByPlaceholder('请输入联系人/内容').fill('何文舟')
  await enter(page, '何文舟')
  await tap(page, '返回')
  chats.write(customer, boss, { msg_type: 'text', content: '还有现车吗' })
  await tap(page, '返回')
  await expectRoute(page, '/pages/marketing/systemMessage/systemMessage')
  await tap(page, '返回')
  await expect(shownPage(page).locator('.conversation', { hasText: '还有现车吗' }).locator('.badge')).toHaveText('1')
})
