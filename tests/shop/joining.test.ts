import { admit, joinRequestsOf } from '../../server/areas/auth/joining'
import { applicationsOf } from '../../server/areas/subAccount/applications'
import { phoneOf, SAMPLE_PASSWORD } from '../../server/people'
import { drag, expect, expectRoute, expectText, sent, shownPage, tap, test } from '../helpers/phone'

const REGISTER = '/pages/shop/subAccountRegister/subAccountRegister'

test.describe('without an account', () => {
  test.use({ account: '' })

  test('an employee can register with the store that has sent an invitation', async ({ page, open, world }) => {
    const field = (label: string) => shownPage(page).getByLabel(label, { exact: true })
    await open()
    const { shop_id } = world.requireAccount(phoneOf.boss)
    await page.evaluate((id) => {
      localStorage.setItem('app:bindShopID', JSON.stringify(`${id}`))
      // A new phone, which has not shown the guide yet.
      localStorage.removeItem('app:launchFlag')
    }, shop_id)
    await page.goto('about:blank')
    await open(REGISTER)
    await tap(page, '提交')
    await expectText(page, '请上传头像')
    const chooser = page.waitForEvent('filechooser')
    await tap(page, '上传头像')
    await (await chooser).setFiles('public/static/sample/cars/suv-blue.png')
    await expectText(page, '上传成功')
    await field('员工姓名').fill('温宁')
    await page.goBack()
    await expectText(page, '内容尚未保存，确定退出？')
    await page.getByRole('button', { name: '取消', exact: true }).click()
    await field('手机号码').fill('13911112222')
    await expect(field('登录密码')).toHaveValue('112222')
    await field('登录密码').fill('wen-ning-8')
    await tap(page, '获取验证码')
    await expectText(page, /\d+后重新获取/)
    await expect(field('登录密码')).toHaveValue('wen-ning-8')
    await tap(page, '提交')
    await expectText(page, '请输入验证码')
    await field('手机验证').fill('123456')
    await tap(page, '提交')
    await expectText(page, '提交成功,等待审核')
    await expectRoute(page, '/pages/main/JLogin/JLogin')
    expect(applicationsOf(world)[0]).toMatchObject({ type: 'staff_register', shop_id })
  })
})

test('an applicant refused while the request stayed open can only be refused again', async ({ page, open, world }) => {
  const request = applicationsOf(world).find(({ type, status }) => type === 'staff_register' && status === 0)
  if (!request) throw new Error('No open application')
  await open(`/pages/shop/employeeReview/employeeReview?id=${request.relation_id}&applyID=${request.id}`)
  world.answerNext('/apishop/subAccount/refuseBusinessApply', { message: '系统繁忙' })
  world.answerNext('/apishop/subAccount/applyInfo', { code: 0, data: { id: request.id, status: 0 } })
  const refuse = async () => {
    await tap(page, '拒绝')
    await page.getByRole('button', { name: '确认', exact: true }).click()
  }
  await refuse()
  await expectText(page, '系统繁忙')
  await tap(page, '同意')
  await expectText(page, '该申请已处理')
  await refuse()
  await expectText(page, '已拒绝')
  expect(request.status).toBe(-1)
})

test('an accepted applicant gets a department and a position, and the request is closed', async ({
  page,
  open,
  world,
}) => {
  const request = applicationsOf(world).find(({ type, status }) => type === 'staff_register' && status === 0)
  if (!request) throw new Error('No open application')
  await open(`/pages/shop/employeeReview/employeeReview?id=${request.relation_id}&applyID=${request.id}`)
  await tap(page, '同意')
  await expectText(page, '请选择所属部门')
  await shownPage(page).getByText('所属部门').click()
  await shownPage(page).getByText('新车销售二部').click()
  await tap(page, '完成')
  await shownPage(page).getByText('职 位').click()
  await shownPage(page).getByRole('radio').last().click()
  await tap(page, '完成')
  // The decision has already closed the request.
  world.answerNext('/apishop/subAccount/agreeBusinessApply', { message: '该申请已处理' })
  await tap(page, '同意')
  await expectText(page, '提交成功')
  await expect(shownPage(page).getByRole('button', { name: '同意' })).toHaveCount(0)
  expect(sent(world, '/apishop/subAccount/agreeBusinessApply')).toHaveLength(1)
  expect(request.status).not.toBe(0)
})

test.describe('a new store', () => {
  const [boss, applicant, second] = [phoneOf.dealer, phoneOf.applicant, phoneOf.otherApplicant] as const
  test.use({ account: boss })

  test('accepts the head of its first department, who enters the app and manages the staff', async ({
    page,
    open,
    openAs,
    world,
  }) => {
    const store = world.requireAccount(boss).shop_id
    const requests = joinRequestsOf(world)
    for (const phone of [applicant, second]) {
      const person = world.requireAccount(phone)
      requests.drop(person)
      requests.add(person, store, person)
    }

    const newcomer = await openAs(applicant)
    await newcomer.getByRole('tab', { name: '密码登录' }).click()
    await shownPage(newcomer).getByPlaceholder('请输入账号').fill(applicant)
    await shownPage(newcomer).getByPlaceholder('请输入密码').fill(SAMPLE_PASSWORD)
    await newcomer.getByRole('checkbox').click()
    await tap(newcomer, '登录')
    await expectText(newcomer, /正在审核中/)

    const request = applicationsOf(world).find(({ relation_id }) => relation_id === world.requireAccount(applicant).id)
    await open(`/pages/shop/employeeReview/employeeReview?id=${request?.relation_id}&applyID=${request?.id}`)
    await shownPage(page).getByText('所属部门').click()
    await tap(page, '创建部门')
    await shownPage(page).getByPlaceholder('请输入部门名称').fill('二手车部')
    await tap(page, '保存')
    await shownPage(page).getByText('二手车部').click()
    await tap(page, '完成')
    await shownPage(page).getByText('职 位').click()
    await shownPage(page).getByText('部门主管').click()
    await tap(page, '完成')
    await tap(page, '同意')
    await expectText(page, '提交成功')

    await drag(newcomer, [180, 200], [180, 600])
    await expectRoute(newcomer, '/pages/main/message/message')

    const { department_id } = world.requireAccount(applicant)
    admit(world, second, 'pass', '', { department_id })
    await newcomer.goto(
      `/#/pages/shop/newEmployeesForm/newEmployeesForm?type=edit&id=${world.requireAccount(second).id}`,
    )
    await shownPage(newcomer).getByPlaceholder('请输入员工姓名').fill('江远帆')
    await tap(newcomer, '保存')
    await expectText(newcomer, '编辑成功')
    expect(world.requireAccount(second).name).toBe('江远帆')
  })
})
