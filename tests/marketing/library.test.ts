import { renderSVG } from 'uqr'
import { customerCouponsOf } from '../../server/areas/coupon/customers'
import { videosOf } from '../../server/areas/materialLibrary'
import { postersOf } from '../../server/areas/shop/posters'
import { trackingOf } from '../../server/areas/shop/tracking'
import { phoneOf } from '../../server/people'
import { expect, expectRoute, expectText, shownPage, tap, tapTwice, test } from '../helpers/phone'

const LIBRARY = '/pages/marketing/poster/poster'
const POSTER = '/pages/management/posterDetail/posterDetail'
const VIDEO = '/pages/usedcar/videoDetail/videoDetail'

test.use({ permissions: ['clipboard-read', 'clipboard-write'] })

test("a poster from the library is saved with the dealer's own QR code", async ({ page, open, world }) => {
  // A coupon's code, so that the app's own scanner can check the poster.
  const coupon = { type: 'user_coupon', coupon_code: Number(customerCouponsOf(world)[0]?.code) }
  world.uploads.set('own.svg', { type: 'image/svg+xml', content: renderSVG(JSON.stringify(coupon)) })
  let code = () => {}
  const until = new Promise<void>((done) => (code = done))
  world.answerNext('/apishop/shop/getPosterQrcode', { data: { qrcode_path: '/uploads/own.svg' }, until })
  const boss = world.requireAccount(phoneOf.boss)
  Object.assign(world.store(boss.shop_id) ?? {}, {
    name: 'Harbourside-Automobiles-Hangzhou 三十个字的门店名称有限责任公司总店',
  })

  await open(LIBRARY)
  await shownPage(page).getByRole('radio', { name: '限时特惠' }).click()
  await shownPage(page).getByRole('radio', { name: '按热度' }).click()
  await shownPage(page).getByRole('button', { name: '送装潢大礼包' }).click()
  await expectRoute(page, POSTER)
  await tap(page, '分享图文')
  const file = page.waitForEvent('download')
  await tapTwice(page.getByRole('button', { name: '保存海报' }))
  // Copied at once, as iPhones allow it only during the tap.
  await expect.poll(() => page.evaluate(() => navigator.clipboard.readText())).toContain('送装潢大礼包')
  code()
  const poster = await (await file).path()
  await expectText(page, '保存成功')
  await expectText(page, '复制成功')

  await open('/pages/mine/coupon/coupon')
  await tap(page, '核销')
  await page.getByRole('button', { name: '扫一扫' }).click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '从相册选择' }).click()
  await (await chooser).setFiles(poster)
  await expectRoute(page, '/pages/mine/couponDetail/couponDetail')
})

test('sharing uses the visible poster and its text', async ({ page, open, world }) => {
  const [, second] = postersOf(world)
  await open(LIBRARY)
  await shownPage(page).getByRole('button', { name: '本周到店新车' }).click()
  await expectRoute(page, POSTER)
  const code = world.holdNext('/apishop/shop/getPosterQrcode')
  await expect(shownPage(page).locator('.poster-swiper img')).toHaveCount(3)
  await shownPage(page)
    .locator('.card-swiper')
    .evaluate((strip) => strip.scrollBy({ left: 200, behavior: 'instant' }))
  await expect(shownPage(page).getByRole('heading', { level: 1 })).toHaveText(second?.name ?? '')
  await tap(page, '分享图文')
  // The last tapped target counts.
  await page.getByRole('button', { name: '微信好友' }).click()
  await tapTwice(page.getByRole('button', { name: '朋友圈' }))
  code()
  const wechat = page.getByRole('dialog', { name: '分享到朋友圈' })
  await wechat.getByRole('button', { name: '成功' }).click()
  await expect(page.getByRole('button', { name: '保存海报' })).toBeHidden()
  await expect(wechat).toHaveCount(0)
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe(second?.content)
  await expect.poll(() => trackingOf(world).traces.map(({ eventID }) => eventID)).toEqual(['60007', '60009'])
})

test('each tab has its own categories, and a late response never fills the other tab', async ({
  page,
  open,
  world,
}) => {
  const release = world.holdNext('/apishop/shop/posterList')
  await open(LIBRARY)
  await shownPage(page).getByRole('tab', { name: '视频' }).click()
  await shownPage(page).getByRole('radio', { name: '用车知识' }).click()
  const tiles = shownPage(page).locator('.material-tile').filter({ visible: true })
  await expect(tiles.first()).toContainText('雨天行车这样开')
  release()
  await expect(tiles).toHaveCount(4)
  await shownPage(page).getByRole('tab', { name: '图文' }).click()
  await expect(tiles.first()).toContainText('本周到店新车')
  await expect(shownPage(page).getByRole('radio', { name: '新车推荐' })).toBeChecked()

  const byTime = world.holdNext('/apishop/shop/posterList')
  await shownPage(page).getByRole('radio', { name: '以旧换新' }).click()
  await shownPage(page).getByRole('radio', { name: '按热度' }).click()
  byTime()
  const views = async () => (await tiles.getByLabel('浏览').allTextContents()).map(Number)
  await expect.poll(async () => (await views()).length).toBe(10)
  await expect.poll(views).toEqual((await views()).toSorted((a, b) => b - a))
})

test('a post to customers can use a video from the library or its search', async ({ page, open, world }) => {
  await open('/pages/marketing/publishMoment/publishMoment')
  await tap(page, '素材库')
  await shownPage(page).getByRole('tab', { name: '视频' }).click()
  await shownPage(page).getByRole('button', { name: '三十秒看懂新车到店' }).click()
  await expectRoute(page, '/pages/marketing/publishMoment/publishMoment')
  await expect(shownPage(page).locator('textarea')).toHaveValue(/三十秒看懂新车到店/)

  await tap(page, '素材库')
  await tap(page, '搜索')
  await shownPage(page).getByRole('searchbox').fill('高速爆胎')
  await tap(page, '搜索')
  await shownPage(page).getByRole('button', { name: '高速爆胎' }).click()
  await expectRoute(page, '/pages/marketing/publishMoment/publishMoment')
  await expect(shownPage(page).locator('textarea')).toHaveValue(/高速爆胎/)
  expect(trackingOf(world).traces.filter(({ eventID }) => eventID === '20141')).toEqual([])
})

test("a video can be downloaded five times, and failed attempts don't count", async ({ page, open, world, errors }) => {
  const video = videosOf(world)[0]
  await open(`${VIDEO}?videoID=${video?.id}`)
  const download = async () => {
    await tap(page, '分享')
    await page.getByRole('button', { name: '下载视频' }).click()
  }
  const file = page.waitForEvent('download')
  await download()
  expect((await file).suggestedFilename()).toBe('1.mp4')
  await expectText(page, '保存成功')
  const { traces } = trackingOf(world)
  await expect.poll(() => traces.filter(({ eventID }) => eventID === '20134')).toHaveLength(1)
  const saved = traces.find(({ eventID }) => eventID === '20134')

  world.answerNext('/apishop/materialLibrary/canDownloadVideo', { status: 502 })
  await download()
  await expectText(page, /服务器繁忙/)
  errors.length = 0
  await expect(page.getByText('您的下载次数已超过5次')).toHaveCount(0)
  await page.getByRole('button', { name: '取消' }).click()

  if (saved) traces.push(saved, saved, saved, saved)
  await download()
  await expectText(page, '您的下载次数已超过5次')
  await page.getByRole('button', { name: '联系客服' }).click()
  await page.getByRole('dialog', { name: '打开微信客服' }).getByRole('button', { name: '成功' }).click()
})

test('a search without results offers the newest materials', async ({ page, open }) => {
  await open('/pages/marketing/poster/search/search')
  const search = async (word: string) => {
    await shownPage(page).getByRole('searchbox').fill(word)
    await tap(page, '搜索')
  }
  await search('高速爆胎')
  await expect(shownPage(page).getByRole('heading', { level: 2 })).toHaveText(['视频'])
  await search('拖拉机')
  await expectText(page, '没有数据哦~')
  await expect(shownPage(page).getByRole('heading', { level: 2 })).toHaveText(['最新图文', '最新视频'])
  await shownPage(page).getByRole('button', { name: '本周到店新车' }).click()
  await expectRoute(page, POSTER)
})
