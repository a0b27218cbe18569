import { bargainsOf } from '../../server/areas/platformActivity/sample'
import { addressBook } from '../helpers/addresses'
import { expect, expectRoute, expectText, sent, shownPage, tap, tapTwice, test } from '../helpers/phone'

const SIGNUPS = '/pages/usedcar/platformActivitySignup/platformActivitySignup'
const DETAIL = '/pages/usedcar/platformActivityDetail/platformActivityDetail'

test('a typed code opens its sign-up, which can be redeemed once', async ({ page, open, world, server }) => {
  const ready = bargainsOf(world).filter((one) => one.helpers.length >= one.assist_num && !one.isWrittenOff)
  const bargain = ready.at(2)
  await open((await addressBook(server))(SIGNUPS))
  await tap(page, '核销')
  const keys = page.getByRole('group', { name: '核销码键盘' })
  const find = page.getByRole('button', { name: '去核销' })

  // An empty code must not open a sign-up, even if the server returns one.
  world.answerNext('/apishop/platformActivity/bargainList', {
    data: { list: { data: [{ id: 1, write_off_id: 0, writeOff: null }], total: 1 }, total_help_count: 0 },
  })
  await find.click()
  await expectText(page, '核销码不存在')

  const type = async () => {
    for (const sign of `${bargain?.code}7`) await keys.getByRole('button', { name: sign.toUpperCase() }).click()
  }
  await type()
  const releaseList = world.holdNext('/apishop/platformActivity/bargainList')
  await find.click()
  // Closing the keypad in the meantime keeps the list open.
  await page.goBack()
  releaseList()
  await tap(page, '核销')
  await type()
  await find.click()
  await expectRoute(page, DETAIL)
  await expectText(page, bargain?.code ?? '')
  await expectText(page, '待核销')

  const writeOff = shownPage(page).getByRole('button', { name: '核 销' })
  const release = world.holdNext('/apishop/platformActivity/writeOff')
  await tapTwice(writeOff)
  release()
  await expectText(page, '核销成功')
  await expectText(page, '已核销')
  await expect(writeOff).toHaveCount(0)
  expect(sent(world, '/apishop/platformActivity/writeOff')).toEqual([
    JSON.stringify({ signup_id: bargain?.id, code: bargain?.code }),
  ])
})

test('sign-ups can be filtered, and their totals match the last choice', async ({ page, open, world, server }) => {
  await open((await addressBook(server))(SIGNUPS))
  const rows = shownPage(page).getByRole('link')
  const first = await rows.first().textContent()
  await expectText(page, /发起砍价人数:34人/)
  await tap(page, '发起时间')
  await expect(rows.first()).not.toHaveText(first ?? '')
  await tap(page, '发起时间')
  await expect(rows.first()).toHaveText(first ?? '')

  // The current option can be chosen again, and sorting closes an open menu.
  const menu = shownPage(page).getByRole('dialog')
  await tap(page, '核销状态')
  await menu.getByRole('button', { name: '全部' }).click()
  await expect(menu).toHaveCount(0)
  await tap(page, '核销状态')
  await expect(menu).toBeVisible()
  await tap(page, '发起时间')
  await expect(menu).toHaveCount(0)
  await tap(page, '发起时间')

  const release = world.holdNext('/apishop/platformActivity/bargainList')
  const choose = async (menu: string, choice: string) => {
    await shownPage(page).locator('.mvr-filter > button', { hasText: menu }).click()
    await shownPage(page).getByRole('dialog').getByRole('button', { name: choice }).click()
  }
  await choose('核销状态', '已核销')
  await choose('已核销', '全部')
  await choose('砍价进度', '已完成')
  await expectText(page, /发起砍价人数:11人/)
  release()
  await expect(rows.first()).toContainText('已结束')
  await expect(shownPage(page).getByRole('button', { name: '核销状态' })).toHaveCSS('color', 'rgb(27, 137, 238)')
  const requests = world.requests.filter(({ path }) => path === '/apishop/platformActivity/bargainList')
  expect(
    requests.map(({ query: { sort, write_off_status, status } }) => `${sort}${write_off_status}${status}`),
  ).toEqual(expect.arrayContaining(['100', '200', '120', '102']))
})

test('redeeming a sign-up updates the list below', async ({ page, open, server }) => {
  await open((await addressBook(server))(SIGNUPS))
  const waiting = shownPage(page).getByRole('link').filter({ hasText: '待核销' }).first()
  const [phone = ''] = /139\d{8}/.exec(await waiting.innerText()) ?? []
  await waiting.click()
  await tap(page, '核 销')
  await expectText(page, '核销成功')
  await tap(page, '返回')
  await expectRoute(page, SIGNUPS)
  await expect(shownPage(page).getByRole('link').filter({ hasText: phone })).toContainText(/核销状态\s*已核销/)
})

test("a campaign's poster waits for its QR code, which is requested again if it is missing", async ({
  page,
  open,
  world,
  server,
}) => {
  const QR_CODE = '/apishop/platformActivity/shareQrcode'
  world.answerNext(QR_CODE, { data: {}, times: 2 })
  await open((await addressBook(server))(SIGNUPS))
  await tap(page, '活动分享')
  await expect.poll(() => world.requests.filter(({ path }) => path === QR_CODE).length).toBe(2)
  await page.getByRole('button', { name: '微信朋友圈' }).click()
  await page.getByRole('dialog', { name: '分享到朋友圈' }).getByRole('button', { name: '成功' }).click()
  await expect
    .poll(() => sent(world, '/apishop/shop/addEventTrace').filter((one) => one.includes('20133')))
    .toHaveLength(1)
})
