import { recycleNeglected } from '../../server/areas/customer/recycling'
import { customersOf } from '../../server/areas/customer/sample'
import { ordersOf } from '../../server/areas/userOrder/sample'
import { phoneOf } from '../../server/people'
import { AWAITS_BALANCE } from '../../src/model/order'
import { expect, expectRoute, expectText, followLink, shownPage, tap, test } from '../helpers/phone'

const CUSTOMERS = '/pages/management/customer/customer'
const CUSTOMER = '/pages/management/customerDetail/customerDetail'

test("customers with an open order can't be released or deleted, others only after a question", async ({
  page,
  open,
  world,
}) => {
  const boss = world.requireAccount(phoneOf.boss).id
  const order = ordersOf(world).find(
    ({ sub_account_id, status }) => sub_account_id === boss && status === AWAITS_BALANCE,
  )
  const buyer = customersOf(world).find(({ id }) => id === order?.customer_id)
  const pooled = customersOf(world).find(({ sub_account_id, is_temporary }) => !sub_account_id && !is_temporary)
  if (!buyer || !pooled) throw new Error('No such customer')
  Object.assign(buyer, { follows: [], update_time: 0 })
  recycleNeglected(world)
  expect(buyer.sub_account_id).toBe(boss)

  // A colleague may have moved the customer to the pool manually.
  buyer.sub_account_id = 0
  for (const { id, customer_name } of [buyer, pooled]) {
    await open(CUSTOMERS)
    await followLink(page, `${CUSTOMER}?id=${id}&isPublic=true`)
    await expectRoute(page, CUSTOMER)
    await expect(shownPage(page).getByRole('heading', { name: customer_name })).toBeVisible()
    await tap(page, '删除')
    await expectText(page, '确定删除该客户?')
    await page.getByRole('button', { name: '确定', exact: true }).click()
    await expectText(page, id === buyer.id ? '该客户有进行中的订单，不能删除' : '删除成功')
  }
  await expectRoute(page, CUSTOMERS)
  expect([buyer, pooled].map((customer) => customersOf(world).includes(customer))).toEqual([true, false])
})
