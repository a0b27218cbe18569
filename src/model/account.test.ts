import { expect, test } from 'vitest'
import { accountFrom, isBoss, isDealer, isProvider } from './account'

test.each([
  [
    'ids and states as text',
    { id: '7', position_id: '1', shop: { is_resource: '0', renzheng_status: '2' } },
    { id: 7, position_id: 1, shop: { is_resource: 0, renzheng_status: 2 } },
  ],
  ['a name as a number', { name: 10086, phone: 13800000026 }, { name: '10086', phone: '13800000026' }],
  ['a name as a record', { name: { first: '林' } }, { name: '' }],
  [
    'permissions as a list with gaps',
    { auth: { auth_ids: { 0: '3', 2: 5 }, department_ids: null } },
    { auth: { auth_ids: [3, 5], department_ids: [] } },
  ],
  [
    'invalid permissions',
    { auth: { auth_ids: 'all', department_ids: ['x', 2] } },
    { auth: { auth_ids: [], department_ids: [2] } },
  ],
  [
    'empty records as lists',
    { auth: [], info: [], shop: '', position: 3, scoreTip: [] },
    { auth: null, info: null, shop: null, position: null, scoreTip: null },
  ],
  ['flags of every kind', { scoreTip: { identity: false, score: '5' } }, { scoreTip: { identity: false, score: 5 } }],
  ['a position without a name', { position: { name: null } }, { position: { name: '' } }],
  [
    'figures as the server writes them',
    { shop: { shopcoin: 36800, balance: '12.00' } },
    { shop: { shopcoin: '36800', balance: '12.00' } },
  ],
])('an account with %s', (_case, sent, expected) => {
  expect(accountFrom(sent)).toMatchObject(expected)
})

test('omits missing fields and keeps unknown ones', () => {
  expect(accountFrom({})).toEqual({})
  expect(accountFrom({ name: null, later: [1] })).toEqual({ later: [1] })
  for (const none of ['', null, [], 7]) expect(accountFrom(none)).toBeNull()
})

test('a store of an unknown kind is neither a dealer nor a provider', () => {
  const account = accountFrom({ position_id: '1', shop: { name: '澄途汽车' } })
  expect([isBoss(account), isDealer(account), isProvider(account)]).toEqual([true, false, false])
})
