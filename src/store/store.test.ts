import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test } from 'vitest'
import { storage } from '@/runtime/device'
import { clearPreviousUser } from './previousUser'
import { useHistory, useJuser, useSystem } from '.'

beforeEach(() => {
  storage.clear()
  setActivePinia(createPinia())
})

test.each([
  ['', false],
  ['17000000001234567890', false],
  ['1700000000123x456789', false],
  ['17000000001a2b3c4d5e', true],
])('the phone id "%s" stays: %s', (id, stays) => {
  storage.set('clientIMEI', id)
  useSystem().updateClientIMEI()
  expect(storage.get('clientIMEI') === id).toBe(stays)
  expect(storage.get('clientIMEI')).toMatch(/^\d{10}(?=.*[a-z].*[a-z])[a-z\d]{10}$/)
})

test('the search history keeps the ten newest keywords, without duplicates', () => {
  const { uploadHistoryList } = useHistory()
  for (const keyword of ['澄途', '禾越', '澄途', '  ']) uploadHistoryList(keyword)
  expect(storage.get('history')).toEqual(['澄途', '禾越'])
  for (let n = 1; n <= 9; n++) uploadHistoryList(`车源${n}`)
  expect(useHistory().historyList).toHaveLength(10)
  expect(useHistory().historyList.at(-1)).toBe('澄途')
  uploadHistoryList([])
  expect(storage.get('history')).toEqual([])
})

test('a customer source used again moves to the front', () => {
  const { updateCustomerSourceHistoryList } = useJuser()
  updateCustomerSourceHistoryList({ id: 1, name: '到店' })
  updateCustomerSourceHistoryList({ id: '2', name: '转介绍' })
  updateCustomerSourceHistoryList({ id: '1', name: '到店' })
  expect(storage.list('customerSourceHistoryList')).toEqual([
    { id: '1', name: '到店' },
    { id: '2', name: '转介绍' },
  ])
})

test('another account or store clears the search history and sets drafts aside', () => {
  const left = () => ['history', 'JformHistory', 'clientIMEI'].map((key) => storage.get(key))
  const draft = (name: string) => [{ key: 'clueForm', data: { name } }]
  const signIn = (id: number, shop_id: number) => clearPreviousUser({ id, shop_id })
  // Left by an older version, without a store.
  storage.set('accountID', 1)
  storage.set('draftsByAccount', { 3: draft('顾先生') })
  storage.set('history', ['领克'])
  storage.set('JformHistory', draft('陈先生'))
  storage.set('clientIMEI', 'phone')
  expect(signIn(1, 7)).toBe(false)
  storage.set('accountID', '')
  expect(signIn(1, 7)).toBe(false)
  expect(left()).toEqual([['领克'], draft('陈先生'), 'phone'])
  expect(signIn(2, 7)).toBe(true)
  expect(left()).toEqual(['', [], 'phone'])
  storage.set('JformHistory', draft('林女士'))
  expect(signIn(1, 8)).toBe(true)
  expect(left()).toEqual(['', [], 'phone'])
  for (const [id, store, name] of [
    [1, 7, '陈先生'],
    [2, 7, '林女士'],
    [3, 7, '顾先生'],
  ] as const) {
    signIn(id, store)
    expect(left()).toEqual(['', draft(name), 'phone'])
  }
})
