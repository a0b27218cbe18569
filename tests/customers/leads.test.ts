import type { Page } from '@playwright/test'
import { customersOf } from '../../server/areas/customer/sample'
import { phoneOf } from '../../server/people'
import { expect, expectRoute, expectText, sent, shownPage, tap, test } from '../helpers/phone'

const LEADS = '/pages/management/clue/clue'
const DETAIL = '/pages/management/clueDetail/clueDetail'

const rows = (page: Page) => shownPage(page).locator('.customer-row:visible')

async function showPool(page: Page) {
  await tap(page, '引流线索')
  await shownPage(page).getByRole('button', { name: '公共线索池', exact: true }).last().click()
}

test('a new lead is marked as seen when its owner opens it', async ({ page, open, world }) => {
  await open(`${LEADS}?isFollow=0`)
  await expect(rows(page).first()).toHaveClass(/first/)
  await rows(page).first().click()
  await expectRoute(page, DETAIL)
  await expect.poll(() => sent(world, '/apishop/clueV2/firstVisitInfo')).toHaveLength(1)
  await page.goBack()
  await expect(rows(page).first()).not.toHaveClass(/first/)
  await rows(page).first().click()
  await expectRoute(page, DETAIL)
  expect(sent(world, '/apishop/clueV2/firstVisitInfo')).toHaveLength(1)
})

test.describe('a salesperson', () => {
  test.use({ account: phoneOf.salesperson })

  test('sees only their own list, without tabs', async ({ page, open }) => {
    await open(LEADS)
    await expect(rows(page).first()).toBeVisible()
    await expect(shownPage(page).getByRole('tab')).toHaveCount(0)
  })

  test('claims at most five leads a day on one phone, on any page', async ({ page, open, world }) => {
    const claimed = () => sent(world, '/apishop/customer/receiveCustomer').length
    const claim = () => rows(page).first().getByRole('button', { name: '领取' }).click()
    const noteClaims = (num: number, daysAgo: number) =>
      page.evaluate(
        ([num, time]) => localStorage.setItem('app:getClueNumObj', JSON.stringify({ time, num })),
        [num, Math.floor(Date.now() / 1000) - daysAgo * 86400],
      )
    await open(LEADS)
    await noteClaims(4, 0)
    await page.reload()
    await showPool(page)
    await expect(shownPage(page).getByText('分配')).toHaveCount(0)
    // A lead that a colleague has claimed first disappears here, too.
    const { id: colleague } = world.requireAccount(phoneOf.manager)
    const lead = await rows(page).first().innerText()
    for (const one of customersOf(world)) {
      if (one.sub_account_id === 0 && lead.includes(one.customer_name)) one.sub_account_id = colleague
    }
    await claim()
    await expectText(page, '该客户已被领取')
    await expect(rows(page).first()).not.toHaveText(lead, { useInnerText: true })
    await claim()
    await expectText(page, '领取成功')

    await tap(page, '搜索')
    await page.getByPlaceholder('搜索线索名称/手机号').fill('139')
    await claim()
    await expectText(page, /每人每天最多领取5条/)
    expect(claimed()).toBe(2)

    await noteClaims(5, 1)
    await page.reload()
    await page.getByPlaceholder('搜索线索名称/手机号').fill('139')
    await claim()
    await expectText(page, '领取成功')
    expect(claimed()).toBe(3)
  })
})

test("one refusal doesn't keep other leads from being deleted", async ({ page, open, world }) => {
  await open('/pages/management/clueBatch/clueBatch?type=clue')
  await expect(rows(page).nth(2)).toBeVisible()
  await tap(page, '删除')
  await expectText(page, '请选择线索')
  await rows(page).nth(0).click()
  await shownPage(page).getByRole('checkbox').nth(2).click()
  await tap(page, '分配')
  await expectRoute(page, '/pages/shop/selStaffManagement/selStaffManagement')
  await page.goBack()

  world.answerNext('/apishop/customer/del', { message: '线索正在跟进' })
  const before = customersOf(world).length
  await tap(page, '删除')
  await expectText(page, /共选择2条线索/)
  await page.getByRole('button', { name: '确定', exact: true }).click()
  await expect.poll(() => customersOf(world).length).toBe(before - 1)
  // The lead that wasn't deleted stays selected.
  await expect(shownPage(page).getByRole('checkbox', { checked: true })).toHaveCount(1)
})

test('a lead is assigned to the colleague in the question', async ({ page, open, world }) => {
  const { id } = world.requireAccount(phoneOf.manager)
  await open('/pages/management/clueBatch/clueBatch?type=clue')
  await rows(page).first().click()
  await tap(page, '分配')
  for (const [name, answer] of [
    ['苏小棠', '取消'],
    ['陈一诺', '确定'],
  ] as const) {
    await shownPage(page).getByRole('button', { name }).click()
    await expectText(page, new RegExp(`当前选择员工：${name} .*请核对！`))
    await page.getByRole('button', { name: answer, exact: true }).click()
  }
  await expectText(page, '分配成功')
  await expectRoute(page, '/pages/management/clueBatch/clueBatch')
  expect(sent(world, '/apishop/clueV2/distributionClue').map((body) => JSON.parse(body).accountID)).toEqual([id])
})
