import type { Page } from '@playwright/test'
import { postsOf } from '../../server/areas/business/posts'
import { phoneOf } from '../../server/people'
import { drag, expect, expectRoute, expectText, sent, shownPage, tap, tapTwice, test } from '../helpers/phone'

const HOME = '/pages/main/home/home'
const POSTS = '/apishop/business/getBusinessList'
const TITLE_BAR = 55

const scroller = (page: Page) => shownPage(page).locator('.scroller')
const posts = (page: Page) => shownPage(page).getByRole('article')
const tab = (page: Page, name: string) => shownPage(page).getByRole('tab', { name })
/** Scrolls, and waits until the page stands still, as an earlier drag may have momentum. */
const scrollBy = (page: Page, way: number) =>
  scroller(page).evaluate(async (box, way) => {
    box.scrollTop += way
    for (let still = 0, last = box.scrollTop; still < 10; last = box.scrollTop) {
      await new Promise(requestAnimationFrame)
      still = box.scrollTop === last ? still + 1 : 0
    }
  }, way)
/** Returns the first row below the title bar, the tabs and the brand letter. Rows follow a moment after scrolling. */
const topmost = async (page: Page) => {
  const first = () =>
    page.evaluate(
      (under) => {
        const rows = document.querySelectorAll('.page:not(.hidden) :is(article, .brand-row)')
        const inSight = [...rows].filter((row) => row.checkVisibility({ visibilityProperty: true }))
        return inSight.find((row) => row.getBoundingClientRect().bottom > under + 8)?.textContent
      },
      55 + 44 + 32,
    )
  await expect.poll(first).toBeTruthy()
  return first()
}

const menus = {
  [phoneOf.boss]: ['直营特惠', '新车车源', '二手车源', '同行圈', '平台直营', '优质车源'],
  [phoneOf.provider]: ['新车车源', '附近车商', '同行圈', '快速寻车', '平台直营', '最新寻车'],
}
for (const [account, wanted] of Object.entries(menus)) {
  test.describe(account, () => {
    test.use({ account })

    test('each kind of store has its own sections in order', async ({ page, open }) => {
      await open(HOME)
      await expect(shownPage(page).locator('nav.menu button, h2')).toHaveText(wanted)
      await expect(shownPage(page).getByText('今日新增')).toHaveCount(account === phoneOf.boss ? 1 : 0)
    })
  })
}

test('amounts and texts are correct even if the data are malformed', async ({ page, open, world }) => {
  const car = { carxing: { fullname: '<b>山行</b>' }, carxing_price: 9000, stock: 1 }
  const cheaper = { ...car, id: 1, purchase_price: '8000', discount: -1000 }
  const dearer = { ...car, id: 2, purchase_price: 123456, discount: 114456 }
  world.answerNext('/apishop/resource/list', { data: { data: [null, 'x', cheaper] } })
  world.answerNext('/apishop/resource/recommendList', { data: { data: [cheaper, dearer] } })
  const content = `试驾&amp;置换 <i>&amp;#128077; ${'好'.repeat(300)}`
  world.answerNext(POSTS, { data: { data: [{}, null, { id: 1, content }] } })

  await open(HOME)
  const cards = shownPage(page).getByRole('button', { name: '<b>山行</b>' })
  await expect(cards).toHaveText([
    /直降1000.*原价:0.90万.*0.80万仅剩1辆/,
    /指导价:9000元￥0.80万\s*已降1000元/,
    /￥12.35万$/,
  ])

  await tab(page, '同行圈').click()
  const text = posts(page).getByText('试驾&置换 <i>👍 好')
  await expect(text).toBeVisible()
  const folded = (await text.boundingBox())?.height ?? 0
  await tap(page, '全文')
  await expect.poll(async () => (await text.boundingBox())?.height).toBeGreaterThan(folded)
  await tap(page, '收起')
  await expect.poll(async () => (await text.boundingBox())?.height).toBe(folded)
})

test('two long lists below one header keep their own positions', async ({ page, open, world }) => {
  const data = Array.from({ length: 5000 }, (_, i) => ({ id: i + 1, content: `第${i + 1}条` }))
  world.answerNext(POSTS, { data: { data, total: 5000 } })
  await open(HOME)
  await expect(tab(page, '同行圈')).toBeVisible()
  await drag(page, [180, 700], [180, 500])
  await scrollBy(page, 1600)
  await expect.poll(async () => (await tab(page, '同行圈').boundingBox())?.y).toBe(TITLE_BAR)
  const brand = await topmost(page)

  await drag(page, [300, 400], [100, 420])
  await expect.poll(() => topmost(page)).toContain('第1条')
  await scrollBy(page, 200_000)
  await expect.poll(() => topmost(page)).toMatch(/第\d{4}条/)
  expect(await posts(page).count()).toBeLessThan(30)
  const post = await topmost(page)

  await drag(page, [100, 400], [300, 420])
  await expect.poll(() => topmost(page)).toBe(brand)
  await drag(page, [300, 400], [100, 420])
  await expect.poll(() => topmost(page)).toBe(post)
})

test('posts that load at the end of the list keep the reading position', async ({ page, open, world }) => {
  await open(HOME)
  await tab(page, '同行圈').click()
  await expect(posts(page).first()).toBeVisible()
  const release = world.holdNext(POSTS)
  await scrollBy(page, 1_000_000)
  // Compare the visible post, not the scroll position: posts above may still change their height.
  const [read, height] = [await topmost(page), await scroller(page).evaluate((box) => box.scrollHeight)]
  release()
  await expect.poll(() => scroller(page).evaluate((box) => box.scrollHeight)).toBeGreaterThan(height + 1000)
  expect(await topmost(page)).toBe(read)
})

test('without a network, the tab shows what it can, and pull to refresh loads the rest', async ({
  page,
  open,
  world,
}) => {
  world.answerNext('*', { drop: true, times: 1000 })
  await open(HOME)
  await expect(tab(page, '热门车源')).toBeVisible()
  await expect(shownPage(page).getByRole('button', { name: '重试' })).toBeVisible()

  world.answerAsUsual()
  world.answerNext('/apishop/xunche', { drop: true })
  await drag(page, [180, 150], [180, 400])
  await expect(shownPage(page).getByRole('heading', { name: '优质车源' })).toBeVisible()
  await scrollBy(page, 1000)
  await expect(shownPage(page).getByRole('button', { name: '岸野' })).toBeVisible()
  await expect(shownPage(page).getByLabel('正在刷新')).toHaveCount(0)
})

test('data missed by a start without a network load when the tab is opened again', async ({ page, open, world }) => {
  world.answerNext('*', { drop: true, times: 1000 })
  await open(HOME)
  await expect(shownPage(page).getByRole('button', { name: '重试' })).toBeVisible()
  await tap(page, '我的')
  world.answerAsUsual()
  await tap(page, '车源')
  await expect(shownPage(page).getByRole('heading', { name: '优质车源' })).toBeVisible()
  await expect(shownPage(page).getByRole('button', { name: '重试' })).toHaveCount(0)
})

test('following an author changes all their posts, and a post opens its pictures', async ({ page, open, world }) => {
  await open(HOME)
  await tab(page, '同行圈').click()
  await tapTwice(posts(page).first().getByRole('button', { name: '关注' }))
  const author = postsOf(world)[0]?.sub_account_id
  const name = world.account(author ?? 0)?.name ?? ''
  await expect(posts(page).filter({ hasText: name }).getByRole('button', { name: '关注' })).toHaveCount(0)
  await expect(posts(page).nth(1).getByRole('button', { name: '关注' })).toBeVisible()
  expect(sent(world, '/apishop/communication/addFriends')).toEqual([`{"contacts_id":${author},"contacts_type":2}`])

  await shownPage(page).getByRole('button', { name: '第4张图片' }).first().click()
  await expectText(page, /4\s*\/\s*9/)
})

test('an index letter scrolls to its brands, and a brand opens its series', async ({ page, open }) => {
  await open(HOME)
  await expect(shownPage(page).getByRole('heading', { name: '优质车源' })).toBeVisible()
  await scrollBy(page, 1600)
  await tap(page, 'L')
  await expect.poll(() => topmost(page)).toBe('朗汀')
  await shownPage(page).getByRole('button', { name: '朗汀' }).last().click()
  await expectRoute(page, '/pages/shop/carxiFilter/carxiFilter')
  expect(decodeURI(page.url())).toMatch(/pinpaiID=\d+&pinpaiName=朗汀/)
})
