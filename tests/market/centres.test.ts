import { postsOf } from '../../server/areas/business/posts'
import { STAFF } from '../../server/areas/communication/chats'
import { chatsOf } from '../../server/areas/communication/conversations'
import { collectionsOf } from '../../server/areas/resource/publishing'
import { sourcesOf } from '../../server/areas/resource/sources'
import { phoneOf } from '../../server/people'
import { expect, expectRoute, expectText, shownPage, tap, tapTwice, test, waitForRender } from '../helpers/phone'

const SHOP = '/pages/client/sourceShopCentre/sourceShopCentre'
const PERSON = '/pages/client/sourceStaffCentre/sourceStaffCentre'

test("the brand filter of a provider's store stays while other tabs are open", async ({ page, open, world }) => {
  const store = world.store(world.requireAccount(phoneOf.provider).shop_id)
  await open(`${SHOP}?shopID=${store?.id}`)
  await expectText(page, '营业执照')
  const total = shownPage(page).locator('.total-line').first()
  const all = await total.innerText()

  await tap(page, '品牌筛选')
  const brand = page.getByRole('button', { name: /^北岭/ })
  const [count = ''] = /\d+$/.exec(await brand.innerText()) ?? []
  await brand.click()
  await expect(total).toHaveText(new RegExp(`共${count}条车源`))
  expect(await total.innerText()).not.toBe(all)
  const lastQuery = () => world.requests.findLast(({ path }) => path.endsWith('resource/getResourceList'))?.query
  expect(lastQuery()).toMatchObject({ keyword: '北岭', page: '1', limit: '10' })

  await shownPage(page).getByRole('tab', { name: '同行圈' }).click()
  const own = postsOf(world).filter(({ shop_id }) => shop_id === store?.id)
  await expectText(page, `共${own.length}条生意圈`)
  await shownPage(page).getByRole('tab', { name: '门店信息' }).click()
  await expectText(page, /^加入时间：\d{4}-\d\d-\d\d$/)
  await shownPage(page).getByRole('tab', { name: '车源' }).click()
  await expect(total).toContainText(`共${count}条车源`)
})

test('following a person is sent once and confirmed by the server, even on a slow connection', async ({
  page,
  open,
  world,
}) => {
  const person = world.requireAccount(phoneOf.provider)
  const follows = () => chatsOf(world).follows(world.requireAccount(phoneOf.boss).id, { id: person.id, type: STAFF })
  const before = follows()
  const [now, then] = before ? ['已关注', '关注'] : ['关注', '已关注']
  const button = (name: string) => shownPage(page).getByRole('button', { name, exact: true })
  const sentCount = () => world.requests.filter(({ path }) => path.endsWith('hasFollow')).length
  // If it's unknown at first whether the user follows them, the button still works.
  world.answerNext('/apishop/subAccount/hasFollow', { message: '服务繁忙' })
  await open(`${PERSON}?subID=${person.id}`)
  await button('关注').click()
  await expect.poll(sentCount).toBe(2)
  await expect(button(now)).toBeEnabled()

  const fans = shownPage(page).locator('dl > div').filter({ hasText: '好友关注' })
  const counted = parseInt(await fans.innerText())
  const release = world.holdNext(before ? 'communication/delFriends' : 'communication/addFriends')
  await tapTwice(button(now))
  release()
  await expect(button(then)).toBeVisible()
  expect(follows()).toBe(!before)
  await expect(fans).toContainText(`${counted + (before ? -1 : 1)}`)
  expect(world.requests.filter(({ path }) => /(add|del)Friends$/.test(path))).toHaveLength(1)

  await shownPage(page).getByRole('button', { name: /查看$/ }).click()
  await expectRoute(page, SHOP)
  await expectText(page, '成交量')
})

for (const { url, tabs, row } of [
  { url: `${SHOP}?shopID=`, tabs: ['车源', '同行圈'], row: '.source-row' },
  { url: '/pages/client/carZiyuan/carZiyuan', tabs: ['在售资源', '下架资源'], row: 'article' },
  { url: '/pages/mine/collect/collect', tabs: ['新车', '二手车'], row: '.favourite-car' },
])
  test(`going back to ${tabs[0]} starts at the top`, async ({ page, open, world }) => {
    const kept = { account_id: world.requireAccount(phoneOf.boss).id, createtime: world.now(), cur_price: 0 }
    for (const { id } of sourcesOf(world).slice(50, 80)) collectionsOf(world).push({ ...kept, id, resource_id: id })
    await open(url.endsWith('=') ? url + world.requireAccount(phoneOf.provider).shop_id : url)
    const rows = shownPage(page).locator(row).filter({ visible: true })
    const name = await rows.first().locator('.car-name, h2:not(:has(.name)), .name').first().innerText()
    const scroller = shownPage(page).locator('.scroller')
    await expect(async () => {
      await scroller.evaluate((box) => box.scrollBy(0, 3000))
      await waitForRender(page)
      expect(await rows.first().innerText()).not.toContain(name)
    }).toPass()
    // The next rows may still be loading.
    const release = world.holdNext('*')
    await scroller.evaluate((box) => box.scrollBy(0, 3000))
    for (const title of [...tabs].reverse()) {
      await shownPage(page).getByRole('tab', { name: title }).click()
      await waitForRender(page)
    }
    release()
    await expect(rows.first()).toContainText(name)
    await expect(rows.first()).toBeInViewport()
  })

test('the brand filter is enabled once the owner of the cars is known', async ({ page, open, world }) => {
  const { id, shop_id } = world.requireAccount(phoneOf.provider)
  const filter = shownPage(page).getByRole('button', { name: '品牌筛选' })
  world.answerNext('/apishop/subAccount/accountInfoV2', { message: '服务繁忙' })
  await open(`${PERSON}?subID=${id}`)
  await expectText(page, '服务繁忙')
  await expect(filter).toBeDisabled()
  await tap(page, '重试')
  await expect(filter).toBeEnabled()

  world.answerNext('/apishop/shop/shopDetail', { message: '服务繁忙' })
  await open(`${SHOP}?shopID=${shop_id}`)
  await expectText(page, '服务繁忙')
  await filter.click()
  await expect(page.getByRole('button', { name: /^北岭/ })).toBeVisible()
  await page.goBack()
  // The transparent title bar must let the tap through.
  await tap(page, '重试')
  await expectText(page, '成交量')
})
