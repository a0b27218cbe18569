// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest'
import { stages } from '../../../src/model/guarantee'
import { createWorld } from '../../create-world'
import { startServer, type RunningServer } from '../../index'
import { phoneOf } from '../../people'
import { request } from '../../request.fixture'
import { sourcesOnSale } from '../resource/sources'
import { acceptsQuotes, wantedCarsOf } from '../xunche/wantedCars'
import { quote } from '../xuncheOffer/quotes'
import { ordersOf } from './orders'

const world = createWorld()
let server: RunningServer
beforeAll(async () => void (server = await startServer({ world })))
afterAll(() => server.close())

const [boss, staff, seller, stranger] = [phoneOf.boss, phoneOf.salesperson, phoneOf.provider, phoneOf.dealer]
const post = async (path: string, body: object, who?: string) => {
  const token = who ? `?my_token=${world.signIn(world.requireAccount(who))}` : ''
  const headers = { 'content-type': 'application/json' }
  const answer = await fetch(`${server.url}${path}${token}`, { method: 'POST', headers, body: JSON.stringify(body) })
  return answer.json()
}
const call = (who = '', path: string, body: object) => post(`/apishop/guarantee/${path}`, body, who)

async function begun() {
  const source = sourcesOnSale(world).find(({ shop_id }) => shop_id === world.requireAccount(seller ?? '').shop_id)
  const form = { com_name: '林晓禾', buy_phone: '1', deposit: '2000', pay_money: '2000', shop_resource_id: source?.id }
  expect(await call(seller, 'create', form)).toMatchObject({ code: 1, message: '不能购买自己的车源' })
  expect(await call(boss, 'create', { ...form, shop_resource_id: '' })).toMatchObject({ code: 1 })
  const orderID: number = (await call(boss, 'create', form)).data.id
  const order = ordersOf(world).find(({ id }) => id === orderID)
  if (!order) throw new Error('No order')
  return { order, orderID }
}

test('only the boss of the buying store can pay the deposit, and only once', async () => {
  const { order, orderID } = await begun()
  const payment = { orderID, payType: 1, payMoney: '2000' }
  for (const who of [staff, seller, stranger]) expect(await call(who, 'payment', payment)).toMatchObject({ code: 1 })
  expect(await call(boss, 'payment', { ...payment, payMoney: 1 })).toMatchObject({ code: 1 })

  // Two payments are started, but only one is completed.
  const bills = [await call(boss, 'payment', payment), await call(boss, 'payment', { ...payment, payType: 2 })]
  expect(bills.map(({ code }) => code)).toEqual([0, 0])
  const { out_trade_no } = JSON.parse(bills[0].data.result)
  expect(await post('/world/paid', { out_trade_no })).toMatchObject({ code: 0 })
  expect(await post('/world/paid', { out_trade_no })).toMatchObject({ code: 1 })
  expect(await call(boss, 'payment', payment)).toMatchObject({ code: 1, message: '该订单已支付' })
  expect(order).toMatchObject({ status: '1', is_pay: '1' })
})

test("the deposit has a minimum, and the seller sees the buyer's current phone number", async () => {
  const { id, name, phone } = world.requireAccount(staff)
  const source = sourcesOnSale(world).find(({ shop_id }) => shop_id === world.requireAccount(seller).shop_id)
  const form = { com_name: name, buy_phone: phone, shop_resource_id: source?.id, pay_money: '2000' }
  const low = await call(staff, 'create', { ...form, deposit: '100' })
  expect(low).toMatchObject({ code: 1, message: '价格不能低于2000元' })
  const { data } = await call(staff, 'create', { ...form, deposit: '2000' })
  const called = async () => {
    const detail = await request<{ buy_phone: string }>(server, seller, `guarantee/guaranteeDetail?id=${data.id}`)
    return detail.data.buy_phone
  }
  expect(await called()).toBe(phone)
  world.requireAccount(id).phone = '13911110028'
  expect(await called()).toBe('13911110028')
  world.requireAccount(id).phone = phone
})

test('each store can take only its own steps, each of them once', async () => {
  const { order, orderID } = await begun()
  expect(await call(seller, 'sign', { order_danbao_id: orderID })).toMatchObject({ code: 1 })
  await post('/world/guarantee', { number: order.number, step: 'payment' })
  expect(await call(boss, 'sign', { order_danbao_id: orderID })).toMatchObject({ code: 1 })
  expect(await call(stranger, 'buyerCancel', { orderID })).toMatchObject({ code: 1 })
  expect(await call(seller, 'sign', { order_danbao_id: orderID, seller_remark: '可以' })).toMatchObject({ code: 0 })
  expect(await call(seller, 'sellerRefuse', { orderID })).toMatchObject({ code: 1 })
  expect(await call(boss, 'buyerCancel', { orderID })).toMatchObject({ code: 1 })
  expect(await call(boss, 'confirmPickupCar', { id: orderID })).toMatchObject({ code: 0 })
  expect(await call(boss, 'comment', { id: orderID, grade: 5 })).toMatchObject({ code: 0 })
  expect(await call(boss, 'comment', { id: orderID, grade: 1 })).toMatchObject({ code: 1 })
  expect(order).toMatchObject({ status: '3', comment_grade: 5, seller_remark: '可以' })
})

test('only the store that asked for a quote can buy it, in one trade at a time, and signing closes the request', async () => {
  const { id: sub_account_id, shop_id } = world.requireAccount(seller ?? '')
  const buying = world.requireAccount(boss ?? '').shop_id
  const wantedCar = wantedCarsOf(world).find((one) => one.shop_id === buying && acceptsQuotes(world, one))
  if (!wantedCar) throw new Error('No search')
  const { id } = quote(world, wantedCar, { shop_id, sub_account_id }, { offer_price: 150000 })
  const form = { com_name: '林晓禾', buy_phone: '1', deposit: '2000', pay_money: '2000', xunche_offer_id: id }
  expect(await call(stranger, 'create', form)).toMatchObject({ code: 1, message: '只能购买给本店的报价' })
  const orderID: number = (await call(boss, 'create', form)).data.id
  const other: number = (await call(boss, 'create', form)).data.id
  const order = ordersOf(world).find((one) => one.id === orderID)
  expect(order).toMatchObject({
    purchase_price: 150000,
    carxing_id: wantedCar.carxing_id,
    seller_account_id: sub_account_id,
  })
  const late = await call(boss, 'payment', { orderID: other, payType: 1, payMoney: '2000' })
  await post('/world/guarantee', { number: order?.number, step: 'payment' })
  expect(wantedCar.isDealt).toBe(false)
  const again = { code: 1, message: '该报价已在交易中' }
  expect(await call(boss, 'create', form)).toMatchObject(again)
  // An order from before the payment can't be paid, either.
  expect(await call(boss, 'payment', { orderID: other, payType: 1, payMoney: '2000' })).toMatchObject(again)
  // A payment that was already in progress is refunded.
  await post('/world/paid', { out_trade_no: JSON.parse(late.data.result).out_trade_no })
  expect(ordersOf(world).find((one) => one.id === other)).toMatchObject(stages.refused)
  await call(seller, 'sign', { order_danbao_id: orderID })
  expect(wantedCar.isDealt).toBe(true)
  for (const step of ['buyerApplyRefund', 'endTrade']) await post('/world/guarantee', { number: order?.number, step })
  expect(wantedCar.isDealt).toBe(false)
  expect(await call(boss, 'create', form)).toMatchObject({ code: 0 })
})
