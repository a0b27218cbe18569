import { cardVisitsOf } from '../../server/areas/card/visits'
import { phoneOf } from '../../server/people'
import { expect, expectRoute, expectText, sent, shownPage, tap, tapTwice, test } from '../helpers/phone'

const CARD = '/pages/shop/codeCard/codeCard'

test('a card can be shared as a link and a picture, and its visits are listed', async ({ page, world, open }) => {
  const me = world.requireAccount(phoneOf.boss)
  const visits = cardVisitsOf(world).filter(({ account_id }) => account_id === me.id)
  await open(CARD)
  await expectText(page, `${visits.length}总访问量(次)`)
  await expect(shownPage(page).locator('.card-visit')).toHaveCount(10)

  // The picture is drawn and uploaded before it is shared.
  const release = world.holdNext('/apishop/home/upload_image')
  await tapTwice(shownPage(page).getByRole('button', { name: '微信分享' }))
  release()
  const sheet = page.getByRole('dialog', { name: '分享给微信好友' })
  await expect(sheet).toContainText(
    new RegExp(
      `/pagesC/businessCard/businessCard\\?shopID=${me.shop_id}&subAccountID=${me.id}&shareDate=\\d{4}-\\d\\d-\\d\\d`,
    ),
  )
  await sheet.getByRole('button', { name: '成功' }).click()
  await expect(sheet).toBeHidden()
  const traces = () => sent(world, '/apishop/shop/addEventTrace').filter((body) => body?.includes('70008'))
  await expect.poll(traces).toHaveLength(1)

  world.answerNext('/apishop/home/upload_image', { message: '空间不足' })
  await tap(page, '微信分享')
  await expectText(page, '分享失败，请稍后重试')

  await tap(page, '生成名片')
  const copy = page.locator('.card-copy')
  await expect(copy).toContainText(me.name)
  const [picture] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name: '保存至相册' }).click(),
  ])
  expect(picture.suggestedFilename()).toMatch(/\.jpg$/)
  await expectText(page, '保存成功')
  await expect(copy).toBeHidden()

  await shownPage(page).locator('.card-visit').first().click()
  await expectRoute(page, '/pages/management/customerDynamic/customerDynamic')
  await expectText(page, '打开了您的个人名片')
})

test('a visitor of the card can be added as a customer, with their activity', async ({ page, open }) => {
  await page.request.post('/world/visitCard', { data: { account: phoneOf.boss, user: '叶初晴' } })
  await open(CARD)
  await shownPage(page).locator('.card-visit', { hasText: '叶初晴' }).click()
  await tap(page, '新增客户')
  await tap(page, '保存')
  await expectText(page, '添加成功')
  await expectRoute(page, '/pages/management/customerDynamic/customerDynamic')
  await open('/pages/management/customer/customer')
  await shownPage(page).getByText('叶初晴').click()
  await shownPage(page).getByRole('tab', { name: '客户动态' }).click()
  await expect(shownPage(page)).toContainText('总浏览数')
})

test('the visit log loads more rows at its end', async ({ page, world, open }) => {
  const me = world.requireAccount(phoneOf.boss)
  const visits = cardVisitsOf(world).filter(({ account_id }) => account_id === me.id)
  // All on one day, and more than the first page of twenty.
  for (const visit of visits) visit.share_date = '2026-12-24'
  await open('/pages/shop/cardData/cardData')
  await expectText(page, '今日名片好友（人)')
  const rows = shownPage(page).locator('.card-visit')
  await expect(rows.first()).toBeVisible()
  await rows.last().scrollIntoViewIfNeeded()
  await expect
    .poll(() => world.requests.filter(({ path }) => path.endsWith('cardVisitLog')).map(({ query }) => query.page))
    .toEqual(['1', '2'])
})

test.describe('without visits', () => {
  test.use({ account: '13800000101' })
  test("a card without a QR code isn't shared", async ({ page, world, open }) => {
    cardVisitsOf(world).splice(0)
    world.answerNext('/apishop/card/getCardQrcode', { message: '二维码生成失败', times: 3 })
    await open(CARD)
    await expectText(page, '还没有人看过名片')
    await tap(page, '生成名片')
    await page.getByRole('button', { name: '分享图片给好友' }).click()
    await expectText(page, '分享失败，请稍后重试')
  })
})
