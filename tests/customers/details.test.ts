import type { Page } from '@playwright/test'
import { customersOf } from '../../server/areas/customer/sample'
import { appUsersOf } from '../../server/areas/user'
import { ordersOf } from '../../server/areas/userOrder/sample'
import { phoneOf } from '../../server/people'
import type { World } from '../../server/world'
import { AWAITS_DELIVERY } from '../../src/model/order'
import { expect, expectRoute, expectText, followLink, sent, shownPage, tap, tapTwice, test } from '../helpers/phone'

const CUSTOMERS = '/pages/management/customer/customer'
const CUSTOMER = '/pages/management/customerDetail/customerDetail'
const LEAD = '/pages/management/clueDetail/clueDetail'
const [BOSS, SELLER] = [phoneOf.boss, phoneOf.salesperson]

/** Returns the newest record of an owner, or of the pool. */
function newest(world: World, owner: string | undefined, is_temporary: 0 | 1) {
  const id = owner ? world.requireAccount(owner).id : 0
  const found = customersOf(world).find(
    (customer) => customer.sub_account_id === id && customer.is_temporary === is_temporary && !customer.user_id,
  )
  if (!found) throw new Error('No such customer')
  return found
}

/** Opens a page on top of another one, to which it can go back. */
async function openOver(page: Page, open: (route: string) => Promise<void>, below: string, route: string) {
  await open(below)
  await expectRoute(page, below)
  await followLink(page, route)
  await expectRoute(page, route.split('?')[0] ?? '')
}
const button = (page: Page, name: string | RegExp) => shownPage(page).getByRole('button', { name })

test("after a call, the app asks for a follow-up record, which updates the customer's state", async ({
  page,
  open,
  world,
}) => {
  const { id } = newest(world, BOSS, 0)
  await open(`${CUSTOMER}?id=${id}`)
  await expectText(page, '待跟进')
  await tapTwice(button(page, '去联系'))
  await page.getByRole('button', { name: '取消' }).click()
  await expect
    .poll(() => sent(world, '/apishop/customer/addActionLog'))
    .toEqual([`{"actionCode":1003,"customerID":${id}}`])

  await page.reload()
  await expectText(page, '检测已进行电话跟进，快去写跟进吧')
  await tap(page, '确定')
  await expectRoute(page, '/pages/management/customerFollowForm/customerFollowForm')
  await page.getByRole('textbox').first().fill('周六上午来看车')
  await tap(page, '保存')
  await expectRoute(page, CUSTOMER)
  await expectText(page, '跟进中')
  await shownPage(page).getByRole('tab', { name: '销售跟进' }).click()
  await expectText(page, '周六上午来看车')
  await tap(page, '删除')
  await expectText(page, '待跟进')
})

test('delivering a car updates the customer page below', async ({ page, open, world }) => {
  const boss = world.requireAccount(BOSS).id
  const order = ordersOf(world).find(
    ({ sub_account_id, status, user_id }) => sub_account_id === boss && status === AWAITS_DELIVERY && user_id,
  )
  if (!order) throw new Error('No order awaits delivery')
  await open(`${CUSTOMER}?id=${order.customer_id}`)
  await shownPage(page).getByRole('tab', { name: '订单记录' }).click()
  await shownPage(page).getByText('待交车').click()
  await tap(page, '确认交车')
  await expectText(page, '交车成功')
  await page.goBack()
  await expectRoute(page, CUSTOMER)
  await expectText(page, '已交车')
  await expectText(page, '成交客户')
})

test('marking a customer as lost needs a reason and moves them to the pool', async ({ page, open, world }) => {
  const customer = newest(world, BOSS, 0)
  await openOver(page, open, CUSTOMERS, `${CUSTOMER}?id=${customer.id}`)
  await button(page, /^客户状态/).click()
  await tap(page, '成交客户')
  await expectText(page, '修改成功')
  await expect(button(page, /^客户状态.*成交客户/)).toBeVisible()

  await button(page, /^客户状态/).click()
  await tap(page, '战败客户')
  await tap(page, '确 定')
  await expectText(page, '请选择战败原因')
  await shownPage(page).getByRole('radio', { name: 'R 放弃购车' }).click()
  await tap(page, '确 定')
  await expectRoute(page, CUSTOMERS)
  expect(customer).toMatchObject({ status: 4, sub_account_id: 0 })
  expect(sent(world, '/apishop/customer/editStatus').at(-1)).toContain('"reason":"R 放弃购车"')
  await expect(shownPage(page).getByRole('heading', { name: customer.customer_name, exact: true })).toHaveCount(0)
})

test('a lead advances stage by stage, or is marked as invalid', async ({ page, open, world }) => {
  const lead = newest(world, BOSS, 1)
  const lit = shownPage(page).getByRole('button', { pressed: true })
  await openOver(page, open, CUSTOMERS, `${LEAD}?id=${lead.id}&type=myData`)
  await expect(lit).toHaveText(['待联系'])
  await tap(page, '加微信')
  await expect(lit).toHaveText(['待联系', '明确意向', '加微信'])

  await tap(page, '标记为无效线索')
  await tap(page, '确 定')
  await expectText(page, '请输入无效原因')
  await page.getByPlaceholder('请输入无效原因').fill('已在外地买车')
  await tap(page, '确 定')
  await expectRoute(page, CUSTOMERS)
  expect(lead.status).toBe(7)
})

test('a lead that has become a customer opens as one after going back', async ({ page, open, world }) => {
  const lead = newest(world, BOSS, 1)
  await open(`${LEAD}?id=${lead.id}&type=myData`)
  await tap(page, '线索跟进')
  await expectRoute(page, '/pages/management/clueFollowForm/clueFollowForm')
  lead.is_temporary = 0
  await page.goBack()
  await expectRoute(page, CUSTOMER)
  await expect(button(page, '创建订单')).toBeVisible()
})

test.describe('a salesperson', () => {
  test.use({ account: SELLER })

  test("sees a colleague's customer without the phone number and can't change anything", async ({
    page,
    open,
    world,
  }) => {
    const customer = newest(world, BOSS, 0)
    const { id, phone } = customer
    customer.user_id = 7
    const inApp = { id: 7, username: customer.customer_name, phone, avatar_image: '', reg_region: '' }
    appUsersOf(world).push(inApp)
    await open(`${CUSTOMER}?id=${id}`)
    // Masked both in the header and in the customer's own account.
    await expect(shownPage(page).getByText(`${phone.slice(0, 3)}****${phone.slice(-4)}`)).toHaveCount(2)
    await expect(shownPage(page).getByText('***', { exact: true })).toBeVisible()
    await expect(shownPage(page).locator('.page-foot').getByRole('button')).toHaveText(['去联系'])
    await expect(button(page, /客户状态|客户标签|复制/)).toHaveCount(0)
    // The form for an order doesn't contain it, either.
    await shownPage(page).getByRole('tab', { name: '意向产品' }).click()
    await shownPage(page).getByRole('button', { name: '转为订单' }).first().click()
    await expect(shownPage(page).getByLabel('客户名称')).toHaveValue(customer.customer_name)
    await expect(shownPage(page).getByLabel('客户手机')).toHaveValue('')
  })

  test('claims a lead on its page, which records no visit', async ({ page, open, world }) => {
    const lead = newest(world, undefined, 1)
    await openOver(page, open, CUSTOMERS, `${LEAD}?id=${lead.id}&isPublic=true`)
    await expect(button(page, '加微信')).toBeDisabled()
    await tap(page, '领取')
    await expectText(page, '领取成功')
    await expectRoute(page, CUSTOMERS)
    expect(lead.sub_account_id).toBe(world.requireAccount(SELLER).id)
    expect(sent(world, '/apishop/customer/lastVisitInfo')).toEqual([])
  })
})
