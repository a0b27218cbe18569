import { registerTransferable } from '../../server/areas/subAccount/transfers'
import { phoneOf } from '../../server/people'
import { expect, expectRoute, expectText, sent, shownPage, tap, test } from '../helpers/phone'

const STAFF = '/pages/shop/staffManagement/staffManagement'
const FORM = '/pages/shop/newEmployeesForm/newEmployeesForm'

test('an employee can leave after transferring their open orders', async ({ page, open, world }) => {
  const leaver = world.requireAccount('13800000106')
  const order = { id: 7, owner: leaver.id }
  registerTransferable(world, {
    rows: () => [order],
    owner: 'owner',
    counts: 'orderNum',
    open: ({ owner }) => owner === leaver.id,
  })

  await open(STAFF)
  const row = shownPage(page).getByRole('button', { name: leaver.name })
  await row.click()
  await tap(page, '编辑')
  const onJob = shownPage(page).getByRole('switch', { name: '在职状态' })
  // Without knowing what is left to transfer, an employee can't leave.
  world.answerNext('/apishop/subAccount/hasResource', { message: '系统繁忙' })
  await onJob.click()
  await expectText(page, '系统繁忙')
  await expect(onJob).toBeChecked()
  await onJob.click()
  await expectText(page, `${leaver.name}存在尚未完成的订单，请将尚未完成的订单转交给在职的员工`)
  await page.getByRole('button', { name: '立即转交' }).click()

  await shownPage(page).getByRole('button', { name: '接收对象' }).click()
  await shownPage(page)
    .getByRole('button', { name: /林晓禾.*店总/ })
    .click()
  const remark = shownPage(page).getByPlaceholder('请输入~')
  await remark.fill('他的客户都在杭州')
  await page.reload()
  await expectText(page, '林晓禾 13800000026')
  await expect(remark).toHaveValue('他的客户都在杭州')
  await tap(page, '转移')
  await expectText(page, '转移成功')
  await expectRoute(page, FORM)
  expect(order.owner).toBe(world.requireAccount(phoneOf.boss).id)

  await expect(onJob).toBeChecked()
  await onJob.click()
  await page.getByRole('button', { name: '确认' }).click()
  await expectText(page, '该员工已离职')
  await expectRoute(page, STAFF)
  await expect(shownPage(page).getByRole('button', { name: '邓子昂' })).toBeVisible()
  await expect(row).toHaveCount(0)
})

test('an employee is found by a number copied with +86', async ({ page, open, world }) => {
  await open(STAFF)
  const search = shownPage(page).getByPlaceholder('姓名，昵称，手机')
  await search.fill('+86 138 0000 0106')
  await search.press('Enter')
  await expect(shownPage(page).getByRole('button', { name: '邓子昂' })).toHaveCount(0)
  await expect(shownPage(page).getByRole('button', { name: world.requireAccount('13800000106').name })).toBeVisible()
})

test('without staff, only a search says that nobody was found', async ({ openAs }) => {
  const boss = await openAs(phoneOf.otherDealer, '/pages/shop/selStaffManagement/selStaffManagement?type=all_order')
  const search = shownPage(boss).getByPlaceholder('姓名，昵称，手机')
  await search.fill('陈')
  await expectText(boss, '暂无员工')
  await search.press('Enter')
  await expectText(boss, '没有找到相关员工')
})

test("permissions can't be saved before all have loaded, and those of a person reach the page below", async ({
  page,
  open,
  world,
}) => {
  const person = world.requireAccount('13800000106')
  await open(`${FORM}?type=edit&id=${person.id}`)
  world.answerNext('/apishop/subAccount/departmentList', { message: '系统繁忙' })
  const name = shownPage(page).getByPlaceholder('请输入员工姓名')
  await name.fill('何文舟改')
  const rights = shownPage(page).getByRole('button', { name: '权限设置' })
  await rights.click()
  await expectText(page, '系统繁忙')
  await expect(shownPage(page).getByText('保存')).toHaveCount(0)
  await tap(page, '重试')

  await shownPage(page).getByRole('checkbox', { name: '新车销售二部' }).click()
  await shownPage(page).getByRole('checkbox', { name: '总部订车' }).click()
  await tap(page, '保存')
  await expectText(page, '保存成功')
  await expectRoute(page, FORM)
  const [saved] = sent(world, '/apishop/subAccountAuth/setAuth')
  expect(JSON.parse(saved ?? '')).toEqual({
    accountID: `${person.id}`,
    authIDs: [3, 5, 6, 4, 24, 28],
    departmentIDs: [],
  })
  await expect(name).toHaveValue('何文舟改')
  await page.reload()
  await expect(name).toHaveValue('何文舟改')
  await rights.click()
  await expect(shownPage(page).getByRole('checkbox', { name: '总部订车' })).toBeChecked()
})

test('transferring the store signs the boss out', async ({ page, open, world }) => {
  await open('/pages/management/authorityTransfer/authorityTransfer')
  await tap(page, '提交')
  await expectText(page, '请选择继承对象')
  await shownPage(page).getByRole('button', { name: '继承对象' }).click()
  await shownPage(page).getByRole('button', { name: '陈一诺' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expectText(page, '陈一诺（新车销售一部）')
  await tap(page, '提交')
  await page.getByRole('button', { name: '确定' }).click()

  await tap(page, '获取验证码')
  await expectText(page, /已发送\d+秒/)
  await tap(page, '提交')
  await expectText(page, '请输入验证码')
  await page.getByPlaceholder('请输入验证码').fill('123456')
  await tap(page, '提交')
  await expectText(page, '管理权已转移给陈一诺，请重新登录')
  await page.getByRole('button', { name: '确定' }).click()
  await expectRoute(page, '/pages/main/JLogin/JLogin')
  expect(world.sessions.size).toBe(0)
})
