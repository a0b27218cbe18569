import { expect, test } from 'vitest'
import { daysText } from '@/utils/date/ranges'
import { addressParts } from './address'
import { buyerNotices, buyerAction, failedAt, progress, reasonsText, stageOf, stampOf } from './guarantee'

const order = (status: string, is_pay: string, comment_time = 0) => ({ status, is_pay, comment_time })

test.each([
  ['0', '0', true, undefined, 'payAgain'],
  ['0', '0', true, 0, 'decide'],
  ['0', '0', true, -1, undefined],
  ['0', '0', false, undefined, undefined],
  ['0', '0', false, 0, undefined],
  ['0', '0', false, -1, 'askAgain'],
  // Payment in progress: don't ask for the money again.
  ['0', '1', true, undefined, undefined],
  ['1', '1', false, undefined, 'cancel'],
  ['2', '1', true, 1, 'pickUp'],
  ['2', '2', true, undefined, 'refundRequested'],
  ['2', '3', true, undefined, undefined],
  ['3', '1', false, undefined, 'rate'],
  ['4', '3', true, undefined, undefined],
  ['5', '3', true, undefined, undefined],
] as const)('state %s/%s, boss %s, request %s: the buyer is offered %s', (status, is_pay, isBoss, request, offer) => {
  const asked = request === undefined ? undefined : { status: request }
  expect(buyerAction({ order: order(status, is_pay), isBoss, request: asked })).toBe(offer)
})

test('the boss can decide on a request that failed to load', () => {
  expect(buyerAction({ order: order('0', '0'), isBoss: true, isAsked: true })).toBe('decide')
})

test('a trade is rated once', () => {
  expect(buyerAction({ order: order('3', '1', 1770000000), isBoss: true })).toBeUndefined()
})

test.each([
  ['0', '0', 0, 0, '待支付', '待支付'],
  ['1', '1', 1, 0, '待确认', '待我确认'],
  ['2', '1', 2, 1, '待确认提车', '待确认提车'],
  ['2', '2', 2, 1, '退款中', '退款中'],
  ['2', '', 2, 1, undefined, undefined],
  ['3', '1', 3, 2, '交易成功', '交易成功'],
  ['4', '3', 1, 0, '交易失败', '交易失败'],
  ['5', '3', 2, 1, '交易失败', '交易失败'],
])('progress and stamps of state %s/%s', (status, is_pay, buyer, seller, bought, sold) => {
  const trade = { ...order(status, is_pay), createtime: 1, sign_time: 2, submittime: 3 }
  expect([progress(trade, 'buyer').current, progress(trade, 'seller').current]).toEqual([buyer, seller])
  expect([stampOf(trade, 'buyer')?.text, stampOf(trade, 'seller')?.text]).toEqual([bought, sold])
})

test('position of the failure stamp', () => {
  const [refused, ended] = [order('4', '3'), order('5', '3')]
  expect([failedAt(refused, 'buyer'), failedAt(ended, 'buyer')]).toEqual([1 / 2, 1 / 2])
  expect([failedAt(refused, 'seller'), failedAt(ended, 'seller')]).toEqual([1 / 6, 1 / 2])
  expect([failedAt(order('4', '1'), 'seller'), stageOf(order('', ''))]).toEqual([undefined, undefined])
})

test('tells boss and staff why a deposit was not paid', () => {
  const trade = {
    ...order('0', '0'),
    is_platform_apply: 0,
    pinpai_name: '澄途',
    chexi_name: '行川',
    buyerSubAccount: { id: 3, name: '苏小棠' },
  }
  const refused = { status: -1, refuse_reason: '有现车' }
  expect(buyerNotices(trade, true, refused)).toEqual(['已拒绝苏小棠申请发起澄途行川的担保交易'])
  expect(buyerNotices(trade, false, refused)).toEqual(['您申请发起澄途行川的担保交易被拒绝：有现车'])
  expect(buyerNotices({ ...trade, buyerSubAccount: { id: 0, name: '' } }, true, refused)).toEqual([])
  expect(buyerNotices(trade, false, { status: 0, refuse_reason: '' })).toEqual(['店总处理支付中...'])
})

test('sends reasons in display order, and days as midnight UTC', () => {
  expect(reasonsText(['其他', '客户退单'])).toBe('客户退单,其他')
  expect(daysText('2026-03-18', '2026-03-19')).toBe('1773792000,1773878400')
})

test.each([
  ['广东省广州市天河区体育西路', '广东省', '广州市', '天河区'],
  ['北京市朝阳区建国路', '北京市', '朝阳区', ''],
  ['广西壮族自治区南宁市青秀区', '广西壮族自治区', '南宁市', '青秀区'],
  ['体育西路', '', '', ''],
])('%s', (address, province, city, area) => {
  expect(addressParts(address)).toEqual({ province, city, area })
})
