import type { Page } from '@playwright/test'
import { STAFF } from '../../server/areas/communication/chats'
import { chatsOf } from '../../server/areas/communication/conversations'
import { person } from '../../server/areas/shop/owners'
import { markUnread } from '../../server/areas/shop/unread'
import { phoneOf } from '../../server/people'
import { drag, expect, expectRoute, expectText, sent, shownPage, tap, test } from '../helpers/phone'

const MESSAGES = '/pages/tabBar/message/message'
const WORKBENCH = '/pages/tabBar/workbench/workbench'
const MINE = '/pages/tabBar/mine/mine'
const STORE = '/pages/tabBar/source/source'

const rows = (page: Page) => shownPage(page).locator('.conversation')
const names = (page: Page) => rows(page).locator('.top b').allInnerTexts()
const pullDown = (page: Page) => drag(page, [180, 300], [180, 600])

test('each search narrows the messages further, and pull to refresh shows all again', async ({ page, open, world }) => {
  const { id = 0 } = world.account(phoneOf.boss) ?? {}
  const noon = new Date('2024-03-05T09:07:00+08:00').getTime() / 1000
  chatsOf(world).write({ id: 63, type: 0 }, { id, type: STAFF }, { msg_type: 'text', content: '.* &#128077;' }, noon)
  await open(MESSAGES)
  await expect(rows(page).filter({ hasText: '24/03/05 09:07' })).toContainText('.* 👍')
  const all = await names(page)

  const search = page.getByPlaceholder('请输入联系人/内容')
  await search.fill('车')
  await expect.poll(() => names(page)).toEqual(['系统通知', '青石桥车行', '何文舟', '赵启明'])
  await search.fill('.')
  await expect.poll(() => names(page)).toEqual([])
  await search.fill('')
  await pullDown(page)
  await expect.poll(() => names(page)).toEqual(all)
})

test("marking all as read clears the title's count at once, and the rows' badges at the next visit", async ({
  page,
  open,
  world,
}) => {
  await open(MESSAGES)
  const head = shownPage(page).getByRole('heading', { level: 1 }).first()
  await expect(head).toHaveText('消息(9)')
  await tap(page, '全部已读')
  await expect(head).toHaveText('消息')
  expect(sent(world, '/apishop/shop/readMessage')).toHaveLength(1)
  await expect(rows(page).locator('.badge')).toHaveCount(3)
  await tap(page, '消息')
  await expect(rows(page).first()).toBeVisible()
  await expect(rows(page).locator('.badge')).toHaveCount(0)

  const box = await rows(page).filter({ hasText: '南桥汽贸' }).boundingBox()
  await drag(page, [300, (box?.y ?? 0) + 30], [100, (box?.y ?? 0) + 34])
  await rows(page).filter({ hasText: '南桥汽贸' }).getByText('移除').click()
  await expect(rows(page).filter({ hasText: '南桥汽贸' })).toHaveCount(0)
  await expect(rows(page).filter({ hasText: '系统通知' }).getByText('移除')).toHaveCount(0)
})

test("the title's count matches the rows, even if messages were read elsewhere", async ({ page, open, world }) => {
  await open(MESSAGES)
  const head = shownPage(page).getByRole('heading', { level: 1 }).first()
  await expect(head).toHaveText('消息(9)')
  for (const conversation of chatsOf(world).list(world.requireAccount(phoneOf.boss).id)) conversation.unread = 0
  await pullDown(page)
  await expect(rows(page).locator('.badge')).toHaveCount(0)
  await expect(head).toHaveText('消息')
})

test('the tabs of the second set lead to each other and to the publish menu', async ({ page, open }) => {
  await open(MESSAGES)
  await tap(page, '发布')
  const panel = page.getByRole('dialog', { name: '发布' })
  await panel.getByRole('button', { name: '发展合伙人' }).click()
  await expectRoute(page, '/pages/marketing/agentPosterDetail/agentPosterDetail')
  await page.goBack()
  await panel.getByRole('button', { name: '关闭' }).click()

  await tap(page, '工作台')
  await expectRoute(page, WORKBENCH)
  await tap(page, '积分明细')
  await expect(page.frameLocator('iframe').getByRole('heading')).toBeVisible()
  await page.goBack()
  await shownPage(page).getByRole('button', { name: '订单管理' }).first().click()
  await expectRoute(page, '/pages/management/order/order')
  await page.goBack()

  await tap(page, '我的')
  await expectRoute(page, MINE)
  await tap(page, '门店联营')
  await expectText(page, '您好！请加我微信，了解沐弗联营加盟政策。')
  await page.goBack()
  await tap(page, '车源')
  await expectRoute(page, '/pages/main/home/home')
})

test("a dealer's store page is empty and sends no request", async ({ page, open, world }) => {
  await open(STORE)
  await expect(shownPage(page).getByText('没有数据哦')).toHaveCount(2)
  await expectText(page, '主营：全品牌')
  expect(sent(world, '/apishop/resource/homepage')).toEqual([])
})

test.describe('a provider', () => {
  test.use({ account: phoneOf.provider })

  test('sees marks for updates behind the entries of their own page', async ({ page, open, world }) => {
    markUnread(world, person(world, phoneOf.provider), 'myPage_xunche_offer')
    await open(MINE)
    await expect(shownPage(page).getByRole('button', { name: '收到报价' }).getByLabel('有更新')).toBeVisible()
    await expect(shownPage(page).getByLabel('有更新')).toHaveCount(1)
    await expect(shownPage(page).getByText(/^(员工管理|车商学院|门店联营|我的收藏)$/)).toHaveText([
      '员工管理',
      '门店联营',
      '车商学院',
      '我的收藏',
    ])
    await tap(page, '待报价')
    await expect(page).toHaveURL(/findCar\?current=0$/)
  })

  test('finds a new post in the feed below its form', async ({ page, open }) => {
    await open('/pages/main/home/home')
    await shownPage(page).getByRole('tab', { name: '同行圈' }).click()
    await expect(shownPage(page).locator('.circle-post').first()).toBeVisible()
    await tap(page, '发布')
    await page.getByRole('button', { name: '发同行圈' }).click()
    await shownPage(page).getByRole('textbox').fill('新到两台现车')
    await tap(page, '提交')
    await expectRoute(page, '/pages/main/home/home')
    await expectText(page, '新到两台现车')
  })

  test('has a store page with the last post and the newest cars', async ({ page, open, world }) => {
    const car = {
      carxing: { fullname: '<b>山行</b>' },
      colorName: '白',
      interiorColorName: '黑',
      carxing_price: 100000,
    }
    const data = {
      ...{ id: 1, name: '北港', shopstar: 4, comments_people_count: 0, authentication_type: 1, resource_count: 2 },
      latest_business: { id: 5, content: '现车&amp;#128077;', updatetime: 1 },
      latest_resource: [
        { ...car, id: 1, purchase_price: 95000, discount: -5000 },
        { ...car, id: 2, purchase_price: 100000, discount: 0 },
      ],
    }
    world.answerNext('/apishop/resource/homepage', { data })
    await open(STORE)
    await expectText(page, '现车👍')
    await expectText(page, '暂无评分')
    await expect(shownPage(page).getByText(/^(平台认证|营业执照|身份证)$/)).toHaveText(['身份证'])
    await expect(shownPage(page).locator('.source-row')).toHaveText([/白\/黑.*10\.00万\s*0\.50万.*9\.50万/, /10\.00万/])
    await expect(shownPage(page).locator('.price-change')).toHaveCount(1)
  })

  test('has a tab for their own store, whose two lists load and refresh separately', async ({ page, open, world }) => {
    const store = world.store(world.requireAccount(phoneOf.provider).shop_id)
    Object.assign(store ?? {}, { authentication_type: 2, comments_people_count: 0, main_business: '' })
    await open('/pages/main/source/source')
    await expectText(page, '主营：全品牌')
    await expectText(page, '暂无评分')
    await expect(shownPage(page).getByText(/^(营业执照|身份认证)$/)).toHaveCount(2)
    await expect(shownPage(page).getByAltText('平台认证')).toHaveCount(0)

    const sentCounts = () =>
      ['resource/getResourceList', 'business/getBusinessList'].map((path) => sent(world, `/apishop/${path}`).length)
    await expect.poll(sentCounts).toEqual([1, 1])
    await shownPage(page).getByRole('tab', { name: '同行圈' }).click()
    await expect(shownPage(page).getByRole('article').first()).toContainText(/许望舟|沈青禾/)
    await pullDown(page)
    await expect.poll(sentCounts).toEqual([1, 2])
  })
})
