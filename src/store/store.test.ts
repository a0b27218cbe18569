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

test('what somebody searched for and wrote waits for them, and nobody else sees it', () => {
  const left = () => ['history', 'JformHistory', 'clientIMEI'].map((key) => storage.get(key))
  const draft = (name: string) => [{ key: 'clueForm', data: { name } }]
  storage.set('accountID', 1)
  storage.set('history', ['领克'])
  storage.set('JformHistory', draft('陈先生'))
  storage.set('clientIMEI', 'phone')
  forgetLastPerson(1)
  storage.set('accountID', '')
  forgetLastPerson(1)
  expect(left()).toEqual([['领克'], draft('陈先生'), 'phone'])
  forgetLastPerson(2)
  expect(left()).toEqual(['', [], 'phone'])
  storage.set('JformHistory', draft('林女士'))
  forgetLastPerson(1)
  expect(left()).toEqual(['', draft('陈先生'), 'phone'])
  forgetLastPerson(2)
  expect(left()).toEqual(['', draft('林女士'), 'phone'])
})
