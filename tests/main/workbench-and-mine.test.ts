import type { Page } from '@playwright/test'
import { phoneOf } from '../../server/people'
import { expect, expectRoute, expectText, sent, shownPage, tap, test } from '../helpers/phone'

const WORKBENCH = '/pages/main/workbench/workbench'
const MINE = '/pages/main/mine/mine'

const section = (page: Page, title: string) =>
  shownPage(page).locator('section', { has: page.getByRole('heading', { name: title }) })
const toolsIn = (page: Page, title: string) => section(page, title).getByRole('button').allInnerTexts()
const names = (texts: string[]) => texts.map((text) => text.replace(/\s+/g, ' '))
const uncounted = (texts: string[]) => names(texts).map((text) => text.replace(/^\d+\+? /, ''))

test('a double tap opens a tool once, and the tool moves to the front with its count', async ({
  page,
  open,
  world,
}) => {
  await open(WORKBENCH)
  await expect
    .poll(() => toolsIn(page, '最近常用').then(uncounted))
    .toEqual(['客户管理', '订单管理', '报价计算器', '待办审批', '业绩报表'])
  const waiting = () =>
    page
      .getByRole('button', { name: /^\d+ 工作台$/ })
      .innerText()
      .then(parseInt)
  const before = await waiting()

  const release = world.holdNext('/apishop/workbench/inspect')
  const clues = section(page, '客户经营').getByRole('button', { name: '线索管理' })
  await expect(clues).toContainText(/\d/)
  await clues.click()
  await clues.dispatchEvent('click')
  await expect(clues).toHaveAttribute('aria-busy', 'true')
  release()
  await expectRoute(page, '/pages/management/clue/clue')
  expect(sent(world, '/apishop/workbench/inspect')).toEqual(['{"identity":"clue","read_key":"clue"}'])

  await page.goBack()
  await expectRoute(page, WORKBENCH)
  await expect
    .poll(() => toolsIn(page, '最近常用').then(uncounted))
    .toEqual(['线索管理', '客户管理', '订单管理', '报价计算器', '待办审批'])
  await expect(clues).toContainText(/\d/)
  await expect.poll(waiting).toBe(before)

  // A dot only means that there is something new.
  const viewings = section(page, '车源交易').getByRole('button', { name: '看车预约' })
  await expect(viewings.getByLabel('有更新')).toBeVisible()
  await viewings.click()
  await expectRoute(page, '/pages/mine/bookLookcar/bookLookcar')
  await page.goBack()
  await expectRoute(page, WORKBENCH)
  await expect(viewings.getByLabel('有更新')).toHaveCount(0)
})

test('badges show counts or dots, and malformed tools are skipped', async ({ page, open, world }) => {
  const tool = (title: string, unread?: object) => ({ title, icon_path: '/static/logo.png', identity: title, unread })
  const children = [
    tool('满', { key: 'a', num: '99', type: 'sum' }),
    tool('超', { key: 'b', num: 100, type: 'sum' }),
    tool('空', { key: 'c', num: 0, type: 'sum' }),
    tool('点', { key: 'd', num: 3, type: 'sign' }),
    null,
    tool('无点', { key: 'e', num: '', type: 'sign' }),
    tool('无'),
  ]
  world.answerNext('/apishop/workbench', { data: { menu: [{ title: '样例', children }, null] } })
  await open(WORKBENCH)
  await expect.poll(() => toolsIn(page, '样例').then(names)).toEqual(['99 满', '99+ 超', '空', '点', '无点', '无'])
  await expect(section(page, '样例').getByLabel('有更新')).toHaveCount(1)

  await tap(page, '无')
  await expectText(page, '该功能已下线')
  expect(sent(world, '/apishop/workbench/inspect')).toEqual(['{"identity":"无","read_key":""}'])
})

test('tools that failed to load can be retried, and stay visible without a network', async ({ page, open, world }) => {
  world.answerNext('/apishop/workbench', { message: '系统繁忙' })
  await open(WORKBENCH)
  await expectText(page, '系统繁忙')
  await tap(page, '重试')
  await expect(section(page, '客户经营')).toBeVisible()

  world.answerNext('*', { drop: true, times: 99 })
  await section(page, '客户经营').getByRole('button', { name: '客户管理' }).click()
  await expectText(page, /网络/)
  await expect(page.getByText('正在加载')).toBeHidden()
  await page.getByRole('button', { name: '我的', exact: true }).click()
  await page.getByRole('button', { name: /工作台/ }).click()
  await expectText(page, /网络/)
  await expect(section(page, '客户经营')).toBeVisible()
})

test('the store and its level link to their pages', async ({ page, open, world }) => {
  await open(WORKBENCH)
  await tap(page, '在线微店')
  const { id = 0, shop_id } = world.account(phoneOf.boss) ?? {}
  await expectText(page, `/pagesC/store-details/store-details?id=${shop_id}&subId=${id}`)
  await page.getByRole('button', { name: '取消' }).click()
  for (const [name, route] of [
    ['督导店', '/pages/mine/ratings/ratings'],
    ['赚积分', '/pages/shop/reward-points/reward-points'],
    ['积分明细', '/pages/mine/ratings/ratings'],
  ] as const) {
    await tap(page, name)
    await expectRoute(page, route)
    await page.goBack()
  }
  await tap(page, '等级说明')
  await expect(page.frameLocator('iframe').getByRole('heading', { name: '门店等级说明' })).toBeVisible()
})

test.describe('a salesperson', () => {
  test.use({ account: phoneOf.salesperson })

  test('opens only permitted tools and sees no wallet', async ({ page, open, world }) => {
    const store = world.store(world.account(phoneOf.salesperson)?.shop_id ?? 0)
    if (store) store.shop_nature = ''
    await open(WORKBENCH)
    await tap(page, '团队任务')
    await expectText(page, '您没有「团队任务」的权限，请联系店总')
    await expectRoute(page, WORKBENCH)
    await expect(page.getByText('最近常用')).toHaveCount(0)
    await expect(page.getByText('能力分')).toHaveCount(0)

    await tap(page, '我的')
    await expect(shownPage(page).getByText('销售顾问')).toBeVisible()
    await expect(page.getByText('我的钱包')).toHaveCount(0)
  })
})

const everyones = {
  我的收藏: '/pages/mine/collect/collect',
  物流运输: '/pages/client/wuliu/wuliu',
  意见反馈: '/pages/mine/feedback/feedback',
}
const menus = {
  [phoneOf.boss]: {
    我的名片: '/pages/shop/codeCard/codeCard',
    我的寻车: '/pages/client/findCar/findCar',
    担保交易: '/pages/client/buyCarOrder/buyCarOrder',
    我的二手车: '/pages/mine/myUsedcar/myUsedcar',
    同行预约: '/pages/mine/bookLookcar/bookLookcar',
    ...everyones,
  },
  [phoneOf.provider]: {
    收到报价: '/pages/client/findCar/findCar?current=1',
    待报价: '/pages/client/findCar/findCar',
    买车订单: '/pages/client/buyCarOrder/buyCarOrder',
    我的资源: '/pages/client/carZiyuan/carZiyuan',
    我的报价: '/pages/client/myBaojia/myBaojia',
    车商订单: '/pages/client/sellCarOrder/sellCarOrder',
    员工管理: '/pages/shop/staffManagement/staffManagement',
    车商学院: '/pages/client/school/school',
    ...everyones,
  },
}

for (const [account, entries] of Object.entries(menus)) {
  test.describe(account === phoneOf.boss ? 'a dealer' : 'a provider', () => {
    // One of the forms begins with the phone's position, which needs permission.
    test.use({ account, permissions: ['geolocation'], geolocation: { latitude: 30.27, longitude: 120.15 } })

    test('reaches all pages of their role', async ({ page, open }) => {
      await open(MINE)
      const usual = ['在线客服', '设置', '更换头像', '我的钱包账单', '门店联营']
      const adverts = ['加入门店联营', '跨省发车有专线']
      const buttons = shownPage(page).locator('.mine').getByRole('button')
      await expect(buttons).toHaveCount(usual.length + adverts.length + Object.keys(entries).length)
      for (const [name, address] of Object.entries(entries)) {
        await tap(page, name)
        await expect(page).toHaveURL((url) => url.hash === `#${address}`)
        await page.goBack()
        await expectRoute(page, MINE)
      }
    })
  })
}

test('joining the joint operation begins with its contact person', async ({ page, open }) => {
  await open(MINE)
  await tap(page, '门店联营')
  const officer = page.getByRole('dialog', { name: '加盟专员' })
  await expect(officer).toBeVisible()
  await page.goBack()
  await expect(officer).toBeHidden()
  await expectRoute(page, MINE)
})

test('both pages work without a stored account', async ({ page, open, world }) => {
  world.answerNext('/apishop/auth/userInfo', { code: 1, times: 99 })
  await open(MINE)
  await page.evaluate(() => localStorage.setItem('app:JuserInfo', '{}'))
  for (const route of [MINE, WORKBENCH]) {
    await page.goto('about:blank')
    await open(route)
    await expect(shownPage(page).getByText(route === MINE ? '门店联营' : '客户经营', { exact: true })).toBeVisible()
  }
  await expect(page.getByText('在线微店')).toHaveCount(0)
})
