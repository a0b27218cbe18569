import { expect, test } from 'vitest'
import { storage } from '@/runtime/device'
import { getCache, setCache } from './cache'

test('the cache returns values as they were stored, and an empty text for empty ones', () => {
  for (const value of [{ id: 7, tags: ['新车'] }, [1, 2], 'abc', 12, true]) {
    setCache('kept', value)
    expect(getCache('kept')).toEqual(value)
  }
  storage.set('kept', { id: 7 })
  expect(getCache('kept')).toEqual({ id: 7 })
  for (const nothing of [0, false, '']) {
    setCache('kept', nothing)
    expect(getCache('kept')).toBe('')
  }
  expect(getCache('missing')).toBe('')
})
