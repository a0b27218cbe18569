import { customersOf } from '../../server/areas/customer/sample'
import { phoneOf } from '../../server/people'
import { at, openPage, says, shownPage, tap, test } from '../helpers/phone'

const CUSTOMER = '/pages/management/customerDetail/customerDetail'

test('whoever is given a customer hears of him, calls him, and is reminded to call again', async ({
  page,
  open,
  world,
  handTo,
}) => {
  const giver = world.known(phoneOf.boss).id
  const customer = customersOf(world).find(
    ({ sub_account_id, is_temporary, follows }) => sub_account_id === giver && !is_temporary && follows.length > 0,
  )
  if (!customer) throw new Error('Nobody has been called yet')
  await open(`${CUSTOMER}?id=${customer.id}&type=mine`)
  await says(page, '跟进中')
  await tap(page, '更多')
  await tap(page, '转移客户')
  await shownPage(page).getByRole('button', { name: '苏小棠' }).click()
  await page.getByRole('button', { name: '确定', exact: true }).click()
  await says(page, '转移成功')

  const seller = await handTo(phoneOf.salesperson)
  const follow = async () => {
    await shownPage(seller).getByText('系统通知').click()
    await shownPage(seller).getByRole('button', { name: '查看详情' }).first().click()
    await at(seller, CUSTOMER)
    await says(seller, customer.customer_name)
  }
  await follow()
  await says(seller, '待跟进')
  await tap(seller, '客户跟进')
  await shownPage(seller).getByPlaceholder('请输入', { exact: true }).first().fill('已自我介绍')
  await shownPage(seller).getByRole('switch').click()
  await shownPage(seller).getByText('选择提醒时间', { exact: true }).click()
  await tap(seller, '确认')
  await shownPage(seller).getByLabel('提醒内容', { exact: true }).fill('约试驾')
  await tap(seller, '保存')
  await says(seller, '跟进中')

  // The hour has come.
  await page.request.post('/world/remind', { data: {} })
  await openPage(seller, '/')
  await follow()
  await seller.goBack()
  await says(seller, `跟进${customer.customer_name}：约试驾`)
})
