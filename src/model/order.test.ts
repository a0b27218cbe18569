import { expect, test } from 'vitest'
import { orderFrom, orderOrigin, orderStatus, rebateState } from './order'

test.each([
  [{ status: 5, commission_partner_id: 7, commission_id: 0 }, '已交车', '未返佣'],
  [{ status: '5', commission_partner_id: '7', commission_id: '15' }, '已交车', '已返佣'],
  [{ status: 4, commission_partner_id: 7, commission_id: 0 }, '待交车', ''],
  [{ status: 5, commission_partner_id: 0 }, '已交车', ''],
  [{ status: -1 }, '已取消', ''],
  [{ status: 42 }, undefined, ''],
])('%o is %s, its partner %s', (sent, status, rebate) => {
  const order = orderFrom({ id: 1, ...sent })
  expect([orderStatus(order)?.text, rebateState(order)]).toEqual([status, rebate])
})

test('an order says who made it, whatever the server left out', () => {
  expect(orderOrigin(orderFrom({ create_type: 1, source: '客户小程序' }))).toBe('销售创建')
  expect(orderOrigin(orderFrom({ create_type: '2', source: '客户小程序' }))).toBe('客户小程序')
  expect(orderFrom({ id: 1, user: null, usedCoupon: null })).toMatchObject({ user: { username: '' }, usedCoupon: [] })
})
