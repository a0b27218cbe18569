import type { Page } from '@playwright/test'
import { customersOf } from '../../server/areas/customer/sample'
import { ordersOf } from '../../server/areas/userOrder/sample'
import { phoneOf } from '../../server/people'
import { expect, expectRoute, expectText, sent, shownPage, tap, test, type } from '../helpers/phone'

const CUSTOMERS = '/pages/management/customer/customer'
const DETAIL = '/pages/management/customerDetail/customerDetail'

const rows = (page: Page) => shownPage(page).locator('.customer-row:visible')
const menu = (page: Page, title: string) => shownPage(page).locator('.mvr-filter > button', { hasText: title })
const view = (page: Page, from: string, to: string) =>
  tap(page, from).then(() => shownPage(page).getByRole('button', { name: to, exact: true }).last().click())

/** Returns the filters and the order of a list's last request. */
const filtersOf = (sentBodies: string[]) => {
  const { search, order } = JSON.parse(sentBodies.at(-1) ?? '{}') as {
    search: Record<string, unknown>
    order: string[]
  }
  return { ...search, order }
}

test('pending customers are highlighted, and filters can be combined and reset', async ({ page, open, world }) => {
  const last = () => filtersOf(sent(world, '/apishop/customer/list'))
  await open(`${CUSTOMERS}?isFollow=0`)
  await expect(shownPage(page).getByRole('tab', { name: '我的(12)' })).toBeVisible()
  await expect(rows(page).first()).toHaveClass(/first/)
  expect(last()).toMatchObject({ isFollow: '0', status: '', tags: '', order: [] })

  await menu(page, '智能排序').click()
  await tap(page, '最后跟进由远到近')
  await expect.poll(last).toMatchObject({ order: ['last_follow_time', 'asc'] })

  await menu(page, '筛选').click()
  const loyal = shownPage(page).getByRole('radio', { name: '忠诚客户' })
  await loyal.click()
  await loyal.click()
  await expect(loyal).not.toBeChecked()
  await shownPage(page).getByRole('radio', { name: '中意向' }).click()
  await tap(page, '确定')
  await expect.poll(last).toMatchObject({ isFollow: '0', status: 2, tags: [102] })
  await expectText(page, '暂无客户,立即')

  await menu(page, '筛选').click()
  await tap(page, '重 置')
  await expect(shownPage(page).getByRole('tab', { name: '我的(52)' })).toBeVisible()
  expect(last()).toEqual({ create_time: '', isFollow: '', status: '', tags: '', order: ['last_follow_time', 'asc'] })
  await expect(shownPage(page).locator('.first')).toHaveCount(0)

  await shownPage(page).getByRole('tab', { name: '下属的' }).click()
  await expect
    .poll(() => filtersOf(sent(world, '/apishop/customer/subordinateList')).order)
    .toEqual(['last_follow_time', 'asc'])
  await expect(
    shownPage(page)
      .getByRole('heading', { name: /^[^(]+\(\d+\)$/ })
      .first(),
  ).toBeVisible()
})

test('going back to a list updates it', async ({ page, open, world }) => {
  await open(CUSTOMERS)
  const [newest] = customersOf(world)
  await rows(page).first().click()
  await expectRoute(page, DETAIL)
  if (newest) newest.customer_name = '<b>赵&晓峰</b>'
  await page.goBack()
  await expect(rows(page).first()).toContainText('<b>赵&晓峰</b>')
})

test.describe('a salesperson', () => {
  test.use({ account: phoneOf.salesperson })

  test('claims a customer from the pool, who then appears in their own list', async ({ page, open, world }) => {
    await open(CUSTOMERS)
    await expect(shownPage(page).getByRole('tab')).toHaveText([/^我的/, /^协助的/])
    await view(page, '客户管理', '客户公海')
    const name = await rows(page).first().getByRole('heading').innerText()
    await expect(rows(page).first()).toContainText(/1\d\d\*{4}\d{4}/)
    await expect(shownPage(page).getByText('分配')).toHaveCount(0)
    await rows(page).first().getByRole('button', { name: '领取' }).click()
    await expectText(page, '领取成功')
    await expect(rows(page).first()).not.toContainText(name)

    await view(page, '客户公海', '客户管理')
    await expect(rows(page).first()).toContainText(name)
    expect(customersOf(world).find(({ customer_name }) => customer_name === name)?.sub_account_id).toBe(
      world.requireAccount(phoneOf.salesperson).id,
    )
  })
})

test('a search is debounced, and clearing the text clears the results', async ({ page, open, world }) => {
  await open('/pages/management/customer/search/search')
  const field = page.getByPlaceholder('搜索客户名称/手机号')
  await expect(field).toBeFocused()
  await type(field, '1390')
  await expect(shownPage(page).getByRole('heading', { name: '下属客户' })).toBeVisible()
  await expect(rows(page)).toHaveCount(6)
  expect(sent(world, '/apishop/customer/list')).toHaveLength(1)

  world.answerNext('/apishop/customer/list', { message: '系统繁忙' })
  // As copied from a phone's call list.
  await field.fill('\u202d+86 139 0000 1002\u202c')
  await expectText(page, '系统繁忙')
  await expect(rows(page)).toHaveCount(4)
  await field.fill('')
  await expect(rows(page)).toHaveCount(0)
})

test('a customer claimed by a colleague disappears from the results of a pool search', async ({
  page,
  open,
  world,
}) => {
  const pooled = customersOf(world).find((customer) => !customer.is_temporary && !customer.sub_account_id)
  if (!pooled) throw new Error('The pool is empty')
  await open('/pages/management/customer/publicSearch/publicSearch')
  await page.getByPlaceholder('搜索客户名称/手机号').fill(pooled.phone)
  await rows(page).click()
  await expectRoute(page, DETAIL)
  pooled.sub_account_id = world.requireAccount(phoneOf.salesperson).id
  await page.goBack()
  await expect(rows(page)).toHaveCount(0)
})

test('a refused pool setting reverts', async ({ page, open, world }) => {
  await open('/pages/management/highseaSetting/highseaSetting?setting_key=clue_high_seas')
  const recycling = page.getByRole('switch', { name: '线索自动回收至公海' })
  await expect(recycling).toBeChecked()
  world.answerNext('/apishop/shop/shopSetting', { message: '保存失败' })
  await recycling.click()
  await expectText(page, '保存失败')
  await expect(recycling).toBeChecked()
  await recycling.click()
  await expectText(page, '已关闭自动回收')
  expect(sent(world, '/apishop/shop/shopSetting').at(-1)).toBe('{"key":"clue_high_seas","value":0}')
})

test('emoji in names are shown as typed', async ({ page, open, world }) => {
  for (const customer of customersOf(world)) customer.customer_name += '&#128663;'
  for (const order of ordersOf(world)) order.username += '&#128663;'
  const { id } =
    customersOf(world).find(({ sub_account_id }) => sub_account_id === world.requireAccount(phoneOf.boss).id) ?? {}
  for (const route of [CUSTOMERS, `${DETAIL}?id=${id}&type=mine`, '/pages/management/order/order']) {
    await open(route)
    await expect(shownPage(page)).toContainText('🚗')
    await expect(shownPage(page)).not.toContainText('&#')
  }
})
