import { addressBook } from '../helpers/addresses'
import { expect, expectText, shownPage, tap, test, waitForRender } from '../helpers/phone'

// The cost calculator needs the position.
test.use({ permissions: ['geolocation'], geolocation: { latitude: 30.27, longitude: 120.15 } })

/**
 * Pages that depend on one response, and text that must not be shown if it fails: `part` appears after a retry,
 * `never` doesn't.
 */
const pages = [
  { at: 'management/highseaSetting', path: 'shop/getShopSetting', part: '客户自动回收至公海' },
  { at: 'marketing/setUseful', path: 'communication/getCommonWordsList', part: '您好' },
  { at: 'shop/resourceFilterResult', path: 'resource/list', never: '暂无报价' },
  { at: 'management/contract-form', file: 'contractForm', path: 'userOrder/contractOutTradeNo', part: '合同编号' },
  { at: 'common/computer', path: 'index/costCalculator', part: '快速查价' },
  { at: 'usedcar/noResourceDetail', path: 'car/carxingInfo', part: '新车指导价' },
  { at: 'client/wuliu/success', file: 'success', path: 'index/getZhuanYuan', part: '微信号' },
  { at: 'management/addressBook', path: 'customer/list', never: '暂无联系人' },
  // Requested at the start of the app, which may have failed.
  { at: 'mine/inputCoinRecharge', path: 'index/getSystemConfig', part: '开户支行' },
  { at: 'common/select-area-demand', path: 'index/getSystemConfig', part: '东区' },
  // A success without a contract number counts as a failure, too.
  {
    at: 'management/contract-form',
    file: 'contractForm',
    path: 'userOrder/contractOutTradeNo',
    part: '合同编号',
    answer: { code: 0, data: { outTradeNo: '' } },
  },
]

for (const { at, file = at.split('/')[1], path, part, never, answer } of pages) {
  const how = answer ? 'are empty' : 'fail to load'
  test(`${file}, ${path}: data that ${how} can be retried`, async ({ page, open, server, world }) => {
    world.answerNext(`/apishop/${path}`, { message: '系统繁忙', times: 99, ...answer })
    await open((await addressBook(server))(`/pages/${at}/${file}`))
    await expectText(page, '系统繁忙')
    await expect(shownPage(page)).not.toContainText(part ?? never)
    world.answerAsUsual()
    await tap(page, '重试')
    await expect(shownPage(page).getByRole('button', { name: '重试' })).toHaveCount(0)
    if (part) await expectText(page, part)
  })
}

test('a failed search is not shown as having no results', async ({ page, open, world }) => {
  await open('/pages/management/customer/search/search')
  world.answerNext('*', { message: '系统繁忙', times: 99 })
  await page.getByPlaceholder('搜索客户名称/手机号').fill('1390')
  await expectText(page, '系统繁忙')
  await expect(shownPage(page)).not.toContainText('暂无数据')
  world.answerAsUsual()
  await tap(page, '重试')
  await expect(shownPage(page).getByRole('heading', { name: '下属客户' })).toBeVisible()
})

test('a partly failed search shows its results and the error', async ({ page, open, world }) => {
  await open('/pages/management/customer/search/search')
  world.answerNext('/apishop/customer/list', { message: '系统繁忙' })
  const release = world.holdNext('/apishop/customer/subordinateList')
  const refusal = page.waitForResponse(/customer\/list/)
  await page.getByPlaceholder('搜索客户名称/手机号').fill('1390')
  await refusal
  release()
  await expectText(page, '系统繁忙')
  await expect(shownPage(page).getByRole('heading', { name: '下属客户' })).toBeVisible()
})

/** Pages with numbers from several requests. */
const pagesWithNumbers = [
  '/pages/main/home/home',
  '/pages/main/message/message',
  '/pages/main/workbench/workbench',
  '/pages/management/bordereaux/bordereaux',
  '/pages/management/customerInventory/customerInventory',
  '/pages/mine/coinRecord/coinRecord',
  '/pages/shop/cardData/cardData',
  '/pages/shop/codeCard/codeCard',
  '/pages/shop/sales-behavior-report/sales-behavior-report',
]

for (const route of pagesWithNumbers)
  test(`${route}: a lost connection is reported once, and no number is shown as 0`, async ({ page, open, world }) => {
    world.answerNext('*', { drop: true, times: 999 })
    await open(route)
    // At first, each failed part shows its own error.
    await expect(shownPage(page).getByRole('button', { name: '重试' })).toHaveCount(1)
    await waitForRender(page)
    expect(await page.getByText('网络连接失败').filter({ visible: true }).count()).toBe(1)
    const text = await shownPage(page).innerText()
    expect(text.split(/\s+/).filter((word) => /^\D*0\D*$/.test(word))).toEqual([])
  })

test('a chart stays visible if only the counts beside it fail', async ({ page, open, world }) => {
  world.answerNext('/apishop/statistics/businessReport', { message: '系统繁忙', times: 9 })
  await open('/pages/management/bordereaux/bordereaux')
  await expect(page.getByRole('region', { name: '简要数据' })).toContainText('系统繁忙')
  await expect(page.getByRole('region', { name: '阶段对比图' })).toContainText('线索')
})

test('options that failed to load are requested again when their list opens', async ({ page, open, world }) => {
  const path = '/apishop/customer/statusList'
  world.answerNext(path, { message: '系统繁忙', times: 99 })
  await open('/pages/management/customerForm/customerForm?type=add')
  const state = shownPage(page).getByRole('button', { name: '客户状态' })
  await state.click()
  const sheet = page.getByRole('dialog')
  await expect(sheet).toContainText('系统繁忙')
  await sheet.getByRole('button', { name: '取消' }).click()
  const askedAgain = page.waitForRequest(`**${path}*`)
  await state.click()
  await askedAgain
  await expect(sheet).toContainText('系统繁忙')
  world.answerAsUsual()
  await sheet.getByRole('button', { name: '重试' }).click()
  await sheet.getByRole('button', { name: '潜在客户' }).click()
  await expect(state).toContainText('潜在客户')
})

test('phrases that failed to load with the chat can be retried', async ({ page, open, world }) => {
  const path = '/apishop/communication/getCommonWordsList'
  world.answerNext(path, { message: '系统繁忙', times: 99 })
  await open('/pages/main/message/message')
  await shownPage(page).getByText('何文舟', { exact: true }).click()
  await tap(page, '常用语')
  const box = shownPage(page).locator('.useful-box')
  await expect(box).toContainText('系统繁忙')
  world.answerAsUsual()
  await box.getByRole('button', { name: '重试' }).click()
  await expect(box).toContainText('您好')
})
