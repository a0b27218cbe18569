import { describe, expect, test } from 'vitest'
import { customerFrom, firstVisitMark, leadContact, phoneFor, stagesReached, visitMark, wechatFor } from './customer'
import { customerActions, leadActions } from './customerActions'
import { browseGroupsFrom, enclosureOf, followFrom } from './customerFollow'
import { intentionFrom, orderLink } from './customerIntention'

describe('normalizes records from all calls', () => {
  const chip = { name: 'A 近期购车', color_val: '#E0620D' }

  test.each([
    ['a list', { status_text: { value: '潜在客户' }, tag: [chip] }, 0],
    ['the pool', { status_text: { value: '潜在客户' }, tags: [chip] }, 0],
    ['the details page', { statusText: { value: '潜在客户' }, tag: [{ ...chip, tag_id: 101, group_id: 1 }] }, 101],
  ])('%s', (_from, sent, id) => {
    const { status_text, tag, last_action_log, last_intention } = customerFrom({
      id: '7',
      ...sent,
      last_intention: null,
    })
    expect(status_text).toBe('潜在客户')
    expect(tag).toEqual([{ ...chip, id, groupID: id && 1, groupName: '' }])
    expect([last_action_log.create_time, last_intention.create_time]).toEqual([0, 0])
  })

  test('reads source and owner of a lead', () => {
    const lead = customerFrom({ id: 7, is_temporary: '1', source_text: '车展', subAccount: { name: '陈一诺' } })
    expect([lead.source_text, lead.sub_account_name]).toEqual(['车展', '陈一诺'])
  })
})

test.each([
  [0, 0, '新'],
  [0, 90, '新'],
  [80, 90, '重'],
  [90, 90, ''],
  [95, 90, ''],
  [80, 0, ''],
])('last visit at %i, newest intention at %i: %s', (info_last_visit_time, create_time, mark) => {
  expect(visitMark(customerFrom({ info_last_visit_time, last_intention: { create_time } }))).toBe(mark)
})

test.each([
  [0, 0, '新'],
  [0, 2, '重'],
  [-1, 1, '新'],
  [90, 2, ''],
])('first visit at %i with %i intentions: %s', (info_first_visit_time, intention_count, mark) => {
  expect(firstVisitMark(customerFrom({ info_first_visit_time, intention_count }))).toBe(mark)
})

test('highlights the stages that a lead has reached', () => {
  expect([0, 5, 6, 7].map(stagesReached)).toEqual([1, 2, 3, 1])
})

const owned = customerFrom({ phone: '13900001234', wechat: 'he_an', sub_account_id: 5, assistant_sub_account_id: 6 })
const pooled = customerFrom({ phone: '13900001234', wechat: 'he_an' })
const owner = { id: 5, isBoss: false }
const helper = { id: 6, isBoss: false }
const colleague = { id: 7, isBoss: false }
const boss = { id: 1, isBoss: true }

test.each([
  ['owner', owned, owner, true],
  ['assistant', owned, helper, true],
  ['boss', owned, boss, true],
  ['colleague', owned, colleague, false],
  ['boss at the pool', pooled, boss, true],
  ['colleague at the pool', pooled, owner, false],
  ['a visitor who is not signed in', pooled, { id: 0, isBoss: false }, false],
])('%s sees phone and WeChat id: %s', (_who, customer, viewer, sees) => {
  const shown = sees ? ['13900001234', 'he_an'] : ['139****1234', '***']
  expect([phoneFor(customer, viewer), wechatFor(customer, viewer)]).toEqual(shown)
})

test.each([
  ['a colleague', colleague, false, '13900001234 he_an copied'],
  ['the boss at the pool', boss, true, '13900001234  copied'],
  ['colleague at the pool', colleague, true, '139****1234  kept'],
])('contact details of a lead for %s', (_who, viewer, fromPool, shown) => {
  const { phone, wechat, canCopyPhone } = leadContact(owned, viewer, fromPool)
  expect(`${phone} ${wechat} ${canCopyPhone ? 'copied' : 'kept'}`).toBe(shown)
})

test.each([
  ['owner', owned, owner, false, 'toCallPhone customerFollowForm orderForm', 'agentPoster editInfo selStaffManagement'],
  [
    'boss and owner',
    { sub_account_id: 1 },
    boss,
    false,
    'toCallPhone customerFollowForm orderForm',
    'agentPoster editInfo selStaffManagement recycle',
  ],
  ['boss', owned, boss, false, 'toCallPhone recycle', ''],
  ['assistant', owned, helper, false, 'toCallPhone', ''],
  ['boss at the pool', pooled, boss, true, 'allocation delete receive', ''],
  ['colleague at the pool', pooled, colleague, true, 'receive', ''],
  ['boss, after the customer went to the pool', pooled, boss, false, 'allocation delete receive', ''],
  ['new owner, still at the pool', owned, owner, true, '', ''],
])('actions on a customer for %s', (_who, customer, viewer, fromPool, always, more) => {
  const actions = customerActions(customer, viewer, fromPool)
  expect([actions.always.join(' '), actions.more.join(' ')]).toEqual([always, more])
})

test.each([
  [owner, false, 'myData', 'toCallPhone clueFollowForm editClue appointment'],
  [boss, false, 'myData', 'toCallPhone clueFollowForm editClue appointment recycle'],
  [boss, false, 'subData', 'toCallPhone recycle'],
  [owner, false, 'subData', ''],
  [boss, false, undefined, ''],
  [boss, true, undefined, 'allocation delete receive'],
  [owner, true, 'myData', 'receive'],
])('actions on a lead for %o, from the pool: %s, as %s', (viewer, fromPool, type, actions) => {
  expect(leadActions(viewer, fromPool, type).join(' ')).toBe(actions)
})

test('an intention leads to its order, or to the form for its kind of business', () => {
  const customer = { customer_name: '何文舟', phone: '13900001234' }
  const sent = {
    id: 3,
    carxing_fullname: '澄途 行川',
    carxing_id: 8,
    carxing_price: 139800,
    year: '2024',
    old_carxing_id: 9,
  }
  const way = (business_type: string, more = {}) =>
    orderLink(intentionFrom({ ...sent, business_type, userOrder: null, ...more }), customer)
  expect(way('new_car')?.data).toEqual({
    id: 3,
    username: '何文舟',
    phone: '13900001234',
    full_name: '澄途 行川',
    carxing_id: 8,
    carxing_price: '139800',
    source: '客户详情-意向产品',
  })
  expect(way('buy_used_car')?.data).toMatchObject({ year: '2024' })
  expect(way('displace')?.data).toMatchObject({ old_carxing_id: 9, old_carxing_fullname: '' })
  expect(way('rent')).toBeUndefined()
  expect(way('rent', { userOrder: { id: 77 } })?.data).toEqual({ orderID: 77 })
})

test('reads the instalment plan, if there is one', () => {
  const param = '{"down_payment":42000,"monthly_payment":2700,"number_of_periods":36}'
  const plan = (source: string, text = param) => intentionFrom({ id: 1, source, param: text }).plan
  expect(plan('down_payment')).toEqual({ down_payment: '42000', monthly_payment: '2700', number_of_periods: '36' })
  expect(plan('down_payment', '{')?.down_payment).toBe('')
  expect(plan('manual')).toBeUndefined()
})

test('attachments of a follow record survive a round trip', () => {
  const enlosure = enclosureOf(['/a.png', '/b.png'], ['/c.docx'])
  expect(followFrom({ id: 1, enlosure })).toMatchObject({ pictures: ['/a.png', '/b.png'], documents: ['/c.docx'] })
})

test('sums up views of cars, and gives no minimum for a single price', () => {
  const row = (total: string, price: string) => ({ total, time: 1, carxing: { fullname: '行川', price } })
  const [cars, used] = browseGroupsFrom({ car: [row('2', '200000')], usedCar: [row('3', '80000'), row('4', '95000')] })
  expect(cars).toMatchObject({ total: 2, max: 200000, min: 0 })
  expect(used).toMatchObject({ total: 7, max: 95000, min: 80000 })
  expect(browseGroupsFrom([])[0]).toMatchObject({ list: [], total: 0, max: 0, min: 0 })
})
