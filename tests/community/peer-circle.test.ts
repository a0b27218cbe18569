import type { Page } from '@playwright/test'
import { postsOf, type Post } from '../../server/areas/business/posts'
import { phoneOf } from '../../server/people'
import type { World } from '../../server/world'
import {
  drag,
  expect,
  expectRoute,
  expectText,
  followLink,
  sent,
  shownPage,
  tap,
  test,
  type,
  waitForRender,
} from '../helpers/phone'

const CIRCLE = '/pages/marketing/moment/moment'
const OWN = '/pages/marketing/mineMoment/mineMoment'
const FORM = '/pages/marketing/issueBusiness/issueBusiness'
const DETAIL = '/pages/marketing/mineMomentDetail/mineMomentDetail'
const LIST = '/apishop/business/getBusinessList'
const RELEASE = '/apishop/business/release'

const posts = (page: Page) => shownPage(page).getByRole('article')
const sentQueries = (world: World) =>
  world.requests.filter(({ path }) => path === LIST).map(({ query }) => `${query.type}/${query.page}/${query.keyword}`)

const write = (world: World, phone: string, content: string, more: Partial<Post> = {}) => {
  const { id, shop_id } = world.requireAccount(phone)
  const post = { id: world.newId(), shop_id, sub_account_id: id, content, businessGallery: [], createtime: world.now() }
  postsOf(world).unshift({ ...post, ...more })
}

/** Returns the first text that begins on the screen, and its position. */
const reading = (page: Page) =>
  page.evaluate(() => {
    const texts = [...document.querySelectorAll<HTMLElement>('.page:not(.hidden) .text')]
    const text = texts.find((text) => text.getBoundingClientRect().top > 100)
    return text && { text: text.innerText, top: Math.round(text.getBoundingClientRect().top) }
  })

test('another tab loads posts for the current search, and an author opens their own page', async ({
  page,
  open,
  world,
}) => {
  write(world, phoneOf.boss, '合格证在手')
  await open(`${CIRCLE}?keyword=${encodeURIComponent('合格证')}`)
  await expect(posts(page).first()).toContainText('合格证随车')
  await shownPage(page).getByRole('tab', { name: '二手车' }).click()
  await expect(posts(page).first()).not.toContainText('上海市')
  await expect(posts(page).filter({ hasText: '林晓禾' }).first()).not.toContainText('免费咨询')
  await shownPage(page).getByPlaceholder('搜索同行生意圈').fill('脚垫')
  await expect(posts(page).first()).toContainText('脚垫')

  const release = world.holdNext(LIST)
  await shownPage(page).getByRole('tab', { name: '新车' }).click()
  await expect(posts(page)).toHaveCount(0)
  await expect(shownPage(page)).not.toContainText('暂无数据')
  release()
  await expect(posts(page).first()).toContainText('脚垫')
  expect(sentQueries(world)).toEqual(['0/1/合格证', '1/1/合格证', '1/1/脚垫', '0/1/脚垫'])

  await posts(page)
    .first()
    .getByRole('button', { name: /的主页/ })
    .click()
  await expectRoute(page, '/pages/client/sourceStaffCentre/sourceStaffCentre')
})

test('posts that load while the end of the list is visible appear at once', async ({ page, open, world }) => {
  await open(CIRCLE)
  await expect(posts(page).first()).toBeVisible()
  const release = world.holdNext(LIST)
  const waiting = shownPage(page).getByText('加载中').filter({ visible: true })
  await expect(async () => {
    await shownPage(page).evaluate((shown) => shown.querySelector('.scroller')?.scrollBy(0, 9000))
    await expect(waiting).toBeInViewport({ timeout: 500 })
  }).toPass()
  await waitForRender(page)
  release()
  const end = () =>
    posts(page)
      .last()
      .evaluate((post) => post.getBoundingClientRect().bottom)
  await expect.poll(end).toBeGreaterThan(812)
})

test('posts are shown as plain text, long ones expand in place, and going back restores the position', async ({
  page,
  open,
  world,
}) => {
  write(world, phoneOf.provider, '长'.repeat(3000))
  write(world, phoneOf.provider, `<b>现车</b>&amp;#128077; 试驾&amp;置换${'好'.repeat(60)}`)
  await open(CIRCLE)
  await expect(posts(page).first()).toContainText('<b>现车</b>👍 试驾&置换')
  await expect(posts(page).first().getByRole('button', { name: '全文' })).toHaveCount(0)
  await posts(page).nth(1).getByRole('button', { name: '全文' }).click()
  await expectRoute(page, CIRCLE)
  const long = posts(page).filter({ hasText: '长长' })
  const scroller = shownPage(page).locator('.scroller')
  // At the end of the post, it is still rendered although it begins several screens above.
  for (let i = 0; i < 9; i++) {
    await scroller.evaluate((box) => box.scrollBy(0, 500))
    await waitForRender(page)
  }
  await long.getByRole('button', { name: '收起' }).click()
  await expect(long.getByRole('button', { name: '全文' })).toBeInViewport()

  for (let i = 0; i < 6; i++) await scroller.evaluate((box) => box.scrollBy(0, 4000))
  await expect(posts(page).filter({ hasText: '<b>现车</b>' })).toHaveCount(0)
  // After such a jump, the rows take their places one by one.
  let read = await reading(page)
  await expect
    .poll(async () => {
      const before = JSON.stringify(read)
      read = await reading(page)
      return read !== undefined && JSON.stringify(read) === before
    })
    .toBe(true)
  await shownPage(page)
    .getByText(read?.text ?? '')
    .first()
    .click()
  await expectRoute(page, DETAIL)
  await shownPage(page).getByRole('button', { name: '返回' }).click()
  await expectRoute(page, CIRCLE)
  await expect.poll(() => reading(page)).toEqual(read)
})

test('a post waits for its pictures, is sent once, and disappears from the list when deleted', async ({
  page,
  open,
  world,
}) => {
  await open(OWN)
  await expect(posts(page).first()).toBeVisible()
  await tap(page, '发布')
  await expectRoute(page, FORM)
  const text = shownPage(page).getByRole('textbox')
  await type(text, '两台现车👍')
  await expectText(page, '6/3000')
  const release = world.holdNext('/apishop/home/upload_image')
  const chooser = page.waitForEvent('filechooser')
  await tap(page, '添加照片')
  await (await chooser).setFiles('public/static/sample/photos/suv-grey-side.png')
  await expectText(page, '1/9')
  await tap(page, '提交')
  await expectText(page, '请等待图片上传完成后操作')
  release()
  await expect(shownPage(page).getByRole('button', { name: '删除图片' })).toBeVisible()

  await shownPage(page).getByRole('button', { name: '返回' }).click()
  await expectText(page, '是否保存后退出？')
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await expectRoute(page, OWN)
  await tap(page, '发布')
  await expect(text).toHaveValue('两台现车👍')
  await tap(page, '提交')
  await expectText(page, '发布成功')
  await expectRoute(page, OWN)
  const body = { content: '两台现车&#128077;', type: 1, gallery: [expect.stringContaining('/uploads/')] }
  expect(sent(world, RELEASE).map((text) => JSON.parse(text))).toEqual([body])
  await expect(posts(page).first()).toContainText('两台现车👍')

  await posts(page).first().getByText('两台现车').click()
  await expectRoute(page, DETAIL)
  await tap(page, '更多')
  const count = sentQueries(world).length
  await page.getByRole('button', { name: '删除', exact: true }).click()
  await expectText(page, '删除成功')
  await expectRoute(page, OWN)
  await expect(posts(page).filter({ hasText: '两台现车' })).toHaveCount(0)
  expect(sentQueries(world)).toHaveLength(count)
})

test("the form doesn't move while a long post is typed, and the first tap outside counts", async ({ page, open }) => {
  await open(FORM)
  const text = shownPage(page).getByRole('textbox')
  await type(text, '两台现车\n'.repeat(40))
  const add = shownPage(page).getByRole('button', { name: '添加照片' })
  await add.scrollIntoViewIfNeeded()
  const place = async () => (await add.boundingBox())?.y ?? 0
  const before = await place()
  for (const change of [() => text.focus(), () => type(text, '好')]) {
    await change()
    await waitForRender(page)
    expect(await place()).toBe(before)
  }
  const chooser = page.waitForEvent('filechooser')
  await page.touchscreen.tap(40, before + 20)
  await chooser
})

test('only 免费咨询 opens a chat, and a post deleted elsewhere leaves the list when opened', async ({
  page,
  open,
  world,
}) => {
  write(world, phoneOf.provider, '最后一台')
  await open(CIRCLE)
  const post = posts(page).filter({ hasText: '最后一台' })
  await post.locator('time').click()
  await post.locator('footer').click({ position: { x: 80, y: 22 } })
  await expectRoute(page, CIRCLE)

  // A lost connection doesn't mean that the post was deleted.
  await page.route('**/business/businessInfo*', (route) => route.abort(), { times: 1 })
  await post.getByText('最后一台').click()
  await expectText(page, /网络/)
  await tap(page, '返回')
  await expect(post).toBeVisible()
  postsOf(world).shift()
  await post.getByText('最后一台').click()
  await expectText(page, /已被?删除/)
  await tap(page, '返回')
  await expect(posts(page).first()).toBeVisible()
  await expect(post).toHaveCount(0)
  await posts(page).first().getByRole('button', { name: '免费咨询' }).click()
  await expectRoute(page, '/pages/marketing/chatRoom/chatRoom')
})

test("the posts of one store are listed, and others can't delete them", async ({ page, open, world }) => {
  const provider = world.requireAccount(phoneOf.provider)
  const photos = Array.from({ length: 5 }, (_, id) => ({ id, img_path: '/static/sample/photos/suv-grey-side.png' }))
  write(world, phoneOf.provider, '五张照片', { businessGallery: photos })
  await open(`/pages/mine/myshengyiList/myshengyiList?id=${provider.shop_id}&name=${encodeURIComponent('北港')}`)
  await expectText(page, '北港的生意圈')
  const first = shownPage(page).getByRole('link').first()
  await expect(first).toContainText('五张照片共5张')
  await expect(first.locator('img')).toHaveCount(4)
  await first.click()
  await expectRoute(page, '/pages/marketing/businessDetail/businessDetail')
  await expectText(page, '许望舟(上海市)')
  await expect(shownPage(page).getByRole('button', { name: '更多' })).toHaveCount(0)
})

test('resetting a form keeps the saved draft', async ({ page, open }) => {
  const text = shownPage(page).getByRole('textbox')
  const openForm = () => followLink(page, FORM)
  await open(OWN)
  await openForm()
  await text.fill('23款 GL8 白/米')
  await tap(page, '返回')
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await expectRoute(page, OWN)
  await openForm()
  await expect(text).toHaveValue('23款 GL8 白/米')
  await tap(page, '重置')
  await expect(text).toHaveValue('')
  await tap(page, '返回')
  await expectRoute(page, OWN)
  await openForm()
  await expect(text).toHaveValue('23款 GL8 白/米')
})

test('pictures can be sorted by dragging, and a tap counts after one is dropped in its old place', async ({
  page,
  open,
}) => {
  await open(FORM)
  const chooser = page.waitForEvent('filechooser')
  await tap(page, '添加照片')
  await (await chooser).setFiles(['public/static/sample/photos/suv-grey-side.png', 'public/static/uploadClose.png'])
  const pictures = shownPage(page).getByRole('button', { name: /^查看图片/ })
  await expect(shownPage(page).locator('.stored')).toHaveCount(2)
  const { x = 0, y = 0 } = (await pictures.first().boundingBox()) ?? {}
  const first = await pictures.first().locator('img').getAttribute('src')
  // Diagonally, as a thumb moves.
  await drag(page, [x + 30, y + 5], [x + 150, y + 105], 300)
  await expect(pictures.nth(1).locator('img')).toHaveAttribute('src', first ?? '')

  await drag(page, [x + 50, y + 50], [x + 80, y + 50], 300)
  await pictures.first().tap()
  await expect(page.getByRole('dialog', { name: '图片预览' })).toBeVisible()
})
