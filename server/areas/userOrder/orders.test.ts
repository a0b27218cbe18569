// @vitest-environment node
import { afterAll, beforeAll, describe, expect, test } from 'vitest'
import {
  AWAITS_BALANCE,
  AWAITS_CONTRACT,
  AWAITS_DELIVERY,
  AWAITS_DEPOSIT,
  CANCELLED,
  DELIVERED,
  orderFrom,
} from '@/model/order'
import { openAmount } from '@/model/orderSums'
import { createWorld } from '../../create-world'
import { startServer, type RunningServer } from '../../index'
import { phoneOf } from '../../people'
import { request } from '../../request.fixture'
import { customersOf } from '../customer/sample'
import { received, recordOf, sumsOf } from './records'
import { ordersOf } from './sample'
import { customerAnswers, customerPays } from './workflow'

const world = createWorld({ now: () => Date.parse('2026-03-18T10:00:00+08:00') })
let server: RunningServer
beforeAll(async () => void (server = await startServer({ world })))
afterAll(() => server.close())

const [boss, manager, seller] = [phoneOf.boss, phoneOf.manager, phoneOf.salesperson].map((phone) =>
  world.requireAccount(phone),
)

const call = (who: typeof boss, path: string, body?: object) =>
  request<{ id: number }>(server, who, `userOrder/${path}`, body)

test('payments of the sample orders match their status', () => {
  const all = ordersOf(world)
  for (const order of all) {
    const { actualPayment } = sumsOf(order)
    const open = openAmount(orderFrom(recordOf(world, order)))
    if (order.status === AWAITS_DEPOSIT || order.status === CANCELLED) expect(received(order), `${order.id}`).toBe(0)
    if (order.status === CANCELLED) expect(order.collections, `${order.id}`).toEqual([])
    if (order.status === AWAITS_CONTRACT) expect(received(order), `${order.id}`).toBe(order.deposit)
    if (order.status === AWAITS_BALANCE) expect(open, `${order.id}`).toBeGreaterThan(0)
    if (order.status === AWAITS_DELIVERY || order.status === DELIVERED)
      expect([open, received(order)], `${order.id}`).toEqual([0, actualPayment])
    const customer = customersOf(world).find(({ id }) => id === order.customer_id)
    expect([customer?.sub_account_id, customer?.phone]).toEqual([order.sub_account_id, order.phone])
  }
  const own = all.filter(({ sub_account_id }) => sub_account_id === boss?.id)
  expect(new Set(own.map(({ status }) => status)).size).toBe(7)
  expect(new Set(all.map(({ status, business_type }) => status + business_type)).size).toBeGreaterThan(12)
})

const own = () => customersOf(world).find(({ sub_account_id, user_id }) => sub_account_id === manager?.id && user_id)

describe.each([
  ['new_car', { order_price: '212999.5' }, '212999.5', 207999.5],
  ['buy_used_car', { order_price: '68000', mileage: '3.2' }, '67500.01', 62500.01],
  ['displace', { order_price: '150000', old_discount_price: '60000.1' }, 89999.9, 84999.9],
])('%s', (business_type, prices, totalAmount, balance) => {
  test('an order goes through all steps, each of them once and by its owner only', async () => {
    const { phone = '', customer_name: username = '' } = own() ?? {}
    const form = { business_type, username, phone, carxing_id: 1, carxing_name: '山行', deposit: '5000', ...prices }
    expect((await call(seller, 'create', form)).code).toBe(1)
    const { id } = (await call(manager, 'create', form)).data
    const order = ordersOf(world).find((one) => one.id === id)
    if (!order) throw new Error('no order')

    const twice = async (path: string, body: object) => {
      expect((await call(boss, path, body)).code, `${path} by the boss`).toBe(1)
      return [(await call(manager, path, body)).code, (await call(manager, path, body)).code]
    }
    const payment = { orderID: id, payType: 2, payAmount: 5000, attachment: [] }
    expect(await twice('depositCollection', payment)).toEqual([0, 1])
    customerPays(world, order)
    expect(() => customerPays(world, order)).toThrow()
    expect(order.status).toBe(AWAITS_CONTRACT)

    const contract = { orderID: id, username, phone, hire_purchase: 0, totalAmount }
    expect(await twice('createContract', contract)).toEqual([0, 1])
    expect(() => customerAnswers(world, order, true)).toThrow()
    for (const isConfirmed of [false, true]) {
      expect((await call(manager, 'sendContract', { id })).code).toBe(0)
      customerAnswers(world, order, isConfirmed)
      // A changed contract needs a new confirmation, whatever the first answer was.
      const changed = { ...contract, id: order.contract?.id, remark: `${isConfirmed}` }
      expect((await call(manager, 'editContract', changed)).code).toBe(0)
      expect(order.status).toBe(AWAITS_CONTRACT)
    }
    expect((await call(manager, 'sendContract', { id })).code).toBe(0)
    customerAnswers(world, order, true)
    const same = { ...contract, id: order.contract?.id, remark: 'true' }
    expect((await call(manager, 'editContract', same)).code).toBe(0)
    expect([order.status, openAmount(sumsOf(order))]).toEqual([AWAITS_BALANCE, balance])

    const rest = { ...payment, payType: 1, payAmount: balance }
    expect((await call(manager, 'retainageCollection', rest)).message).toBe('请上传凭证')
    expect(await twice('retainageCollection', { ...rest, attachment: ['/a.png'] })).toEqual([0, 1])
    expect(await twice('delivery', { id })).toEqual([0, 1])
    expect([order.status, sumsOf(order).receivedAmount]).toEqual([DELIVERED, Number(totalAmount)])
    expect(customersOf(world).find(({ id }) => id === order.customer_id)?.status).toBeGreaterThan(1)
  })
})
