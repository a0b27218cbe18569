import type { Page } from '@playwright/test'
import { modelAt } from '../../server/areas/car/models'
import { sourcesOf, sourcesOnSale } from '../../server/areas/resource/sources'
import { phoneOf } from '../../server/people'
import type { World } from '../../server/world'
import { expect, expectRoute, expectText, followLink, sent, shownPage, tap, test } from '../helpers/phone'

const LIST = '/apishop/resource/list'
const lastQuery = (world: World, path = LIST) => world.requests.findLast((request) => request.path === path)?.query
const choose = (page: Page, text: string) => shownPage(page).getByText(text, { exact: true }).last().click()

test('market filters can be combined, and removed one by one', async ({ page, open, world }) => {
  await open('/pages/client/sourceList/sourceList')
  const bar = shownPage(page).locator('.sl-filter')
  await bar.getByText('价格').click()
  await choose(page, '50万以上')
  await expect.poll(() => lastQuery(world)?.['price[]']).toEqual(['500000', '10000000'])
  await bar.getByText('品牌').click()
  await expectRoute(page, '/pages/common/pinpaiScreen/pinpaiScreen')
  await choose(page, '北岭')
  await expectRoute(page, '/pages/client/sourceList/sourceList')
  await expect.poll(() => lastQuery(world)).toMatchObject({ pinpai_id: '106', 'price[]': ['500000', '10000000'] })
  await expectText(page, '暂无数据哦~')
  await bar.getByText('50万以上').click()
  await choose(page, '价格不限')
  await expect.poll(() => lastQuery(world)).not.toHaveProperty('price[]')
  expect(lastQuery(world)).toMatchObject({ pinpai_id: '106' })
  await expect(shownPage(page).locator('.source-row').first()).toContainText('北岭')
  await tap(page, '不限品牌')
  await expect.poll(() => lastQuery(world)?.pinpai_id).toBe('')
  await expect(bar).toContainText('品牌')
})

test('a car page shows what its row knew at once, and its buttons after loading', async ({ page, open, world }) => {
  await open('/pages/client/sourceList/sourceList')
  const row = shownPage(page).locator('.source-row').first()
  const name = await row.locator('.car-name').innerText()
  for (const isKnown of [true, false]) {
    const release = world.holdNext('/apishop/resource/detail')
    if (isKnown) await row.click()
    else await page.reload()
    await expectRoute(page, '/pages/client/youshiDetail/youshiDetail')
    await expect(shownPage(page).getByRole('heading', { name })).toHaveCount(isKnown ? 1 : 0)
    await expect(shownPage(page).getByRole('status', { name: '正在加载' })).toBeVisible()
    await expect(shownPage(page).getByRole('button', { name: '电话联系' })).toHaveCount(0)
    release()
    await expect(shownPage(page).getByRole('button', { name: '电话联系' })).toBeVisible()
  }
})

test('a search finds car requests, cars and posts, and a failed one keeps the last results', async ({
  page,
  open,
  world,
}) => {
  await open('/pages/client/search/search')
  const field = shownPage(page).getByRole('searchbox')
  await field.fill('行川')
  await page.getByRole('button', { name: '澄途 行川' }).click()
  const sections = shownPage(page).getByRole('heading', { level: 2 })
  await expect(sections).toHaveText(['寻车', '车源', '二手车源', '同行圈'])
  await expect(field).toHaveValue('澄途 行川')

  world.answerNext('/apishop/index/search', { code: 1, message: '稍后再试' })
  await field.fill('别的')
  await field.press('Enter')
  await expect.poll(() => lastQuery(world, '/apishop/index/search')?.keyword).toBe('别的')
  await expect(sections).toHaveCount(4)
  await tap(page, '更多车源信息')
  await expectRoute(page, '/pages/client/search/source/source')
  await expect(shownPage(page).getByRole('searchbox')).toHaveValue('澄途 行川')
  await expect(shownPage(page).locator('.source-row').first()).toContainText('澄途 行川')

  // Text that hasn't been submitted doesn't affect the next page of the list.
  await shownPage(page).getByRole('searchbox').fill('2026款')
  await tap(page, '搜索')
  await expect.poll(() => lastQuery(world)?.keyword).toBe('2026款')
  await shownPage(page).getByRole('searchbox').fill('北岭')
  await page.mouse.move(180, 500)
  await expect(async () => {
    await page.mouse.wheel(0, 5000)
    expect(lastQuery(world)).toMatchObject({ page: '2', keyword: '2026款' })
  }).toPass()
  await tap(page, '搜索')
  await expect(shownPage(page).locator('.source-row').first()).toContainText('北岭')

  await open('/pages/client/search/search')
  await expect(shownPage(page).locator('main .search-history .words button')).toHaveText(['别的', '澄途 行川'])
  await tap(page, '清空搜索历史')
  await page.getByRole('button', { name: '清空', exact: true }).click()
  await expect(shownPage(page).getByText('搜索历史')).toHaveCount(0)
})

test("the top special offer is a past one or else today's first, and recent buyers alternate", async ({
  page,
  open,
  world,
}) => {
  const [gone] = sourcesOf(world).filter(({ is_preferential, status }) => is_preferential === 1 && status === -1)
  const [first, second] = sourcesOnSale(world).filter(({ is_preferential }) => is_preferential === 1)
  if (!gone || !first || !second) throw new Error('No special offers')
  first.stock = second.stock = 0
  world.answerNext('/apishop/resource/preferentialPurchaseList', { data: ['甲买走了一辆', '乙买走了一辆'] })
  await page.clock.install()
  await open('/pages/usedcar/specialResource/specialResource')
  await expect(shownPage(page)).toContainText('特惠价=市场价-平台补贴')
  const cars = shownPage(page).getByRole('link')
  await expect(cars.first()).toContainText('已抢光')
  for (const buyer of ['甲', '乙', '甲']) {
    await page.clock.runFor(5000)
    await expect(shownPage(page).locator('.buyer-ticker span').last()).toHaveText(`${buyer}买走了一辆`)
  }

  gone.is_preferential = 0
  await open('/pages/main/home/home')
  await open('/pages/usedcar/specialResource/specialResource')
  await expect(cars.first()).toContainText('仅剩0辆')
  await expect(cars.nth(1)).toContainText('已抢光')
  await expect(shownPage(page).getByText(first.carxing.fullname)).toHaveCount(1)
})

test('a store can take a car off sale, and its filter applies to both tabs', async ({ page, open, world }) => {
  await page.clock.install()
  await open('/pages/client/carZiyuan/carZiyuan')
  const offers = shownPage(page).locator('.own-source').filter({ visible: true })
  const name = await offers.first().getByRole('heading').innerText()
  await offers.first().getByRole('button', { name: '下架' }).click()
  await expectText(page, '您正在下架资源！')
  await page.getByRole('button', { name: '确定' }).click()
  await expectText(page, '下架成功')
  await page.clock.runFor(1600)
  expect(sent(world, '/apishop/resource/down')).toHaveLength(1)

  await tap(page, '筛选')
  await choose(page, name.split(' ')[0] ?? '')
  await choose(page, name.split(' ')[1] ?? '')
  await expectRoute(page, '/pages/client/carZiyuan/carZiyuan')
  await shownPage(page).getByRole('tab', { name: '下架资源' }).click()
  await expect(offers.first()).toContainText(name)
  await expect(offers.first()).toContainText('已下架')
  expect(lastQuery(world, '/apishop/resource/me')).toMatchObject({
    status: '-1',
    chexi_id: expect.stringMatching(/\d+/),
  })
})

test('a model without offers leads to a request for it', async ({ page, open, world }) => {
  const { id, brand, series, fullname } = modelAt(0)
  for (const source of sourcesOf(world)) if (source.carxing_id === id) source.status = -1

  await open(`/pages/shop/carxiFilter/carxiFilter?pinpaiID=${brand.id}&pinpaiName=${encodeURIComponent(brand.name)}`)
  await choose(page, series.name)
  await choose(page, fullname)
  await expectRoute(page, '/pages/shop/resourceFilterResult/resourceFilterResult')
  await expect(shownPage(page)).toContainText('共0条车源')
  const post = shownPage(page).locator('.circle-post').first()
  await expect(post).toContainText(series.name)
  await expect(post.getByRole('button', { name: '免费咨询' })).toBeVisible()
  await tap(page, '一键寻车')
  await expectRoute(page, '/pages/marketing/findCar/findCar')
  await expect(shownPage(page)).toContainText(fullname)

  // Nothing was typed, but the draft can be saved.
  await tap(page, '返回')
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await expectRoute(page, '/pages/shop/resourceFilterResult/resourceFilterResult')
  await followLink(page, '/pages/marketing/findCar/findCar')
  await expectRoute(page, '/pages/marketing/findCar/findCar')
  await expect(shownPage(page)).toContainText(fullname)

  // Another car replaces the draft, and keeps its colour when the phone kills the app.
  const other = `/pages/marketing/findCar/findCar?carxing=${encodeURIComponent('海砚 长风')}&carxing_id=${id}`
  await followLink(page, other)
  await expect(shownPage(page)).toContainText('海砚 长风')
  const colour = shownPage(page).getByRole('button', { name: /^外观/ })
  await colour.click()
  await choose(page, '珠光白')
  await page.reload()
  await expect(colour).toContainText('珠光白')
})

test('a store under review sees the market, but gets a message instead of an offer', async ({ page, open, world }) => {
  const store = world.store(world.requireAccount(phoneOf.boss).shop_id)
  if (store) store.renzheng_status = 0
  await open('/pages/client/sourceList/sourceList')
  await shownPage(page).locator('.source-row').first().click()
  await expectText(page, '资料审核中，请留意通知短信')
  await expectRoute(page, '/pages/client/sourceList/sourceList')
})
