import { phoneOf } from '../../server/people'
import type { World } from '../../server/world'
import { expect, expectRoute, expectText, shownPage, tap, test } from '../helpers/phone'

const sentQueries = (world: World, path: string) =>
  world.requests.filter((request) => request.path === `/apishop/${path}`).map(({ query }) => query)

test('reports can be filtered by department and reset, and a target can be set', async ({ page, open, world }) => {
  await open('/pages/management/bordereaux/bordereaux')
  const card = (name: string) => shownPage(page).getByRole('region', { name })
  const filter = shownPage(page).getByRole('button', { name: '工作看板' })
  await expect(card('阶段对比图')).not.toContainText('目标数量')

  await filter.click()
  await page.getByRole('radio', { name: '新车销售一部' }).click()
  await page.getByRole('radio', { name: '本月' }).click()
  await expect(filter).toContainText('全公司/本周')
  await page.getByRole('button', { name: '确定' }).click()
  await expect(card('业绩目标')).toContainText('新车销售一部/本月')
  await expect(card('阶段对比图')).toContainText('目标数量')
  await expect(card('业绩').last()).toContainText('苏小棠')
  expect(sentQueries(world, 'statistics/reportStaffLineChart')).toMatchObject([{ type: 'daily', departmentID: '1' }])

  await filter.click()
  await page.getByRole('button', { name: '重置' }).click()
  await expect(card('业绩目标')).toContainText('全公司/本周')
  // The charts keep their filter, and show it.
  await expect(card('阶段对比图')).toContainText('新车销售一部/本月')
  expect(sentQueries(world, 'statistics/teamWorkChart')).toHaveLength(2)

  const target = shownPage(page).getByRole('button', { name: '目标金额' })
  await expect(target).toContainText('请输入')
  await target.click()
  await page.getByPlaceholder('请输入业绩目标').fill('56000000')
  await page.getByRole('button', { name: '确认' }).click()
  await expect(target).toContainText('56000000')
  await page.reload()
  await expect(target).toContainText('56000000')
})

for (const [name, path] of [
  ['bordereaux', 'businessReport'],
  ['rankingList', 'rankingList'],
]) {
  test(`${name}: a report left open over Sunday night shows the new week`, async ({ page, open, world }) => {
    await page.clock.install({ time: '2027-01-10T23:50+08:00' })
    await open(`/pages/management/${name}/${name}`)
    const weeks = () => sentQueries(world, `statistics/${path}`).map(({ searchTime }) => searchTime)
    await expect.poll(weeks).toEqual(['20270104,20270110'])
    await page.clock.setSystemTime('2027-01-11T00:10+08:00')
    await expect.poll(weeks).toEqual(['20270104,20270110', '20270111,20270117'])
  })
}

test('the ranking changes only after its filter is confirmed', async ({ page, open }) => {
  await open('/pages/management/rankingList/rankingList')
  const rows = shownPage(page).getByRole('listitem')
  await expect(rows).toHaveCount(24)
  await tap(page, '全公司/本周 筛选')
  await page.getByRole('radio', { name: '新增客户' }).click()
  await page.getByRole('radio', { name: '二手车部' }).click()
  await page.getByRole('radio', { name: '上周' }).click()
  await expect(rows).toHaveCount(24)
  await page.getByRole('button', { name: '确定' }).click()
  await expect(rows).toHaveCount(5)
  await expectText(page, '二手车部/上周')

  await tap(page, '二手车部/上周 筛选')
  await page.getByRole('radio', { name: '本月' }).click()
  await page.goBack()
  await tap(page, '二手车部/上周 筛选')
  await expect(page.getByRole('radio', { name: '上周' })).toBeChecked()
})

test('the ranking and the details of a report use the confirmed filter', async ({ page, open, world }) => {
  await open('/pages/shop/sales-behavior-report/sales-behavior-report')
  await tap(page, '全公司/本周 筛选')
  await page.getByRole('tab', { name: '选择员工' }).click()
  await expect(page.getByRole('button', { name: '苏小棠' })).toBeVisible()
  const release = world.holdNext('/apishop/subAccount/departmentAccountList')
  await page.getByRole('button', { name: '新车销售一部' }).click()
  await expectText(page, '加载中')
  release()
  await page.getByRole('button', { name: '苏小棠' }).click()
  await page.getByRole('radio', { name: '上月' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expectText(page, '苏小棠/上月')
  await expect
    .poll(() => sentQueries(world, 'saleReport/rank').at(-1))
    .toMatchObject({ departmentID: '0', dateType: '4' })

  await tap(page, '苏小棠/上月 筛选')
  await page.getByRole('radio', { name: '上年' }).click()
  await page.goBack()
  await shownPage(page).getByRole('button', { name: '新增客户' }).first().click()
  await expectRoute(page, '/pages/shop/sales-report/sales-report')
  await expect(shownPage(page).getByRole('radio', { name: '上月' })).toBeChecked()
  const { id } = world.requireAccount(phoneOf.salesperson)
  await expect(shownPage(page).getByRole('row', { name: '苏小棠' })).toBeVisible()
  expect(sentQueries(world, 'saleReport/detail')).toMatchObject([
    { departmentID: '0', subAccountID: `${id}`, dateType: '4', type: 'customer' },
  ])

  await shownPage(page).getByRole('tab', { name: '新增线索' }).click()
  await expectText(page, '线索总量')
  await expect(shownPage(page).getByRole('table')).toHaveCount(0)

  await page.goBack()
  await tap(page, '苏小棠/上月 筛选')
  await expect(page.getByRole('radio', { name: '上月' })).toBeChecked()
  await page.getByRole('button', { name: '重置' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expectText(page, '全公司/本周')
})

test('a store can refer a dealer, who then appears in its list', async ({ page, open, world }) => {
  await open('/pages/shop/peerInto/peerInto')
  await expectText(page, '贺云帆')
  await tap(page, '关闭提示')
  await tap(page, '报备')
  await tap(page, '提交')
  await expectText(page, '请输入手机号')
  const phone = shownPage(page).getByPlaceholder('请输入手机号码')
  await phone.fill('1380000 0099')
  await tap(page, '提交')
  await expectText(page, '请输入正确的手机号码')
  await phone.fill('+8613800000099')
  await shownPage(page).getByRole('button', { name: '提交' }).dblclick()
  await expectText(page, '报备成功')
  await expectRoute(page, '/pages/shop/peerInto/peerInto')
  await expect(shownPage(page).getByRole('article').first()).toContainText('姓名+8613800000099')
  await expect(shownPage(page).getByText('招商经理电话')).toHaveCount(0)
  expect(world.requests.filter(({ path }) => path === '/apishop/shopPeerReport/add')).toHaveLength(1)
})
