import type { Page } from '@playwright/test'
import { ordersOf } from '../../server/areas/userOrder/sample'
import { FIRST_CIRCLE } from '../../server/areas/workCircle/notices'
import { AWAITS_BALANCE } from '../../src/model/order'
import { expect, expectText, holdFiles, sent, shownPage, tap, test } from '../helpers/phone'

/** Types a word without confirming it: the input method still underlines it. */
async function underline(screen: Page, word: string) {
  const browser = await screen.context().newCDPSession(screen)
  await browser.send('Input.imeSetComposition', { text: word, selectionStart: word.length, selectionEnd: word.length })
  return browser
}

/** Confirms the underlined letters as they are, with Enter. */
async function endWord(screen: Page, word: string) {
  const browser = await underline(screen, word)
  const enter = { key: 'Enter', code: 'Enter' }
  await browser.send('Input.dispatchKeyEvent', { type: 'rawKeyDown', ...enter, windowsVirtualKeyCode: 229 })
  await browser.send('Input.insertText', { text: word })
  await browser.send('Input.dispatchKeyEvent', { type: 'keyUp', ...enter, windowsVirtualKeyCode: 13 })
}

test('a message includes a word that is still being composed', async ({ page, open }) => {
  await open()
  await shownPage(page).getByText('吴小满', { exact: true }).click()
  const field = shownPage(page).getByLabel('输入消息')
  await field.fill('好的 ')
  await underline(page, 'ok')
  await tap(page, '发送')
  await expect(page.locator('.message-row').last()).toContainText('好的 ok')
  await expect(field).toHaveValue('')
})

test('the search keeps the keyboard when its history opens', async ({ page, open }) => {
  await open('/pages/client/search/search')
  const field = shownPage(page).getByRole('searchbox')
  const history = page.locator('.popup-layer .van-overlay')
  await field.tap()
  await expect(history).toBeVisible()
  // After it was closed, the next tap opens it again.
  await page.keyboard.press('Escape')
  await expect(history).toBeHidden()
  await field.tap()
  await expect(history).toBeVisible()
  await page.keyboard.type('行川')
  await expect(page.getByRole('button', { name: '澄途 行川' })).toBeVisible()
})

test('a search keeps text typed before its page has loaded', async ({ page, open }) => {
  const release = await holdFiles(page, '**/assets/client-*.js')
  await open('/pages/client/search/xunche/xunche')
  const field = shownPage(page).getByRole('searchbox')
  await field.fill('行川')
  release()
  const found = shownPage(page).locator('.wanted-car-row')
  await expect(found.first()).toBeVisible()
  await expect(found.filter({ hasNotText: '行川' })).toHaveCount(0)
  await expect(field).toHaveValue('行川')
})

test('100 can be changed to 200 by replacing the first digit', async ({ page, open }) => {
  await open('/pages/management/setConversionRate/setConversionRate')
  const field = shownPage(page).getByLabel('客户', { exact: true })
  await field.fill('100')
  await field.press('Home')
  await field.press('Delete')
  await page.keyboard.type('2')
  await field.blur()
  await expect(field).toHaveValue('200')
})

test('Enter sends a name only after its last word is confirmed', async ({ page, open, world }) => {
  await open('/pages/shop/divisionManagement/divisionManagement')
  await shownPage(page)
    .getByRole('button', { name: /^重命名/ })
    .first()
    .click()
  const name = page.getByPlaceholder('输入部门名称')
  await expect(name).toBeFocused()
  await name.fill('售后')
  await endWord(page, 'bu')
  await expect(name).toHaveValue('售后bu')
  await page.keyboard.press('Enter')
  await expect(page.getByText('编辑成功')).toBeVisible()
  expect(world.requests.flatMap(({ path, body }) => (path.endsWith('/editDepartment') ? [body] : []))).toMatchObject([
    { name: '售后bu' },
  ])
})

test('filters accept names with spaces and amounts with thousands separators', async ({ page, open }) => {
  await open('/pages/shop/collectSingle/collectSingle')
  await tap(page, '筛选')
  const series = page.getByPlaceholder('请输入车系')
  await series.click()
  await page.keyboard.type('Model 3')
  await expect(series).toHaveValue('Model 3')

  await open('/pages/management/order/order')
  await shownPage(page).getByText('更多').first().click()
  await page.getByPlaceholder('最低金额').fill('150,000.00')
  await expect(page.getByPlaceholder('最低金额')).toHaveValue('150000.00')
  await expect(page.getByPlaceholder('最高金额')).toHaveValue('')
})

test('pasted numbers become half-width, and amounts lose their separators', async ({ page, open, world }) => {
  const order = ordersOf(world).find(({ status }) => status === AWAITS_BALANCE)
  await open(`/pages/management/orderDetail/orderDetail?orderID=${order?.id}`)
  await tap(page, '去收尾款')
  const amount = page.getByLabel('尾款金额')
  await amount.fill('１，２３４．５')
  await expect(amount).toHaveValue('1234.5')
  await amount.fill('1,000.00')
  await page.getByRole('button', { name: '确定', exact: true }).click()
  await expect
    .poll(() => sent(world, '/apishop/userOrder/retainageCollection'))
    .toEqual([expect.stringContaining('"payAmount":"1000.00"')])

  await open('/pages/management/customerForm/customerForm')
  const phone = shownPage(page).getByLabel('手机')
  await phone.fill('１３９ ００００ １２３４')
  await expect(phone).toHaveValue('13900001234')

  await open('/pages/mine/uploadShopSetting/uploadShopSetting')
  const storePhones = shownPage(page).getByLabel('门店电话')
  await storePhones.fill('０５７１－８８８８，13900001234')
  await expect(storePhones).toHaveValue('0571-8888,13900001234')
})

test('tag search ignores unfinished pinyin', async ({ page, open, world }) => {
  await open('/pages/management/productTag/productTag')
  await page.getByPlaceholder('选择或搜索标签').click()
  const browser = await underline(page, 'jia')
  await page.waitForTimeout(700)
  await browser.send('Input.insertText', { text: '家' })
  const searches = () => world.requests.filter(({ path }) => path.endsWith('/intentionSearch'))
  await expect.poll(() => searches().map(({ query }) => query.keyword)).toEqual(['家'])
})

test('Enter after a phone number moves to the next field, also outside a form', async ({ page, open }) => {
  await open('/pages/management/customerForm/customerForm')
  await shownPage(page).getByLabel('手机').fill('13900001234')
  await page.keyboard.press('Enter')
  await expect(shownPage(page).getByLabel('微信')).toBeFocused()

  // The next rows are pickers, which must not be skipped.
  await open('/pages/management/order-form/new-car')
  await shownPage(page).getByLabel('客户手机').fill('13900001234')
  await page.keyboard.press('Enter')
  await expect(page.locator('input:focus')).toHaveCount(0)
})

test('a comment field grows while composing, and Enter sends only after confirming', async ({ page, open }) => {
  await open(`/pages/marketing/momentDetail/momentDetail?id=${FIRST_CIRCLE}`)
  await tap(page, '评论自己的动态~')
  const field = page.getByPlaceholder('输入评论内容')
  await expect(field).toBeFocused()
  const height = () => field.evaluate((entry) => entry.clientHeight)
  const before = await height()
  const text = '周六有现车吗'.repeat(9)
  await underline(page, text)
  await expect.poll(height).toBeGreaterThan(before)
  await endWord(page, text)
  await expect(field).toHaveValue(text)
  await page.keyboard.press('Enter')
  await expectText(page, '评论成功')
})
