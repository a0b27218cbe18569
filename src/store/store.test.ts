import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test } from 'vitest'
import { storage } from '@/runtime/device'
import { useHistory, useJuser, useSystem } from '.'
import { forgetLastPerson } from './lastPerson'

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

test('the search history keeps the ten newest keywords once', () => {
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

test('what somebody searched for waits for them, and for nobody else; drafts stay', () => {
  storage.set('accountID', 1)
  const keys = ['history', 'JformHistory', 'clientIMEI']
  for (const key of keys) storage.set(key, ['kept'])
  const left = () => keys.filter((key) => storage.get(key))
  forgetLastPerson(1)
  storage.set('accountID', '')
  forgetLastPerson(1)
  expect(left()).toEqual(keys)
  forgetLastPerson(2)
  expect(left()).toEqual(['JformHistory', 'clientIMEI'])
})
