import { phoneOf } from '../../server/people'
import { trackRequests } from '../helpers/open-each'
import { drag, expect, expectRoute, expectText, sent, shownPage, tap, test } from '../helpers/phone'

const COMPUTER = '/pages/common/computer/computer'

// The cost calculator needs the position.
test.use({ permissions: ['geolocation'], geolocation: { latitude: 30.27, longitude: 120.15 } })

test('a car chosen by its brand is calculated, and the quote is saved', async ({ page, open, world }) => {
  await open(COMPUTER)
  await tap(page, '保存报价')
  await expectText(page, '请输入裸车价')
  await shownPage(page).getByText('裸车价(元)').click()
  await shownPage(page).getByPlaceholder('请输入裸车价').fill('150000')
  await tap(page, '确定')
  await shownPage(page).getByRole('switch').click()

  await shownPage(page).getByText('车型非必选').click()
  await shownPage(page).getByText('北岭', { exact: true }).click()
  await shownPage(page).getByText('山行', { exact: true }).click()
  await shownPage(page).getByText('北岭 山行 2026款 1.5T 自动豪华型').click()
  await expectRoute(page, COMPUTER)
  await expect(shownPage(page).getByRole('button', { name: '北岭 山行 2026款 1.5T 自动豪华型' })).toBeVisible()
  // The price of another car doesn't apply to this one.
  await tap(page, '快速查价')
  await expect(shownPage(page).getByPlaceholder('请输入裸车价')).toHaveValue('')
  await tap(page, '取消')

  await shownPage(page).getByRole('tab', { name: '贷款' }).click()
  await shownPage(page).getByLabel('包牌首付').fill('60000')
  // The last input counts, even if it is saved at once.
  await tap(page, '保存报价')
  await expectText(page, '保存成功')
  const [quote = '{}'] = sent(world, '/apishop/calc_offer')
  expect(JSON.parse(quote)).toMatchObject({
    type: 2,
    nake_price: 142800,
    downPaymentTotal: 60000,
    periods: 36,
    // The model runs on petrol, whatever the switch said before.
    needToSpend: { purchase_tax: 12637.17 },
  })

  await tap(page, '报价记录')
  await shownPage(page).locator('.quote-row').first().click()
  await expect(shownPage(page).getByText('60,000.00')).toBeVisible()
})

test('a saved quote has no price for a deselected insurance', async ({ page, open }) => {
  await open(COMPUTER)
  await shownPage(page).getByText('裸车价(元)').click()
  await shownPage(page).getByPlaceholder('请输入裸车价').fill('150000')
  await tap(page, '确定')
  await shownPage(page).locator('.fold', { hasText: '商业保险' }).click()
  await shownPage(page).getByRole('checkbox', { name: '第三方责任险' }).click()
  await tap(page, '保存报价')
  await expectText(page, '保存成功')
  await tap(page, '报价记录')
  await shownPage(page).locator('.quote-row').first().click()
  await expectText(page, '车损险')
  const insured = shownPage(page).locator('.quote-items')
  await expect(insured).toContainText(/第三方责任险\s*0/)
})

test.describe('without saved quotes', () => {
  test.use({ account: phoneOf.manager })

  test('the first quote appears in the list from which it was created', async ({ page, open }) => {
    await open('/pages/usedcar/quotationRecord/quotationRecord')
    await tap(page, '去计算')
    await shownPage(page).getByText('裸车价(元)').click()
    await shownPage(page).getByPlaceholder('请输入裸车价').fill('150000')
    await tap(page, '确定')
    await tap(page, '保存报价')
    await expectText(page, '保存成功')
    await page.goBack()
    await expect(shownPage(page).locator('.quote-row')).toHaveCount(1)
  })
})

test('a car found by search skips a page and still reaches the form', async ({ page, open, world }) => {
  await open(COMPUTER)
  await shownPage(page).getByText('车型非必选').click()
  const search = shownPage(page).getByPlaceholder('请输入车系')
  await search.fill('山行')
  await search.press('Enter')
  await shownPage(page).getByRole('button', { name: '北岭 山行' }).click()
  await shownPage(page).getByText('北岭 山行 2025款 1.5T 自动舒适型').click()
  await expectRoute(page, COMPUTER)
  await expect(shownPage(page).getByText('北岭 山行 2025款 1.5T 自动舒适型')).toBeVisible()

  // If another car can't be calculated, the first one stays, and the next price belongs to it.
  world.answerNext('/apishop/index/costCalculator', { message: '系统繁忙' })
  await shownPage(page).getByText('北岭 山行 2025款 1.5T 自动舒适型').click()
  for (const name of ['北岭', '山行', '北岭 山行 2026款 1.5T 自动豪华型'])
    await shownPage(page).getByText(name, { exact: true }).click()
  await expectText(page, '系统繁忙')
  await shownPage(page).getByText('裸车价(元)').click()
  await shownPage(page).getByPlaceholder('请输入裸车价').fill('99000')
  await tap(page, '确定')
  await expect(shownPage(page).getByRole('button', { name: '裸车价(元)' })).toContainText('99000')
  const sentIds = sent(world, '/apishop/index/costCalculator').map((body) => JSON.parse(body).carxing_id)
  expect(sentIds.at(-1)).toBe(sentIds[0])
})

test('only orders for headquarters accept a model that is in no catalogue', async ({ page, open }) => {
  const find = async () => {
    await shownPage(page).getByText('热门品牌').or(shownPage(page).getByText('岸野')).first().waitFor()
    await page.mouse.move(150, 500)
    await page.mouse.wheel(0, 9000)
    for (const name of ['其他品牌', '其他车系', '自定义车型'])
      await shownPage(page).getByText(name, { exact: true }).click()
  }
  for (const [form, ...taps] of [
    ['/pages/management/order-form/new-car', '产品'],
    ['/pages/marketing/issueCar/issueCar', '车型'],
    ['/pages/marketing/findCar/findCar', '请选择寻车车型'],
    [COMPUTER, '车型'],
    ['/pages/management/intentionalProduct/intentionalProduct?id=1', '业务类型', '以旧换新', '旧车车型'],
  ]) {
    await open(form ?? '')
    for (const text of taps) await page.getByText(text, { exact: true }).filter({ visible: true }).click()
    await find()
    await expectText(page, '此处不支持自定义车型，请重新选择')
  }

  await open('/pages/shop/collectSingleForm/collectSingleForm')
  await shownPage(page).getByText('车型', { exact: true }).click()
  await find()
  await shownPage(page).getByPlaceholder('请输入客户车型').fill('老爷车 1957')
  await tap(page, '提交')
  await expectRoute(page, '/pages/shop/collectSingleForm/collectSingleForm')
  await expect(shownPage(page)).toContainText('老爷车 1957')
})

test('two quotes deleted at once are the only ones that disappear', async ({ page, open, world }) => {
  const waitForIdle = trackRequests(page)
  await open('/pages/usedcar/quotationRecord/quotationRecord')
  const rows = shownPage(page).locator('.quote-row')
  await expect(rows.nth(3)).toBeVisible()
  const cars = await rows.locator('.car').allInnerTexts()
  for (const index of [0, 1]) {
    const box = await rows.nth(index).boundingBox()
    if (box) await drag(page, [300, box.y + 40], [120, box.y + 40])
  }
  await waitForIdle()
  // The first response arrives last.
  const release = world.holdNext('/apishop/calc_offer')
  for (const index of [0, 1]) await shownPage(page).getByRole('button', { name: '删除' }).nth(index).click()
  await expect(rows.nth(1).locator('.car')).toHaveText(cars[2] ?? '')
  release()
  await expect(rows.first().locator('.car')).toHaveText(cars[2] ?? '')
  expect(world.requests.filter(({ method }) => method === 'DELETE')).toHaveLength(2)
})

test('an index letter scrolls to its brands in a long list', async ({ page, open, world }) => {
  const letters = Array.from('ABCDEFGHJKLMNOPQRSTWXYZ')
  const brands = (letter: string) =>
    Array.from({ length: 40 }, (_, i) => ({
      id: letter.charCodeAt(0) * 100 + i,
      name: `${letter}牌${i}`,
      logo_image: '',
    }))
  const index = Object.fromEntries(letters.map((letter) => [letter, brands(letter)]))
  world.answerNext('/apishop/car/pinpaiList', { data: index })
  const [hot] = brands('H')
  world.answerNext('/apishop/car/hotBrandList', { data: { data: [{ brand_id: hot?.id, brand: hot }] } })
  await open('/pages/shop/brandFilter/brandFilter')
  await shownPage(page).getByText('热门品牌').waitFor()
  await page.mouse.move(150, 500)
  await page.mouse.wheel(0, 400)
  const brandUnder = (letter: string) =>
    page.evaluate((head) => {
      const top = [...document.querySelectorAll('.page:not(.hidden) h3')].find((one) => one.textContent === head)
      const { left = 0, bottom = 0 } = top?.getBoundingClientRect() ?? {}
      return document.elementFromPoint(left + 90, bottom + 20)?.closest('.brand-row')?.textContent
    }, letter)
  const column = shownPage(page).getByLabel('字母索引')
  for (const letter of ['A', 'Y', 'M', 'W']) {
    await column.getByRole('button', { name: letter, exact: true }).click()
    await expect.poll(() => brandUnder(letter)).toBe(`${letter}牌0`)
    await expect(column.locator('.chosen')).toHaveText(letter)
  }
  await page.mouse.move(150, 500)
  await page.mouse.wheel(0, -2000)
  await expect(column.locator('.chosen')).toHaveText('T')
})
