import { monthAt, ratesOf, tasksOf } from '../../server/areas/teamtask'
import { phoneOf } from '../../server/people'
import { expect, expectRoute, expectText, sent, shownPage, tap, test } from '../helpers/phone'

test('a target can be set and broken down for each employee', async ({ page, open, world }) => {
  await open('/pages/management/teamTasks/teamTasks')
  const rows = (name: string) => shownPage(page).getByRole('button', { name })
  await rows('全公司 设置成交量').click()
  await page.getByPlaceholder('请输入').fill('60')
  await page.getByRole('button', { name: '确认' }).click()
  await expectText(page, '设置成功')
  await expect(rows('全公司 60')).toBeVisible()

  await rows('全公司').first().click()
  await page.getByRole('dialog').getByRole('button', { name: '新车销售一部' }).click()
  await rows('苏小棠 2').last().click()
  await expectRoute(page, '/pages/management/setTask/setTask')
  const count = (name: string) => shownPage(page).getByLabel(name, { exact: true })
  await count('成交单数(笔)').fill('10')
  await expect(count('线索')).toHaveValue('272')
  await count('到店').fill('20')
  await expect(count('客户')).toHaveValue('68')
  await count('成交').fill('11')
  await expect(count('到店')).toHaveValue('22')
  await tap(page, '保存')
  await expectText(page, '保存任务成功')
  const { id } = world.requireAccount(phoneOf.salesperson)
  const now = monthAt(world)
  const task = tasksOf(world).find((one) => one.of === id && one.month === now.month && one.task_type === 2)
  expect(sent(world, '/apishop/teamtask/update')).toEqual([
    `{"clue_num":176,"customer_num":44,"arrival_num":22,"id":${task?.id},"turnover":"11"}`,
  ])

  const release = world.holdNext('/apishop/teamtask/detail')
  await rows('苏小棠').click()
  await expect(shownPage(page)).toContainText('新车销售一部')
  await shownPage(page)
    .getByRole('button')
    .filter({ hasText: '销售顾问' })
    .filter({ hasNotText: '苏小棠' })
    .first()
    .click()
  await expectRoute(page, '/pages/management/setTask/setTask')
  // The form is hidden until the colleague's task has loaded.
  await expect(count('成交')).toHaveCount(0)
  release()
  await expect(count('成交')).toHaveValue('2')
  await page.goBack()
  await expect(rows('苏小棠 11')).toBeVisible()
})

test("the store's conversion rates follow the typed numbers, and apply to the next task", async ({
  page,
  open,
  world,
}) => {
  await open('/pages/management/teamTasks/teamTasks')
  await tap(page, '设置转换率')
  const field = (name: string) => shownPage(page).getByLabel(name, { exact: true })
  await expect(field('线索')).toHaveValue('2672')
  // Not recalculated from the rounded rate, which would make it 302.
  await field('到店').fill('301')
  await page.reload()
  await expect(field('到店')).toHaveValue('301')
  await field('到店').fill('500')
  await expect(field('成为客户到预约到店')).toHaveValue('74.8')
  await expect(field('客户')).toHaveValue('668')
  await field('成为客户到预约到店').fill('')
  await expect(field('客户')).toHaveValue('668')
  await field('到店').fill('5000')
  await tap(page, '保存')
  await expectText(page, '转换率不能超过100%')
  await field('到店').fill('500')
  await field('成为客户到预约到店').fill('40')
  await expect(field('客户')).toHaveValue('1250')
  await tap(page, '保存')
  await expectText(page, '保存成功')
  expect(sent(world, '/apishop/teamtask/conversionRate')).toEqual([
    '{"clue_to_customer":0.25,"customer_to_arrival":0.4,"arrival_to_turnover":"0.2"}',
  ])
  await page.goBack()
  await shownPage(page).getByRole('button', { name: '全公司' }).nth(1).click()
  await field('成交').fill('1')
  await expect(field('客户')).toHaveValue('13')
})

test('changing one rate keeps those that a colleague has changed in the meantime', async ({ page, open, world }) => {
  await open('/pages/management/teamTasks/teamTasks')
  await expectText(page, '设置转换率')
  const rates = { arrival_to_turnover: 0.6, customer_to_arrival: 0.7, clue_to_customer: 0.8 }
  ratesOf(world).set(world.requireAccount(phoneOf.boss).shop_id, rates)
  await tap(page, '设置转换率')
  await shownPage(page).getByLabel('引流线索到成为客户', { exact: true }).fill('20')
  await tap(page, '保存')
  await expectText(page, '保存成功')
  expect(ratesOf(world).get(world.requireAccount(phoneOf.boss).shop_id)).toEqual({ ...rates, clue_to_customer: 0.2 })
})

test.describe('without permission to manage', () => {
  test.use({ account: phoneOf.salesperson })
  test('a salesperson sees the tasks, but not the conversion rates', async ({ page, open }) => {
    await open('/pages/management/teamTasks/teamTasks')
    await expect(shownPage(page).getByRole('button', { name: '全公司' }).first()).toBeVisible()
    await expect(shownPage(page).getByRole('button', { name: '设置转换率' })).toHaveCount(0)
  })
})

test.describe('a new store', () => {
  test.use({ account: '13800000042' })

  test('has no past months and no preset target', async ({ page, open }) => {
    await open('/pages/management/teamTasks/teamTasks')
    const rows = shownPage(page).getByRole('button', { name: /^全公司 \S/ })
    await expect(rows).toHaveText([/设置成交量/, /设置成交量/])
  })
})
