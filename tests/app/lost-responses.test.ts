import type { Page } from '@playwright/test'
import { phrasesOf } from '../../server/areas/communication/phrases'
import { departmentsOf } from '../../server/areas/subAccount/departments'
import { phoneOf } from '../../server/people'
import { addressBook } from '../helpers/addresses'
import {
  expect,
  expectRoute,
  expectText,
  followLink,
  loseResponse,
  pauseBetweenTaps,
  sent,
  shownPage,
  test,
} from '../helpers/phone'

const press = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true }).last().click()

const choose = (page: Page, name: string) =>
  page.getByText(name, { exact: true }).filter({ visible: true }).last().click()

const routeOf = (folder: string) => `/pages/${folder}/${folder.split('/')[1]}`

/** Actions that remove the row with this text. Some rows offer them after a long press (`isLongPress`). */
const rows = [
  { list: 'marketing/setUseful', row: '周末也营业', taps: ['删除', '确定'], path: 'communication/delCommonWord' },
  {
    list: 'management/messageHelper',
    row: '发给:周启航、韩冬梅、许知远',
    isLongPress: true,
    taps: ['删除'],
    path: 'batchsend/delete',
  },
  { list: 'management/fodderManagement', row: '保养提醒', isLongPress: true, taps: ['删除'], path: 'material/delete' },
  {
    list: 'shop/verbalTrick',
    steps: ['企业话术'],
    row: '旧车评估说明',
    isLongPress: true,
    taps: ['删除'],
    path: 'speechcraft/del',
  },
  { list: 'usedcar/quotationRecord', row: '嘉舟 逐浪 2026款', taps: ['删除'], path: 'calc_offer' },
  { list: 'marketing/storeActivity', row: '以旧换新月', taps: ['删除', '确认'], path: 'activity/delete' },
  {
    list: 'marketing/modelsRecommend',
    row: '南屿 听澜',
    isLongPress: true,
    taps: ['删除', '确认'],
    path: 'car/delRecommendCar',
  },
  {
    list: 'shop/divisionManagement',
    row: '试驾部',
    taps: ['删除试驾部', '确认'],
    path: 'subAccount/delDepartment',
  },
  { list: 'mine/collect', row: '朗汀 远航', taps: ['取消'], path: 'resource/cancelCollection' },
  { list: 'main/message', row: '南桥汽贸', taps: ['移除'], path: 'communication/delChatList' },
]

for (const { list: folder, row: text, steps = [], isLongPress, taps, path } of rows) {
  test(`${path}: the row disappears even if the response was lost`, async ({ page, open, world }) => {
    const boss = world.requireAccount(phoneOf.boss)
    phrasesOf(world).push({ id: world.newId(), content: '周末也营业', account: boss.id })
    departmentsOf(world).push({ id: world.newId(), name: '试驾部', shop_id: boss.shop_id })
    await open(routeOf(folder))
    for (const name of steps) await choose(page, name)
    const found = shownPage(page).locator('[data-row], li').filter({ hasText: text, visible: true }).first()
    const id = await found.getAttribute('data-row')
    const row = id ? shownPage(page).locator(`[data-row="${id}"]`) : found
    await loseResponse(page, path)
    if (isLongPress) await row.getByText(text).last().click({ delay: 700 })
    const [first = '', ...others] = taps
    await row.getByRole('button', { name: first, exact: true }).click()
    for (const name of others) await press(page, name)
    await expectText(page, /网络连接失败/)
    await expect(row.getByText(text)).toHaveCount(0)
  })
}

/**
 * Actions on a detail page, opened by the row with this text. Repeated, they lead back to the list without the row.
 */
const pages = [
  { list: 'management/messageHelper', row: '发给:周启航、韩冬梅、许知远', taps: ['删除'], path: 'batchsend/delete' },
  { list: 'management/fodderManagement', row: '金融方案', taps: ['删除'], path: 'material/delete' },
  { list: 'marketing/mineCustomerCircle', row: '冬天早上冷车', taps: ['删除动态', '确认'], path: 'workCircle/delete' },
  { list: 'marketing/mineMoment', row: '客户退订一台', taps: ['更多', '删除'], path: 'business/delBusiness' },
  {
    list: 'management/clue',
    steps: ['引流线索', '公共线索池'],
    row: '朱思远',
    taps: ['删除', '确定'],
    path: 'customer/del',
  },
]

for (const { list: folder, row: text, steps = [], taps, path } of pages) {
  const list = routeOf(folder)
  test(`${path}: deleting again after a lost response succeeds`, async ({ page, open }) => {
    await open(list)
    for (const name of steps) await choose(page, name)
    const found = shownPage(page).locator('[data-row]').filter({ hasText: text }).first()
    const id = await found.getAttribute('data-row')
    await found.getByText(text).first().click()
    await expect(shownPage(page)).not.toHaveAttribute('data-route', list)
    await loseResponse(page, path)
    for (const name of taps) await press(page, name)
    await expectText(page, /网络连接失败/)
    for (const name of taps) await press(page, name)
    await expectRoute(page, list)
    await expect(shownPage(page).locator('[data-row]').first()).toBeVisible()
    await expect(shownPage(page).locator(`[data-row="${id}"]`)).toHaveCount(0)
  })
}

/** Actions and what the page shows afterwards. `types` is text to enter. */
const states: { page: string; taps: string[]; types?: string; path: string; then: string | RegExp }[] = [
  {
    page: '/pages/client/sourceStaffCentre/sourceStaffCentre',
    taps: ['关注'],
    path: 'communication/addFriends',
    then: '已关注',
  },
  {
    page: '/pages/mine/coinRecord/coinRecord',
    taps: ['我的支付宝 解绑', '确 定'],
    path: 'shop/alipayUnbound',
    then: /我的支付宝\s*未绑定/,
  },
  {
    page: '/pages/management/replyComment/replyComment',
    taps: ['去回复', '发送'],
    types: '欢迎到店',
    path: 'workCircle/replyComment',
    then: '已回复',
  },
]

for (const { page: route, taps, types, path, then } of states) {
  test(`${path}: the page shows the new state even if the response was lost`, async ({ page, open, server, world }) => {
    Object.assign(world.store(world.requireAccount(phoneOf.boss).shop_id) ?? {}, {
      alipay: { nick_name: '', alipay_user_id: '2088' },
    })
    await open((await addressBook(server))(route))
    await loseResponse(page, path)
    for (const name of taps) {
      await press(page, name)
      if (types && name === taps[0]) await page.locator('textarea:visible').fill(types)
    }
    await expectText(page, /网络连接失败/)
    await expect(shownPage(page).getByRole('button', { name: then })).toBeVisible()
  })
}

test('a favourite added without a response is removed without a question', async ({ page, open, server }) => {
  await open((await addressBook(server))('/pages/usedcar/usedcarDetail/usedcarDetail'))
  await loseResponse(page, 'usedcar/collection')
  await press(page, '收藏')
  await expectText(page, /网络连接失败/)
  await expect(shownPage(page).getByRole('button', { name: '收藏', pressed: true })).toBeVisible()
  await press(page, '收藏')
  await expectText(page, '取消收藏')
})

for (const when of ['at once', 'by the next tap'])
  test(`an account bound without a response is recognized ${when}`, async ({ page, open, world }) => {
    Object.assign(world.store(world.requireAccount(phoneOf.boss).shop_id) ?? {}, { alipay: null })
    await open('/pages/mine/coinRecord/coinRecord')
    await shownPage(page).getByRole('button', { name: '我的支付宝' }).click()
    await press(page, '发送验证码')
    await shownPage(page).getByRole('textbox').fill('123456')
    await press(page, '下一步')
    await loseResponse(page, 'shop/bindAlipay')
    if (when !== 'at once') await page.route('**/shop/alipayInfo*', (route) => route.abort(), { times: 1 })
    await press(page, '成功')
    if (when !== 'at once') {
      await expectText(page, /网络连接失败/)
      await pauseBetweenTaps(page)
      await press(page, '下一步')
    }
    await expectText(page, '绑定成功')
    await expect(shownPage(page).getByRole('button', { name: '我的支付宝' })).toContainText('解绑')
  })

test('a store transfer is recognized if the response was lost', async ({ page, open, server, world }) => {
  await open((await addressBook(server))('/pages/management/authorityTransferVerify/authorityTransferVerify'))
  await shownPage(page).getByText('获取验证码').click()
  // The countdown starts before the code is requested.
  await expect.poll(() => sent(world, '/apishop/subAccountAuth/transferAuthVerifyCode')).toHaveLength(1)
  await shownPage(page).getByRole('textbox').last().fill('123456')
  await loseResponse(page, 'subAccountAuth/transferAuth')
  await press(page, '提交')
  await expectText(page, '管理权已转移，请重新登录')
})

test('marking a lead as invalid is recognized if the response was lost', async ({ page, open, server }) => {
  await open((await addressBook(server))('/pages/management/clueDetail/clueDetail'))
  await press(page, '标记为无效线索')
  await page.getByPlaceholder('请输入无效原因').fill('已购车')
  await loseResponse(page, 'clueV2/editStatus')
  await press(page, '确 定')
  await expectText(page, '修改成功')
})

test('assigning a lead is recognized if the response was lost', async ({ page, open }) => {
  await open('/pages/management/clue/clue')
  for (const name of ['引流线索', '公共线索池']) await choose(page, name)
  await shownPage(page).getByText('朱思远').filter({ visible: true }).click()
  await press(page, '分配')
  await loseResponse(page, 'clueV2/distributionClue')
  await choose(page, '苏小棠')
  await press(page, '确定')
  await expectText(page, '分配成功')
  await expectRoute(page, '/pages/management/clue/clue')
  await expect(shownPage(page).getByText('朱思远').filter({ visible: true })).toHaveCount(0)
})

test('transferring a customer is recognized at the next attempt if the response was lost', async ({
  page,
  open,
  server,
}) => {
  const CUSTOMERS = '/pages/management/customer/customer'
  await open(CUSTOMERS)
  await followLink(page, (await addressBook(server))('/pages/management/customerDetail/customerDetail'))
  await press(page, '更多')
  await press(page, '转移客户')
  const transfer = async () => {
    await shownPage(page).getByRole('button', { name: '苏小棠' }).click()
    await press(page, '确定')
  }
  await loseResponse(page, 'subAccount/transfer')
  // The check whose customer it is fails, too.
  await page.route('**/customer/info*', (route) => route.abort(), { times: 1 })
  await transfer()
  await expectText(page, /网络连接失败/)
  await pauseBetweenTaps(page)
  await transfer()
  await expectText(page, /上次提交没有收到回复/)
  await press(page, '确定')
  await expectText(page, '转移成功')
  await expectRoute(page, CUSTOMERS)
})

for (const when of ['by the next tap', 'after a restart'])
  test(`a group message that was saved without a response is sent ${when}`, async ({ page, open, world }) => {
    await open('/pages/management/messageHelper/messageHelper')
    await press(page, '开始群发')
    await page.locator('textarea:visible').fill('国庆照常营业')
    await choose(page, '添加群发联系人')
    await shownPage(page).locator('.person').first().click()
    await press(page, '确定(1)')
    await loseResponse(page, 'batchsend')
    await press(page, '发送')
    await expectText(page, /网络连接失败/)
    if (when === 'after a restart') await page.reload()
    else await pauseBetweenTaps(page)
    await press(page, '发送')
    await expectText(page, '发送成功')
    expect(sent(world, '/apishop/batchsend').filter((body) => body?.includes('国庆照常营业'))).toHaveLength(1)
  })

test.describe('as a provider', () => {
  test.use({ account: phoneOf.provider })
  test('a quote without a response is not reported as a success', async ({ page, open, server, world }) => {
    await open((await addressBook(server))('/pages/client/baojia/baojia'))
    await shownPage(page).getByRole('textbox').first().fill('12.5')
    await loseResponse(page, 'xuncheOffer')
    await press(page, '确认报价')
    await expectText(page, /网络连接失败/)
    await pauseBetweenTaps(page)
    await press(page, '确认报价')
    await expectText(page, /上次提交没有收到回复/)
    await press(page, '确定')
    await expectText(page, '报价成功')
    expect(sent(world, '/apishop/xuncheOffer').filter(Boolean)).toHaveLength(2)
    await expect.poll(() => sent(world, '/apishop/xuncheOffer/syncResouce').length).toBe(1)
  })
})

async function offer(page: Page) {
  for (const name of ['车型', '北岭', '山行', '北岭 山行 2026款 1.5T 自动豪华型']) await choose(page, name)
  await shownPage(page).getByPlaceholder('请输入优惠金额').fill('1')
  await shownPage(page).getByRole('checkbox').check()
  await loseResponse(page, 'apishop/resource')
  await press(page, '发布')
}

test('a car published without a response is shown to private buyers, too', async ({ page, open, world }) => {
  await open('/pages/marketing/issueCar/issueCar')
  await offer(page)
  await expectText(page, '同步成功')
  expect([sent(world, '/apishop/resource').length, sent(world, '/apishop/resource/sync').length]).toEqual([1, 1])
})

test('a price changed after a lost response asks before the car is sent again', async ({ page, open, world }) => {
  await open('/pages/marketing/issueCar/issueCar')
  // The check whether the car exists fails, too.
  await page.route('**/resource/me*', (route) => route.abort(), { times: 1 })
  await offer(page)
  await expectText(page, /网络连接失败/)
  await shownPage(page).getByPlaceholder('请输入优惠金额').fill('0.1')
  await pauseBetweenTaps(page)
  await press(page, '发布')
  await expectText(page, /上次提交没有收到回复/)
  expect(sent(world, '/apishop/resource')).toHaveLength(1)
})

test('claiming a lead is recognized if the response was lost', async ({ page, open }) => {
  await open('/pages/management/clue/clue')
  for (const name of ['引流线索', '公共线索池']) await choose(page, name)
  await shownPage(page).getByText('朱思远').filter({ visible: true }).click()
  await expectRoute(page, '/pages/management/clueDetail/clueDetail')
  await loseResponse(page, 'customer/receiveCustomer')
  await press(page, '领取')
  await expectText(page, '领取成功')
  await expectRoute(page, '/pages/management/clue/clue')
  await expect(shownPage(page).getByText('朱思远').filter({ visible: true })).toHaveCount(0)
})

test('converting a lead is recognized at the next attempt if the response was lost', async ({ page, open, server }) => {
  await open('/pages/management/clue/clue')
  await followLink(page, (await addressBook(server))('/pages/management/transferCustomerForm/transferCustomerForm'))
  await choose(page, '客户来源')
  await shownPage(page).getByRole('radio', { name: '车展' }).click()
  await loseResponse(page, 'clue/convertToCustomer')
  await press(page, '保存')
  await expectText(page, /网络连接失败/)
  await press(page, '保存')
  await expectText(page, '转移成功')
  await expectRoute(page, '/pages/management/clue/clue')
})

test('a new phone number is recognized if the response was lost', async ({ page, open }) => {
  await open('/pages/mine/setting/setting')
  await followLink(page, '/pages/login/rebindPhone/rebindPhone')
  const prove = async () => {
    await press(page, '验证码')
    await expectText(page, /^\d\d秒$/)
    await shownPage(page).getByPlaceholder('请输入验证码').fill('123456')
  }
  await prove()
  await press(page, '下一步')
  await shownPage(page).getByPlaceholder('请输入新手机号码').fill('13911112222')
  await prove()
  await loseResponse(page, 'home/update_phone')
  await press(page, '下一步')
  await expectText(page, '更改成功')
  await expectRoute(page, '/pages/mine/setting/setting')
})

test('a cancelled order is shown as cancelled if the response was lost', async ({ page, open, server }) => {
  await open((await addressBook(server))('/pages/shop/collectSingleEdit/collectSingleEdit'))
  await loseResponse(page, 'receiveOrder/cancelOrder')
  for (const name of ['作废', '确认']) await press(page, name)
  await expectText(page, /网络连接失败/)
  await expectText(page, '已取消')
})

test('the name of a new tag stays in its field if the response was lost', async ({ page, open }) => {
  await open('/pages/management/productTag/productTag')
  await press(page, '新建标签')
  const name = page.getByPlaceholder('输入标签名称')
  await name.fill('七座家用')
  await loseResponse(page, 'customer/addIntentionTag')
  await press(page, '确认')
  await expectText(page, /网络连接失败/)
  await expect(shownPage(page).getByRole('button', { name: '七座家用' })).toBeVisible()
  await expect(name).toHaveValue('七座家用')
})
