import { modelAt } from '../../../../server/areas/car/models'
import { ledgerOf } from '../../../../server/areas/finance/ledger'
import { applicationsOf } from '../../../../server/areas/subAccount/applications'
import { ordersOf } from '../../../../server/areas/userOrder/sample'
import { customerPays } from '../../../../server/areas/userOrder/workflow'
import { AWAITS_BALANCE, AWAITS_DELIVERY, AWAITS_DEPOSIT, DELIVERED, WITHDRAWN } from '../../../../src/model/order'
import { queryString } from '../../../../src/utils/url/codec'
import type { Dealer } from '../dealer'
import { poll, wait } from '../random'
import { retryUntilDone } from '../retry'
import { answerSheet, maybeDoubleTap, randomOf, type Action } from './action'
import { ownCustomers } from './customers'

const ownOrder = (dealer: Dealer, status: number) =>
  randomOf(
    dealer,
    ordersOf(dealer.world).filter((one) => one.sub_account_id === dealer.account.id && one.status === status),
  )
const open = (dealer: Dealer, { id }: { id: number }) =>
  dealer.go(`/pages/management/orderDetail/orderDetail?orderID=${id}`)

const order: Action = async (dealer) => {
  const customer = randomOf(dealer, ownCustomers(dealer))
  if (!customer) return
  const { id: carxing_id, fullname: full_name, price: carxing_price } = modelAt(0)
  const price = 100_000 + Math.floor(dealer.random() * 80_000)
  const form = '/pages/management/order-form/new-car'
  const { phone, customer_name: username } = customer
  await dealer.go(`${form}?${queryString({ username, phone, carxing_id, full_name, carxing_price })}`)
  for (const [name, colour] of [
    ['外观', '珠光白'],
    ['内饰', '黑色'],
  ] as const) {
    if (!(await dealer.tap(name, { ms: 9000 })) || !(await dealer.tap(colour, { ms: 9000 }))) return
    await poll(async () => (await dealer.route()) === form)
    await wait(400)
  }
  return retryUntilDone(dealer, {
    name: `order ${price}`,
    count: () => ordersOf(dealer.world).filter((one) => JSON.stringify(one).includes(`${price}`)).length,
    async press() {
      if ((await dealer.route()) !== form) return false
      await dealer.type('车辆报价(元)', `${price}`)
      await dealer.type('定金(元)', '5000')
      return dealer.tap('保存', maybeDoubleTap(dealer))
    },
  })
}

/** Asks a customer for the deposit, which most of them pay. */
const deposit: Action = async (dealer) => {
  const order = ownOrder(dealer, AWAITS_DEPOSIT)
  if (!order || order.collections.length > 0) return
  await open(dealer, order)
  const count = () => order.collections.length
  const check = await retryUntilDone(dealer, {
    name: `deposit of order ${order.id}`,
    success: /^已发起|成功|若需提醒/,
    count,
    async press() {
      if (!(await dealer.tap('去收定', { ms: 9000 }))) return false
      // The customer has already been asked.
      if (await dealer.sees(/若需提醒/, 600)) return true
      if (!(await dealer.tap('确定', maybeDoubleTap(dealer)))) return false
      await answerSheet(dealer, '成功')
      return true
    },
  })
  if (count() > 0 && dealer.random() < 0.7) customerPays(dealer.world, order)
  return check
}

const deliver: Action = async (dealer) => {
  const order = ownOrder(dealer, AWAITS_DELIVERY)
  if (!order) return
  await open(dealer, order)
  return retryUntilDone(dealer, {
    name: `delivery of order ${order.id}`,
    count: () => (order.status === DELIVERED ? 1 : 0),
    press: () => dealer.tap('确认交车', { ms: 9000, ...maybeDoubleTap(dealer) }),
  })
}

const withdrawOrder: Action = async (dealer) => {
  const order = ownOrder(dealer, AWAITS_BALANCE)
  if (!order) return
  await open(dealer, order)
  return retryUntilDone(dealer, {
    name: `withdrawal of order ${order.id}`,
    count: () => (order.status === WITHDRAWN ? 1 : 0),
    press: async () => (await dealer.tap('标记为退单状态', { ms: 9000 })) && dealer.tap('确定'),
  })
}

/** Pays the partner who referred the customer. */
const rebate: Action = async (dealer) => {
  const order = ownOrder(dealer, DELIVERED)
  if (!dealer.isBoss() || !order || order.commission_id) return
  Object.assign(order, { partner_id: 90004, user_id: order.user_id || 7 })
  const paid = () =>
    ledgerOf(dealer.world).filter(
      ({ shop_id, action }) => shop_id === dealer.account.shop_id && action === '合伙人返佣',
    ).length
  const before = paid()
  await open(dealer, order)
  const check = await retryUntilDone(dealer, {
    name: `rebate of order ${order.id}`,
    count: () => paid() - before,
    async press() {
      if (!(await dealer.sees('确认支付', 4000)) && !(await dealer.tap(/返佣$/, { ms: 9000 }))) return false
      await dealer.type('其他金额', '880.5', 3000)
      // A sheet that has just opened ignores a tap where the last one was.
      await wait(400)
      return dealer.tap('确认支付', maybeDoubleTap(dealer))
    },
  })
  await check()
}

const approve: Action = async (dealer) => {
  const isOpen = applicationsOf(dealer.world).some(
    ({ shop_id, status }) => shop_id === dealer.account.shop_id && status === 0,
  )
  if (!dealer.isBoss() || !isOpen) return
  await dealer.go('/pages/usedcar/workBacklog/workBacklog')
  await dealer.tap('同意', { ms: 9000 })
  await wait(4000)
}

export const orders = { order, deposit, deliver, withdrawOrder, rebate, approve }
