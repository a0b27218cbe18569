import { readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Page } from '@playwright/test'
import { phoneOf } from '../../server/people'
import type { World } from '../../server/world'
import {
  expect,
  expectRoute,
  expectText,
  followLink,
  loseResponse,
  sent,
  shownPage,
  tap,
  test,
  waitForRender,
} from '../helpers/phone'

const UPLOAD = '/apishop/home/upload_image'
const SETTINGS = '/pages/mine/setting/setting'
const PHOTOS = '/pages/mine/uploadShopPhoto/uploadShopPhoto'
const AVATAR = '/pages/management/previewAvatar/previewAvatar'

const write = (page: Page, field: string, text: string) => shownPage(page).getByPlaceholder(field).fill(text)
const shown = (page: Page) => shownPage(page).locator('.cell .picture img')
const srcOf = (picture: Element) => picture.getAttribute('src') ?? ''

/** Returns the URL of an uploaded picture. */
const addressOf = (page: Page, world: World, car: string) => {
  const picture = readFileSync(`public/static/sample/cars/${car}.png`)
  const [name] = [...world.uploads].find(([, { content }]) => picture.equals(Buffer.from(content))) ?? []
  return name && new URL(`/uploads/${name}`, page.url()).href
}

async function pick(page: Page, cars: string[], open: () => Promise<void>) {
  const chooser = page.waitForEvent('filechooser')
  await open()
  await (await chooser).setFiles(cars.map((car) => `public/static/sample/cars/${car}.png`))
}

test('a refused picture loses neither the text nor the other pictures of a feedback', async ({ page, open, world }) => {
  world.answerNext('/apishop/home/feedbackTypeList', { message: '系统繁忙' })
  await open('/pages/mine/feedback/feedback')
  await tap(page, '提 交')
  await expectText(page, '请输入您的意见')
  await write(page, '请留下你的宝贵意见', '照片传不上去 & 50%')

  world.answerNext(UPLOAD, { message: '图片太大' })
  await pick(page, ['suv-blue', 'mpv-red', 'hatch-grey'], () => tap(page, '添加图片'))
  await expectText(page, '图片太大')
  await expect(page.getByText('上传中...')).toHaveCount(0)
  await expect(shown(page)).toHaveCount(2)

  world.answerNext('/apishop/home/storeFeedback', { message: '请稍后再试' })
  await tap(page, '提 交')
  await expectText(page, '请稍后再试')
  await tap(page, '提 交')
  await expectText(page, '感谢您的反馈!')
  const enclosure = ['suv-blue', 'mpv-red', 'hatch-grey'].flatMap((car) => addressOf(page, world, car) ?? [])
  expect(sent(world, '/apishop/home/storeFeedback').at(-1)).toBe(
    JSON.stringify({ type: -1, content: '照片传不上去 & 50%', enclosure, canContact: 0 }),
  )
  expect(world.requests.filter(({ path }) => path === UPLOAD)[0]).toMatchObject({
    body: { fileName: 'feedback' },
    query: {},
    files: [{ field: 'feedback' }],
  })
})

test('special characters in a store profile are saved unchanged', async ({ page, open, world }) => {
  const keywords = '新车&二手车=一站式 #1 50%\n"放心" <买> 😀'
  await open(SETTINGS)
  await shownPage(page).getByText('展车门店').click()
  await write(page, '请输入门店名称', '')
  await tap(page, '下一步')
  await expectText(page, '请输入门店名称')
  await write(page, '请输入门店名称', '禾岸 & "好车" 100%')
  await write(page, '门店简介文字自定义', keywords)
  await shownPage(page).getByText('所在区域').click()
  await shownPage(page).getByText('滨江区', { exact: true }).click()
  await tap(page, '确认')
  await tap(page, '下一步')

  await expectRoute(page, PHOTOS)
  const showroom = shownPage(page).locator('section', { hasText: '店内展车' })
  const cars = showroom.locator('.picture img')
  await pick(page, ['suv-blue', 'mpv-red', 'hatch-grey'], () => showroom.getByText('选择图片').click())
  await expect(showroom.getByText('上传中...')).toHaveCount(0)
  await showroom.getByRole('button', { name: '删除图片' }).nth(1).click()
  await expect(cars).toHaveCount(2)
  const uploads = world.requests.filter(({ path }) => path === UPLOAD)
  expect(uploads.map(({ query }) => query.code)).toEqual(['mvrup', 'mvrup', 'mvrup'])

  world.answerNext('/apishop/shop/updateStore', { message: '门店名称已被使用' })
  await tap(page, '提交')
  await expectText(page, '门店名称已被使用')
  await tap(page, '提交')
  await expectText(page, '提交成功')
  await expectRoute(page, SETTINGS)
  const front = world.store(world.account(phoneOf.boss)?.shop_id ?? 0)?.collect_zhenmen_image
  expect(sent(world, '/apishop/shop/updateStore').at(-1)).toBe(
    JSON.stringify({
      name: '禾岸 & "好车" 100%',
      phone: phoneOf.boss,
      addr_province: '浙江省',
      addr_city: '杭州市',
      addr_area: '滨江区',
      addr_detail: '临江路 86 号',
      jieshao_str: keywords,
      shop_head_image: '',
      collect_zhenmen_image: front,
      collect_jiewai_image: '',
      collect_qiantai_image: '',
      collect_zhanche_images: [addressOf(page, world, 'suv-blue'), addressOf(page, world, 'hatch-grey')].join(),
      collect_qiatan_image: '',
      collect_yuangong_image: '',
    }),
  )
})

test('the photo page replaces no other page after the user has left it', async ({ page, open, world }) => {
  await open(SETTINGS)
  // Without a phone number, the photo page leads to the first step.
  Object.assign(world.store(world.requireAccount(phoneOf.boss).shop_id) ?? {}, { phone: '' })
  const release = world.holdNext('/apishop/auth/userInfo')
  await followLink(page, PHOTOS)
  await expectRoute(page, PHOTOS)
  await page.goBack()
  await expectRoute(page, SETTINGS)
  const answered = page.waitForResponse('**/auth/userInfo*')
  release()
  await answered
  await waitForRender(page)
  await expectRoute(page, SETTINGS)
})

test('the store form never opens with outdated data, even if the account fails to reload', async ({
  page,
  open,
  world,
}) => {
  const openForm = async () => {
    await shownPage(page).getByText('展车门店').click()
    await expectRoute(page, '/pages/mine/uploadShopSetting/uploadShopSetting')
  }
  await open(SETTINGS)
  await openForm()
  await write(page, '请输入门店名称', '禾岸新店')
  // A colleague changes another field in the meantime.
  const store = world.store(world.requireAccount(phoneOf.boss).shop_id)
  if (store) store.addr_detail = '临江路 90 号'
  await tap(page, '下一步')
  await expectRoute(page, PHOTOS)
  await expect(shownPage(page)).toContainText('门店正面照')
  world.answerNext('/apishop/auth/userInfo', { message: '系统繁忙', times: 9 })
  await tap(page, '提交')
  await expectRoute(page, SETTINGS)
  expect(store).toMatchObject({ name: '禾岸新店', addr_detail: '临江路 90 号' })
  await openForm()
  await expectText(page, '系统繁忙')
  world.answerAsUsual()
  await tap(page, '重试')
  await expect(shownPage(page).getByPlaceholder('请输入门店名称')).toHaveValue('禾岸新店')
})

test('a reload between two steps loses no picture and overwrites no newer name', async ({ page, open, world }) => {
  const store = world.store(world.requireAccount(phoneOf.boss).shop_id)
  const name = shownPage(page).getByPlaceholder('请输入门店名称')
  await open(SETTINGS)
  await shownPage(page).getByText('展车门店').click()
  await name.fill('禾岸新店')
  await shownPage(page).getByText('门店头像').click()
  await expectRoute(page, '/pages/mine/uploadShopAvatar/uploadShopAvatar')
  await page.reload()
  await pick(page, ['suv-blue'], () => shownPage(page).getByText('选择图片').click())
  await expectText(page, '上传成功')
  await tap(page, '返回')
  await expect(name).toHaveValue('禾岸新店')
  await tap(page, '下一步')
  await expectRoute(page, PHOTOS)
  await expect(shownPage(page)).toContainText('门店正面照')
  await page.reload()
  await tap(page, '提交')
  await expectRoute(page, SETTINGS)
  expect(store).toMatchObject({ name: '禾岸新店', shop_head_image: addressOf(page, world, 'suv-blue') })

  if (store) store.name = '禾岸总店'
  await shownPage(page).getByText('展车门店').click()
  await expect(name).toHaveValue('禾岸总店')
})

test('a refused avatar reverts to the current one', async ({ page, open, world }) => {
  await open(AVATAR)
  const face = shownPage(page).getByAltText('头像')
  const previous = await face.evaluate(srcOf)
  await tap(page, '更换')
  world.answerNext('/apishop/home/userinfo', { message: '头像不合规' })
  await pick(page, ['suv-blue'], () => page.getByText('从相册中选择').click())
  await expectText(page, '头像不合规')
  await expect(face).toHaveAttribute('src', previous)
  expect(sent(world, '/apishop/home/userinfo')).toEqual([expect.stringContaining('/uploads/')])
  expect(world.account(phoneOf.boss)?.head_image).toBe('')

  // This one is accepted, but the response is lost.
  await loseResponse(page, 'home/userinfo')
  await tap(page, '更换')
  await pick(page, ['suv-blue'], () => page.getByText('从相册中选择').click())
  await expectText(page, /网络连接失败/)
  await expect(face).toHaveAttribute('src', /uploads/)
  expect(world.account(phoneOf.boss)?.head_image).toBe(await face.getAttribute('src'))
})

test('a complaint sends the reason that is shown', async ({ page, open, world }) => {
  const complain = async (...steps: (() => Promise<void>)[]) => {
    await open('/pages/common/complaint/complaint?type=used_car&id=9&subAccountID=0&carID=31')
    for (const step of steps) await step()
    await tap(page, '我要投诉')
    await expectText(page, '发送成功')
    await page.goto('about:blank')
  }
  const choose = (reason: string) => () => shownPage(page).getByRole('radio', { name: reason }).click()
  const type = (text: string) => () => write(page, '请输入您想说的话!', text)

  await complain()
  await complain(choose('商家资质问题'), choose('其他'))
  await complain(choose('其他'), type('店已搬走'))
  await complain(choose('其他'), type('店已搬走'), choose('消息骚扰'))
  await complain(choose('其他'), type('店已搬走'), choose('消息骚扰'), choose('其他'))
  const reasons = ['消息骚扰', '商家资质问题', '店已搬走', '消息骚扰', '店已搬走']
  expect(sent(world, '/apishop/shop/complaint')).toEqual(
    reasons.map((content) =>
      JSON.stringify({
        source: 'used_car',
        complaintUserID: '9',
        complaintUserType: 1,
        content,
        param: { subAccountID: '0', carID: '31' },
      }),
    ),
  )
})

/** Opens a document of the store inside the app, above the page for account safety. */
async function openNews(page: Page) {
  await shownPage(page).getByText('账户安全').click()
  const news = new URL('/uploads/documents/news.html', page.url()).href
  await followLink(page, `/pages/common/webview/webview?weburl=${encodeURIComponent(news)}`)
  return shownPage(page).frameLocator('iframe')
}

test('back closes an embedded page at once, even after following links in it', async ({ page, open, world }) => {
  const content = '<a href="offer.html">活动</a><script>try { parent.localStorage.clear() } catch {}</script>'
  world.uploads.set('documents/news.html', { type: 'text/html; charset=utf-8', content })
  world.uploads.set('documents/offer.html', { type: 'text/html', content: '<a href="rules.html">rules</a>' })
  await open(SETTINGS)
  const site = await openNews(page)
  await site.getByText('活动').click()
  await site.getByText('rules').click()
  await expect(site.getByText('每个兑换码只能核销一次')).toBeVisible()
  await tap(page, '返回')
  await expectRoute(page, '/pages/mine/setting/safetyInfo/safetyInfo')
  await expect(page).toHaveURL(/safetyInfo$/)
  await page.goBack()
  await expectRoute(page, SETTINGS)
  expect(await page.evaluate(() => localStorage.getItem('app:Jtoken'))).toBeTruthy()
})

test('pressing back twice on a slow network closes only the embedded page', async ({ page, open, world }) => {
  world.uploads.set('documents/news.html', { type: 'text/html', content: '<a href="rules.html">rules</a>' })
  await open(SETTINGS)
  const site = await openNews(page)
  await site.getByText('rules').click()
  await expect(site.getByText('每个兑换码只能核销一次')).toBeVisible()
  await page.route('**/news.html*', () => undefined)
  const reloading = page.waitForRequest('**/news.html*')
  await page.evaluate(() => history.back())
  await reloading
  await page.evaluate(() => history.back())
  await expectRoute(page, '/pages/mine/setting/safetyInfo/safetyInfo')
  await waitForRender(page)
  await page.goBack()
  await expectRoute(page, SETTINGS)
})

test("an external site that redirects to the app's own address can't read its data", async ({
  page,
  open,
  world,
  server,
}) => {
  const content = `<p></p><script>
    try { document.querySelector('p').textContent = parent.localStorage.length + ' found' }
    catch { document.querySelector('p').textContent = 'nothing' }
  </script>`
  world.uploads.set('documents/prize.html', { type: 'text/html; charset=utf-8', content })
  const site = createServer((_, answer) =>
    answer.writeHead(302, { location: `${server.url}/uploads/documents/prize.html` }).end(),
  )
  await new Promise<void>((ready) => site.listen(0, '127.0.0.1', ready))
  const { port } = site.address() as AddressInfo
  await open(`/pages/common/webview/webview?weburl=${encodeURIComponent(`http://127.0.0.1:${port}/`)}`)
  await expect(shownPage(page).frameLocator('iframe').getByText('nothing')).toBeVisible()
  site.close()
})

test('a new store picture must be uploaded before leaving', async ({ page, open, world }) => {
  const release = world.holdNext(UPLOAD)
  await open(SETTINGS)
  await followLink(page, '/pages/mine/uploadShopAvatar/uploadShopAvatar')
  await expectRoute(page, '/pages/mine/uploadShopAvatar/uploadShopAvatar')
  const old = shownPage(page).getByRole('button', { name: '删除图片' })
  if (await old.isVisible()) await old.click()
  await pick(page, ['suv-blue'], () => shownPage(page).getByText('选择图片').click())
  await expectText(page, '上传中...')
  await tap(page, '返回')
  await expectText(page, '请等待图片上传完成后操作')
  release()
  await expectText(page, '上传成功')
  expect(world.requests.find(({ path }) => path === UPLOAD)?.query).toMatchObject({ code: 'mvrup' })
  await tap(page, '返回')
  await expectRoute(page, SETTINGS)
})
