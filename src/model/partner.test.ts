import { expect, test } from 'vitest'
import { lastReferralText, referredCustomerFrom, partnerFrom } from './partner'
import { withRowAt } from './partnerPoster'

test.each([
  ['2027-01-01T11:30:00+08:00', '30分钟前'],
  ['2026-12-31T12:01:00+08:00', '1439分钟前'],
  ['2027-01-01T11:59:30+08:00', '刚刚'],
  ['2026-12-29T09:05:00+08:00', /^12\/\d\d \d\d:05$/],
  ['2027-01-01T12:10:00+08:00', ''],
])('the last referral at %s', (time, text) => {
  const said = lastReferralText(Date.parse(time) / 1000, Date.parse('2027-01-01T12:00:00+08:00') / 1000)
  if (typeof text === 'string') expect(said).toBe(text)
  else expect(said).toMatch(text)
})

test('fills in missing fields of partners and referred customers', () => {
  expect(partnerFrom({ id: '7', username: '阿楠🚗', subAccount: null })).toMatchObject({
    id: 7,
    username: '阿楠🚗',
    subAccount: { name: '', department_name: '' },
    order_count: 0,
  })
  expect(referredCustomerFrom({ id: 3, status_text: { value: '待联系' } })).toMatchObject({
    status_text: '待联系',
    lastIntention: { business_type: '', carxing_id: 0, carxing: { fullname: '' } },
  })
})

test('puts the last used poster in its place, without a duplicate', () => {
  const rows = [1, 2, 3].map((id) => ({ id, url: `${id}` }))
  const ids = (id: number, index: number) => withRowAt(rows, { id, url: 'new' }, index).map((row) => row.id)
  expect([ids(1, 1), ids(3, 1), ids(9, 1), ids(0, 1), ids(2, 7)]).toEqual([
    [2, 1, 3],
    [1, 3, 2],
    [1, 9, 2, 3],
    [1, 2, 3],
    [1, 3, 2],
  ])
})
