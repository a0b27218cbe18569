import { at, expect, says, sent, shownPage, tap, test } from '../helpers/phone'

const COMPUTER = '/pages/common/computer/computer'

// The calculator asks where it is.
test.use({ permissions: ['geolocation'], geolocation: { latitude: 30.27, longitude: 120.15 } })

test('a car goes from its brand into the calculator, and the quote is kept', async ({ page, open, world }) => {
  await open(COMPUTER)
  await tap(page, '保存报价')
  await says(page, '请输入裸车价')

  await shownPage(page).getByText('车型非必选').click()
  await shownPage(page).getByText('北岭', { exact: true }).click()
  await shownPage(page).getByText('山行', { exact: true }).click()
  await shownPage(page).getByText('北岭 山行 2026款 1.5T 自动豪华型').click()
  await at(page, COMPUTER)
  await expect(shownPage(page).getByText('北岭 山行 2026款 1.5T 自动豪华型')).toBeVisible()

  await shownPage(page).getByRole('tab', { name: '贷款' }).click()
  await shownPage(page).getByLabel('包牌首付').fill('60000')
  // What was typed last counts, however soon it is saved.
  await tap(page, '保存报价')
  await says(page, '保存成功')
  const [quote = '{}'] = sent(world, '/apishop/calc_offer')
  expect(JSON.parse(quote)).toMatchObject({ type: 2, nake_price: 142800, downPaymentTotal: 60000, periods: 36 })

  await tap(page, '报价记录')
  await shownPage(page).locator('.quote-row').first().click()
  await expect(shownPage(page).getByText('60,000.00')).toBeVisible()
})

test('a search leaves out a page, and the form still gets its car', async ({ page, open }) => {
  await open(COMPUTER)
  await shownPage(page).getByText('车型非必选').click()
  const search = shownPage(page).getByPlaceholder('请输入车系')
  await search.fill('山行')
  await search.press('Enter')
  await shownPage(page).getByRole('button', { name: '北岭 山行' }).click()
  await shownPage(page).getByText('北岭 山行 2025款 1.5T 自动舒适型').click()
  await at(page, COMPUTER)
  await expect(shownPage(page).getByText('北岭 山行 2025款 1.5T 自动舒适型')).toBeVisible()
})
