import { expect, test } from 'vitest'
import { contractFrom } from './contract'
import {
  contractActions,
  contractMissing,
  footAction,
  mayWithdraw,
  nextAction,
  orderFrom,
  orderOrigin,
  orderStatus,
  rebateState,
  stepsDone,
} from './order'
import { openAmount, receivable, tradeInSum } from './orderSums'

test.each([
  [{ status: 5, commission_partner_id: 7, commission_id: 0 }, '已交车', '未返佣'],
  [{ status: '5', commission_partner_id: '7', commission_id: '15' }, '已交车', '已返佣'],
  [{ status: 4, commission_partner_id: 7, commission_id: 0 }, '待交车', ''],
  [{ status: 5, commission_partner_id: 0 }, '已交车', ''],
  [{ status: -1 }, '已取消', ''],
  [{ status: 42 }, undefined, ''],
])('%o: status %s, rebate %s', (sent, status, rebate) => {
  const order = orderFrom({ id: 1, ...sent })
  expect([orderStatus(order)?.name, rebateState(order)]).toEqual([status, rebate])
})

test('names the origin of an order, and fills in missing fields', () => {
  expect(orderOrigin(orderFrom({ create_type: 1, source: '客户小程序' }))).toBe('销售创建')
  expect(orderOrigin(orderFrom({ create_type: '2', source: '客户小程序' }))).toBe('客户小程序')
  expect(orderFrom({ id: 1, user: null, usedCoupon: null })).toMatchObject({ user: { username: '' }, usedCoupon: [] })
})

test.each([
  [{ status: 1 }, '去收定', false, '上传合同凭证', 0, 'empty', 'empty'],
  [{ status: 2 }, '创建合同', true, '上传合同凭证', 1, 'create', 'pending'],
  [{ status: 2, contract_id: 7 }, undefined, true, '上传合同凭证', 1, 'create', 'pending'],
  [{ status: 3 }, '去收尾款', true, '上传合同凭证', 2, undefined, undefined],
  [{ status: 4 }, '确认交车', true, '上传合同凭证', 3, undefined, undefined],
  [{ status: 5 }, undefined, false, undefined, 4, undefined, undefined],
  [{ status: 5, commission_partner_id: 3 }, undefined, false, '返佣', 4, undefined, undefined],
  [{ status: 99 }, undefined, false, undefined, 2, 'empty', 'empty'],
  [{ status: -1 }, undefined, false, undefined, 0, 'empty', 'empty'],
])('%o: the owner can %s, others nothing', (sent, next, withdraws, foot, steps, own, theirs) => {
  const order = orderFrom({ id: 1, ...sent })
  expect([nextAction(order, true), mayWithdraw(order, true), footAction(order, true)]).toEqual([next, withdraws, foot])
  expect([nextAction(order, false), mayWithdraw(order, false), footAction(order, false)]).toEqual([
    undefined,
    false,
    undefined,
  ])
  expect(stepsDone(order, 2)).toBe(steps)
  expect([contractMissing(order, true), contractMissing(order, false)]).toEqual([own, theirs])
})

test.each([
  [0, 0, ['编辑', '发送至客户确认合同']],
  [0, 1, ['编辑', '再次发送确认合同']],
  [-1, 1, ['编辑']],
  [1, 1, []],
])('actions on a contract in state %i, sent %i: %s', (status, send_contract, actions) => {
  const contract = contractFrom({ id: 7, status })
  const order = orderFrom({ id: 1, status: 2, send_contract })
  expect(contractActions(order, contract, true)).toEqual(actions)
  expect(contractActions(order, contract, false)).toEqual([])
  expect(contractActions({ ...order, status: 99 }, contract, true)).toEqual([])
})

test('sums are exact, and the coupons of a trade-in count once', () => {
  const usedCoupon = [500, '300.1'].map((amount) => ({ couponInfo: { amount } }))
  expect(receivable({ business_type: 'new_car', usedCoupon }, '200000')).toBe(199199.9)
  const sum = tradeInSum({ order_price: '150000', old_discount_price: '60000.2', usedCoupon })
  expect([sum, receivable({ business_type: 'displace', usedCoupon }, sum)]).toEqual([89199.7, 89199.7])
  const owed = { status: 3, contract_id: 7, actualPayment: 5000.3, receivedAmount: '1000.1' }
  expect(openAmount(owed)).toBe(4000.2)
  expect(openAmount({ ...owed, contract_id: 0 })).toBe(0)
  expect(openAmount({ ...owed, status: 99 })).toBe(0)
})
