// @vitest-environment node
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { AWAITS_CONTRACT, AWAITS_DEPOSIT, CANCELLED, WITHDRAWN } from '../../../src/model/order'
import { createWorld } from '../../create-world'
import { startServer, type RunningServer } from '../../index'
import { phoneOf } from '../../people'
import { request } from '../../request.fixture'
import { chatsOf } from '../communication/conversations'
import { unfinished } from '../subAccount/transfers'
import { openOrders, ordersOf } from '../userOrder/sample'
import { announceVisit } from './arrivals'
import { addFollowUpTask } from './follows'
import { recycleNeglected } from './recycling'
import { customersOf } from './sample'

let now = Date.parse('2026-03-18T10:00:00+08:00')
const world = createWorld({ now: () => now })
let server: RunningServer
beforeAll(async () => void (server = await startServer({ world })))
afterAll(() => server.close())

const [boss, manager, seller] = [phoneOf.boss, phoneOf.manager, phoneOf.salesperson].map((phone) =>
  world.requireAccount(phone),
)
type Person = typeof boss

interface Row {
  id: number
  customer_name: string
  sub_account_id: number
}

const call = (who: Person, method: string, path: string, body?: object) =>
  request<{ data: Row[]; total: number } & Row>(server, who, path, body, method)

const lists = ['customer/list', 'customer/subordinateList', 'customer/poolList', 'clueV2/list', 'clueV2/poolList']

/** Lists in which a user finds the record. */
async function where(who: Person, id: number) {
  const answers = await Promise.all(lists.map((path) => call(who, 'POST', path, {})))
  return lists.filter((_, index) => answers[index]?.data.data.some((row) => row.id === id))
}

test('all lists follow a lead through its life', async () => {
  const { data } = await call(manager, 'POST', 'clueV2/poolList', { page: 1, limit: 20 })
  const customerID = data.data[0]?.id ?? 0
  const succeeds = async (who: Person, method: string, path: string, body: object = {}) =>
    (await call(who, method, path, { customerID, ...body })).code === 0

  expect(await succeeds(manager, 'POST', 'customer/receiveCustomer')).toBe(true)
  expect(await succeeds(seller, 'POST', 'customer/receiveCustomer')).toBe(false)
  expect(await where(manager, customerID)).toEqual(['clueV2/list'])
  expect(await succeeds(seller, 'POST', 'clueV2/editStatus', { status: 5 })).toBe(false)
  expect(await succeeds(manager, 'POST', 'clueV2/editStatus', { status: 5 })).toBe(true)

  expect(await succeeds(manager, 'POST', 'customer/addArrivalRemind', { arrivalTime: 1, remindTime: 2 })).toBe(false)
  const arrival = await call(manager, 'POST', 'customer/addArrivalRemind', {
    customerID,
    arrivalTime: 1,
    remindTime: 1,
  })
  expect(await succeeds(manager, 'POST', 'clueV2/confirmArrival', { arrivalID: arrival.data.id })).toBe(true)
  expect(await succeeds(manager, 'POST', 'clueV2/confirmArrival', { arrivalID: arrival.data.id })).toBe(false)
  expect(await where(manager, customerID)).toEqual(['customer/list'])
  expect(await where(boss, customerID)).toEqual(['customer/subordinateList'])

  expect(await succeeds(manager, 'PUT', 'customer/editStatus', { status: 4 })).toBe(false)
  expect(await succeeds(manager, 'PUT', 'customer/editStatus', { status: 4, reason: 'R 放弃购车' })).toBe(true)
  expect(await where(manager, customerID)).toEqual(['customer/poolList'])

  const to = { customerIDs: [customerID], accountID: seller?.id }
  expect(await succeeds(manager, 'POST', 'customer/distributionCustomer', to)).toBe(false)
  expect(await succeeds(boss, 'POST', 'customer/distributionCustomer', to)).toBe(true)
  expect(await where(seller, customerID)).toEqual(['customer/list'])
  expect(await succeeds(boss, 'DELETE', `customer/del?customerID=${customerID}`)).toBe(false)
  expect(await succeeds(boss, 'PUT', 'customer/recoveryCustomer')).toBe(true)
  expect(await succeeds(boss, 'DELETE', `customer/del?customerID=${customerID}`)).toBe(true)
  expect(await where(boss, customerID)).toEqual([])
})

test('deleting a customer in the pool cancels their unpaid order', async () => {
  const order = ordersOf(world).find(
    ({ status, shop_id, collections }) =>
      status === AWAITS_DEPOSIT && shop_id === boss?.shop_id && collections.length > 0,
  )
  if (!order) throw new Error('no order')
  const customerID = order.customer_id
  for (const other of openOrders(world, { id: customerID })) if (other !== order) other.status = WITHDRAWN
  const deleted = () => call(boss, 'DELETE', `customer/del?customerID=${customerID}`)
  await call(boss, 'PUT', 'customer/recoveryCustomer', { customerID })
  order.status = AWAITS_CONTRACT
  expect(await deleted()).toMatchObject({ message: '该客户有进行中的订单，不能删除' })
  order.status = AWAITS_DEPOSIT
  expect(await deleted()).toMatchObject({ code: 0 })
  expect(order).toMatchObject({ status: CANCELLED, collections: [] })
})

test("a customer with a paid order can't be recalled or marked as lost", async () => {
  const order = ordersOf(world).find((one) => one.sub_account_id === seller?.id && one.status === AWAITS_CONTRACT)
  if (!order) throw new Error('no order')
  const customerID = order.customer_id
  const lost = { customerID, status: 4, reason: 'R 放弃购车' }
  const recalled = () => call(boss, 'PUT', 'customer/recoveryCustomer', { customerID })
  expect(await recalled()).toMatchObject({ message: '该客户有进行中的订单，不能回收' })
  const refusal = { message: '该客户有进行中的订单，请先退单' }
  expect(await call(seller, 'PUT', 'customer/editStatus', lost)).toMatchObject(refusal)
  const customer = customersOf(world).find(({ id }) => id === customerID)
  if (!customer) throw new Error('no customer')
  const { phone } = customer
  expect(await call(seller, 'PUT', 'customer/edit', { id: customerID, phone, status: 4 })).toMatchObject(refusal)
  customer.is_temporary = 1
  const converted = { clueID: customerID, phone, status: 4 }
  expect(await call(seller, 'PUT', 'clue/convertToCustomer', converted)).toMatchObject(refusal)
  customer.is_temporary = 0
  for (const other of openOrders(world, { id: customerID })) other.status = WITHDRAWN
  expect(await call(seller, 'PUT', 'customer/editStatus', lost)).toMatchObject({ code: 0 })
})

test('phone numbers are unique, and replace missing names', async () => {
  const form = { name: '', phone: '13900009999' }
  expect(await call(seller, 'POST', 'customer/add', form)).toMatchObject({ code: 0 })
  expect(await call(manager, 'POST', 'customer/add', form)).toMatchObject({
    code: 1,
    message: '该手机号已是苏小棠的客户',
  })
  expect(await call(manager, 'POST', 'customer/checkExists', form)).toMatchObject({
    data: { customer_name: form.phone, subAccount: { name: '苏小棠' } },
  })
  expect((await call(manager, 'POST', 'customer/checkExists', { phone: '13900009998' })).data).toEqual([])
  // Lost customers go to the pool, as the form says.
  const { id } = (await call(seller, 'POST', 'customer/add', { phone: '13900009998', status: 4 })).data
  expect(await where(seller, id)).toEqual(['customer/poolList'])
})

test('lists are filtered and sorted', async () => {
  const total = async (search: object) => (await call(boss, 'POST', 'customer/list', { search })).data.total
  const day = Date.parse('2026-03-17T00:00:00+08:00') / 1000
  const created = customersOf(world).filter(
    ({ create_time, sub_account_id, is_temporary }) =>
      !is_temporary && sub_account_id === boss?.id && create_time >= day && create_time < day + 86400,
  )
  expect(created.length).toBeGreaterThan(0)
  expect(await total({ create_time: `${day},${day}`, status: '' })).toBe(created.length)
  expect(await total({ isFollow: '0' })).toBe(12)
  expect((await total({ isFollow: 0 })) + (await total({ isFollow: 1 }))).toBe(await total({ isFollow: '' }))

  const order = ['create_time', 'asc']
  const { data } = await call(boss, 'POST', 'customer/list', { page: 1, limit: 5, order })
  const times = data.data.map(({ id }) => customersOf(world).find((customer) => customer.id === id)?.create_time ?? 0)
  expect(times).toEqual(times.toSorted((a, b) => a - b))
})

test('customers go to the named successor, otherwise to the boss', async () => {
  const isFree = (who: NonNullable<Person>) => Object.values(unfinished(world, who)).every((count) => count === 0)
  const [from, to] = world.accounts.filter((who) => who.shop_id === boss?.shop_id && who !== boss && isFree(who))
  const own = async (who: Person) => (await call(who, 'POST', 'customer/list', {})).data.data.map(({ id }) => id)
  const [before, others] = [await own(from), await own(to)]
  expect(before.length).toBeGreaterThan(0)
  await call(boss, 'POST', 'subAccount/batchTransferV2', { originalAccountID: from?.id, accountID: to?.id })
  expect((await own(to)).toSorted()).toEqual([...before, ...others].toSorted())

  expect(await call(boss, 'POST', 'subAccount/quit', { accountID: to?.id })).toMatchObject({ code: 0 })
  expect(await where(boss, before[0] ?? 0)).toEqual(['customer/list'])
})

test('neglected customers return to the pool unless recycling is off', async () => {
  const owned = (lead: number) =>
    customersOf(world).filter(({ is_temporary, sub_account_id }) => is_temporary === lead && sub_account_id).length
  const leads = owned(1)
  const hasOrdered = (customer: { id: number }) => openOrders(world, customer).length > 0
  recycleNeglected(world)
  expect(owned(1)).toBe(leads)

  await call(boss, 'POST', 'shop/shopSetting?key=clue_high_seas', { key: 'clue_high_seas', value: 0 })
  const away = customersOf(world).find((one) => one.sub_account_id === seller?.id && !hasOrdered(one))
  if (!away || !seller) throw new Error('no customer')
  addFollowUpTask(world, away, seller, '出差回来了', world.now() + 39 * 86400)
  now += 40 * 86400_000
  recycleNeglected(world)
  expect(owned(1)).toBe(leads)
  // Customers with an order or a later reminder stay.
  const kept = customersOf(world).filter(({ is_temporary, sub_account_id }) => !is_temporary && sub_account_id)
  expect(kept.length).toBeGreaterThan(1)
  expect(kept).toEqual(customersOf(world).filter((one) => one === away || hasOrdered(one)))

  // After it is switched on again, owners are warned first.
  await call(boss, 'POST', 'shop/shopSetting?key=clue_high_seas', { key: 'clue_high_seas', value: 1 })
  recycleNeglected(world)
  expect(owned(1)).toBe(leads)
  now += 5 * 86400_000
  recycleNeglected(world)
  expect(owned(1)).toBeLessThan(leads)
})

test('a reminder is sent once, and not after the visit or its deletion', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const own = createWorld({ now: () => now })
  const running = await startServer({ world: own })
  const { id } = own.requireAccount(phoneOf.salesperson)
  const customer = customersOf(own).find(({ sub_account_id }) => sub_account_id === id)
  if (!customer) throw new Error('no customer')
  addFollowUpTask(own, customer, own.requireAccount(id), '问问试驾感受', own.now() + 600)
  addFollowUpTask(own, customer, own.requireAccount(id), '寄送合同', own.now() + 600)
  const deleted = customer.follows.find(({ content }) => content.includes('寄送合同'))
  await request(
    running,
    own.requireAccount(id),
    `customer/delFollowRecord?followID=${deleted?.id}`,
    undefined,
    'DELETE',
  )
  const arrival_time = own.now() + 600
  const visit = announceVisit(own, customer, own.requireAccount(id), {
    arrival_time,
    remind_time: arrival_time,
    remark: '',
  })
  const noticesAfter = (minutes: number, message = '问问试驾感受') => {
    now += minutes * 60_000
    vi.advanceTimersByTime(minutes * 60_000)
    const messages = chatsOf(own)
      .list(id)
      .flatMap((conversation) => conversation.messages)
    return messages.filter(({ content }) => content.includes(message)).length
  }
  expect(noticesAfter(5)).toBe(0)
  await request(running, own.requireAccount(id), 'clueV2/confirmArrival', { arrivalID: visit })
  expect([noticesAfter(6), noticesAfter(6), noticesAfter(0, '预约'), noticesAfter(0, '寄送合同')]).toEqual([1, 1, 1, 0])
  vi.useRealTimers()
  await running.close()
})
