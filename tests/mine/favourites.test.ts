import { phoneOf } from '../../server/people'
import { expectRoute, drag, expect, sent, expectText, shownPage, tap, test } from '../helpers/phone'

test('a removed favourite leaves the list, and only one row is open at a time', async ({ page, open, world }) => {
  await open('/pages/mine/collect/collect')
  const cards = shownPage(page).locator('.favourite-car:visible')
  await expect(cards).toHaveCount(4)
  const name = (await cards.nth(1).getByRole('heading').locator('.name').textContent()) ?? ''
  const drop = (index: number) => cards.nth(index).getByRole('button', { name: '取消' })
  const isOpen = (index: number) => expect.poll(() => cards.nth(index).evaluate((row) => row.scrollLeft > 20))
  for (const index of [0, 1]) {
    const { y = 0 } = (await cards.nth(index).boundingBox()) ?? {}
    await drag(page, [300, y + 60], [180, y + 60])
    await isOpen(index).toBe(true)
  }
  await isOpen(0).toBe(false)

  await drop(1).click()
  await expect(page.getByText('取消成功')).toBeVisible()
  await expect(cards).toHaveCount(3)
  await expect(shownPage(page).getByText(name)).toHaveCount(0)
  expect(sent(world, '/apishop/resource/cancelCollection')).toHaveLength(1)

  // A favourite removed on its own page disappears here, too.
  await cards.first().locator('.name').click()
  await expectRoute(page, '/pages/client/youshiDetail/youshiDetail')
  await tap(page, '已收藏')
  await expectText(page, '取消收藏')
  await page.goBack()
  await expect(cards).toHaveCount(2)
})

test("the search in a provider's cars is debounced", async ({ page, open, world }) => {
  const store = world.store(world.requireAccount(phoneOf.provider).shop_id)
  await open(`/pages/mine/mycarList/mycarList?id=${store?.id}&name=${encodeURIComponent(store?.name ?? '')}`)
  const rows = shownPage(page).locator('.source-row')
  await expect(rows.first()).toBeVisible()
  await shownPage(page).getByPlaceholder('请输入品牌或车型').pressSequentially('海砚')
  await expect(rows.filter({ hasNotText: '海砚' })).toHaveCount(0)
  const keywords = world.requests
    .filter(({ path }) => path.endsWith('getResourceList'))
    .map(({ query }) => query.keyword)
  expect([...new Set(keywords)]).toEqual(['', '海砚'])
  await rows.first().click()
  await expectRoute(page, '/pages/client/youshiDetail/youshiDetail')
})

test('a points task opens the page where it can be done', async ({ page, open }) => {
  await open('/pages/shop/reward-points/reward-points')
  await shownPage(page).getByRole('button', { name: '去完成' }).first().click()
  await expectRoute(page, '/pages/client/sourceList/sourceList')
  await page.goBack()
  await shownPage(page).getByRole('tab', { name: '信任分' }).click()
  await expect(shownPage(page).getByText('0/20')).toBeVisible()
})
