import { activitiesOf } from '../../server/areas/activity/activities'
import { addressBook } from '../helpers/addresses'
import { expect, expectRoute, expectText, sent, shownPage, tap, tapTwice, test } from '../helpers/phone'

const FORM = '/pages/marketing/storeActivityForm/storeActivityForm'
const MODELS = '/pages/marketing/storeActCarxing/storeActCarxing'

test('an activity can be composed of templates, priced, previewed and published', async ({ page, open, world }) => {
  await open(`${FORM}?type=add`)
  const form = shownPage(page)
  await tap(page, '预览')
  await expectText(page, '请输入活动主题')
  await form.getByText('结束时间').click()
  await expectText(page, '请先选择开始时间')

  await tap(page, '封面素材')
  await shownPage(page).getByText('新能源体验日').click()
  await expect(form.getByPlaceholder('请输入主题')).toHaveValue('新能源体验日')
  await expect(form.locator('[data-error]')).toHaveCount(0)
  for (const row of ['开始时间', '结束时间']) {
    await form.getByText(row).click()
    await page.getByRole('button', { name: '确认', exact: true }).filter({ visible: true }).click()
  }
  await tap(page, '预览')
  const missingRule = form.locator('[data-error]', { hasText: '活动规则' })
  await expect(missingRule).toBeVisible()
  await tap(page, '规则模板')
  await shownPage(page).getByText('旧车到店评估').click()
  await expect(missingRule).toHaveCount(0)
  await form.getByText('旧车到店评估').click()
  await expectRoute(page, '/pages/marketing/editor/editor')
  const rule = shownPage(page).getByRole('textbox', { name: '内容' })
  await expect(rule).toHaveAttribute('contenteditable', 'true')
  await rule.press('End')
  await page.keyboard.type('当天打款🎁')
  await tap(page, '保存')
  await expect(form.locator('.rule')).toContainText('当天打款🎁')

  await tap(page, '详情素材')
  const pictures = shownPage(page).getByRole('checkbox')
  for (const index of [1, 0, 2]) await pictures.nth(index).click()
  await pictures.nth(3).click()
  await expectText(page, '最多能选择3张图片！')
  await tap(page, '确定')
  await expect(form.getByRole('button', { name: /查看图片/ })).toHaveCount(4)

  await tap(page, '增加车型')
  await tap(page, '去添加')
  for (const name of ['澄途', '行川']) await shownPage(page).getByText(name, { exact: true }).first().click()
  await shownPage(page).getByText('1.5T 自动舒适型').first().click()
  await expectRoute(page, MODELS)
  const models = shownPage(page)
  await tap(page, '保存')
  await expectText(page, '请检查价格!')
  await models.getByLabel('优惠幅度').fill('99999')
  await expectText(page, '优惠超50%无法发布，请重新输入')
  await page
    .getByRole('button', { name: /^(确定|确认|我知道了)$/ })
    .filter({ visible: true })
    .click()
  await expect(models.getByLabel('门店销售价')).toHaveValue('')
  // Each price is calculated from the other, exact to the yuan.
  await models.getByLabel('优惠幅度').fill('12345')
  await expect(models.getByLabel('门店销售价')).toHaveValue('12.7455')
  await models.getByLabel('门店销售价').fill('12.888')
  await expect(models.getByLabel('优惠幅度')).toHaveValue('10920')
  await models.getByLabel('门店销售价').fill('12.98')
  // The last input counts, even if it is saved at once.
  await tap(page, '保存')
  await expectRoute(page, FORM)
  await expect(form.locator('.activity-car')).toContainText('降1.00万')

  await tap(page, '预览')
  await shownPage(page).locator('.activity-card').click()
  await expectRoute(page, '/pages/shop/previewActdetail/previewActdetail')
  await expectText(page, '12.98万')
  await expectText(page, /当天打款🎁/)
  await tap(page, '退出')
  await shownPage(page).locator('.dark').getByRole('button', { name: '退出' }).click()
  await expectRoute(page, FORM)

  const release = world.holdNext('/apishop/activity/store')
  await tapTwice(form.getByRole('button', { name: '提交' }))
  release()
  await expectText(page, '发布成功')
  await expect(form).not.toHaveAttribute('data-route', FORM)
  expect(sent(world, '/apishop/activity/store')).toEqual([expect.stringContaining('当天打款&#127873;')])
  const [activity] = activitiesOf(world)
  expect(activity).toMatchObject({
    title: '新能源体验日',
    carModel: [{ marketing_price: 129_800, margin_price: 10_000 }],
  })

  // A running activity counts only its own sign-ups.
  if (activity) activity.start_time = world.now() - 60
  for (const _ of '12') await page.request.post('/world/signUpForActivity', { data: { activity: activity?.id } })
  await open(`/pages/marketing/storeActivityStat/storeActivityStat?id=${activity?.id}`)
  await expect(shownPage(page).locator('dl')).toContainText('2报名人数')
  // Each sign-up becomes a lead.
  await open('/pages/management/clue/clue')
  await expect(shownPage(page).getByText('报名了新能源体验日')).toHaveCount(2)
  expect(activity?.gallery.map(({ img_path }) => img_path.match(/\d+/)?.[0])).toEqual(['1', '2', '3'])
})

test('a cover replaces the title of the previous one, but not an entered title', async ({ page, open }) => {
  await open(`${FORM}?type=add`)
  const title = shownPage(page).getByPlaceholder('请输入主题')
  const covers = shownPage(page).getByRole('button', { name: '查看图片1' }).locator('img')
  const choose = async (cover: string) => {
    await tap(page, '封面素材')
    await shownPage(page).getByText(cover).click()
    await expectRoute(page, FORM)
  }
  await choose('新能源体验日')
  await expect(title).toHaveValue('新能源体验日')
  await choose('以旧换新月')
  await expect(title).toHaveValue('以旧换新月')
  const before = await covers.getAttribute('src')
  await title.fill('十周年店庆')
  await choose('新能源体验日')
  await expect(covers).not.toHaveAttribute('src', before ?? '')
  await expect(title).toHaveValue('十周年店庆')
})

test('a picture from the album is cropped and uploaded as Base64', async ({ page, open, world }) => {
  await open(`${FORM}?type=add`)
  const form = shownPage(page)
  const chooser = page.waitForEvent('filechooser')
  await form.getByText('上传图片').click()
  await (await chooser).setFiles('public/static/images/usedcar-banner.png')
  const cropper = page.getByRole('dialog', { name: '裁剪图片' })
  await expect(cropper.locator('.cut-out')).toBeVisible()
  await cropper.getByRole('button', { name: '确定' }).click()
  const cover = form.getByRole('button', { name: '查看图片1' })
  await expect(cover).toBeVisible()
  await expect(cover).not.toContainText('%')
  const [body = ''] = sent(world, '/apishop/home/upload_base64')
  expect(body).toMatch(/^{"fileName":"activity","activity":"data:image\/jpeg;base64,/)
  const shape = await cover
    .locator('img')
    .evaluate((image: HTMLImageElement) => image.naturalWidth / image.naturalHeight)
  expect(shape).toBeCloseTo(680 / 300, 1)

  // The draft is restored at the next visit.
  await tap(page, '返回')
  await expectText(page, '是否保存后退出？')
  await page.getByRole('button', { name: '确认', exact: true }).filter({ visible: true }).click()
  await open(`${FORM}?type=add`)
  await expect(cover).toBeVisible()
})

test('a running activity keeps its period, and can copy the content of a past one', async ({ page, open, world }) => {
  const running = activitiesOf(world)[2]
  await open(`${FORM}?type=edit&id=${running?.id}`)
  const form = shownPage(page)
  await form.getByText('开始时间').click()
  await expectText(page, '进行中无法修改时间')
  await expect(page.getByText('选择时间', { exact: true })).toHaveCount(0)

  const period = await form.locator('.pick-cell').allInnerTexts()
  const cars = await form.locator('.activity-car').count()
  await tap(page, '复制活动')
  // The phone kills the app here, so the activity is loaded again only after the choice.
  await page.reload()
  await shownPage(page).getByText('以旧换新月', { exact: true }).click()
  await expect(form.getByPlaceholder('请输入主题')).toHaveValue('以旧换新月')
  const copied = activitiesOf(world).find(({ title }) => title === '以旧换新月')
  await expect(form.locator('.activity-car')).toHaveCount(cars + (copied?.carModel.length ?? 0))
  expect(await form.locator('.pick-cell').allInnerTexts()).toEqual(period)
  await form.getByPlaceholder('请输入主题').fill('一二三四五六七八九十一二三四五六七八九🚗')
  await tap(page, '保存')
  await expectText(page, '活动标题长度不能超出20')
})

test("copying an activity takes over its period only if it hasn't started", async ({ page, open, world }) => {
  const [next, , running, past] = activitiesOf(world)
  await open(`${FORM}?type=add`)
  const times = shownPage(page).locator('.pick-cell')
  const copy = async (title = '') => {
    await tap(page, '复制活动')
    await shownPage(page).getByText(title, { exact: true }).first().click()
    await expect(shownPage(page).getByPlaceholder('请输入主题')).toHaveValue(title)
  }
  const [model] = next?.carModel ?? []
  if (past && model)
    Object.assign(past, { end_time: world.now() - 60, carModel: [{ ...model, marketing_price: 98700 }] })
  const cheaper = shownPage(page).locator('.activity-car', { hasText: '9.87万' })
  await copy(past?.title)
  await expect(times.filter({ hasText: '请选择时间' })).toHaveCount(2)
  await expect(cheaper).toBeVisible()
  await copy(next?.title)
  await expect(times.filter({ hasText: '请选择时间' })).toHaveCount(0)
  await expect(cheaper).toHaveCount(0)
  const copied = shownPage(page).locator('.activity-car, .picture-tiles img')
  const once = await copied.count()
  await copy(next?.title)
  expect(await copied.count()).toBe(once)
  // The start has passed and can't be copied, and the end alone would change the period.
  const period = await times.allInnerTexts()
  if (running) running.title = '试驾进行中'
  await copy(running?.title)
  expect(await times.allInnerTexts()).toEqual(period)

  // The end passes while the form is open.
  world.now = () => (next?.end_time ?? 0) + 60
  await tap(page, '提交')
  await expectText(page, '结束时间要大于当前时间')
})

test('a typed price stays as it is and survives a reload', async ({ page, open, server }) => {
  await open((await addressBook(server))(MODELS))
  const price = shownPage(page).getByLabel('门店销售价').first()
  const discount = shownPage(page).getByLabel('优惠幅度').first()
  const before = await discount.inputValue()
  await page.clock.install()
  await price.fill('12.888')
  // Before the discount has been calculated.
  await page.reload()
  await expect(price).toHaveValue('12.888')
  await page.clock.runFor(2000)
  expect(await discount.inputValue()).not.toBe(before)
  await expect(price).toHaveValue('12.888')
  // A large discount is asked about once.
  await price.fill('9.999')
  await page.clock.runFor(600)
  await page.getByRole('button', { name: '确定' }).click()
  await page.clock.runFor(2000)
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(price).toHaveValue('9.999')
  await tap(page, '保存')
  await expect(shownPage(page)).not.toHaveAttribute('data-route', MODELS)
})

test('the rule of a new activity is kept as a draft until the activity is published', async ({ page, open, world }) => {
  const written = shownPage(page).getByRole('textbox', { name: '内容' })
  const begin = async () => {
    await open(`${FORM}?type=add`)
    await shownPage(page).locator('.rule').click()
    await expect(written).toHaveAttribute('contenteditable', 'true')
  }
  await begin()
  await written.fill('买车送轮胎')
  // The phone has killed the app, so session storage is gone.
  await page.addInitScript(() => sessionStorage.clear())
  await page.reload()
  await begin()
  await expect(written).toHaveText('买车送轮胎')
  await open(`${FORM}?type=add`)
  await tap(page, '复制活动')
  await shownPage(page)
    .getByText(activitiesOf(world)[0]?.title ?? '', { exact: true })
    .first()
    .click()
  await tap(page, '提交')
  await expectText(page, '发布成功')
  await begin()
  await expect(written).toHaveText('')
})
