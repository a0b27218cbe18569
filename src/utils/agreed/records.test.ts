import { expect, test } from 'vitest'
import { checkIsLastPage, deepClone, getBeautyParams } from './records'
import { getPhoneLastNumber, getSafeName, toHump, toLine } from './texts'

test('names and numbers are shortened', () => {
  expect(getPhoneLastNumber('13800123456', 6)).toBe('123456')
  expect([getPhoneLastNumber('1234'), getPhoneLastNumber(12345), getPhoneLastNumber('')]).toEqual(['123', '2345', ''])
  expect(['王', '王五', '王小五', '欧阳小五'].map(getSafeName)).toEqual([undefined, '王*', '王*五', '欧**五'])
})

test('keys of records are converted, and copies share nothing with the original', () => {
  expect([toLine('userName'), toHump('user_name')]).toEqual(['user_name', 'userName'])
  expect(getBeautyParams([{ userName: 1 }], true)).toEqual([{ user_name: 1 }])
  const sent = JSON.parse('{"__proto__": {"isBoss": true}, "list": [{"a": 1}]}')
  const copy = deepClone(sent)
  expect([copy.isBoss, copy.list]).toEqual([undefined, [{ a: 1 }]])
  expect(copy.list[0]).not.toBe(sent.list[0])
})

test('the last page of a list', () => {
  expect(checkIsLastPage({ currentPage: '2', total: '11', size: 10 })).toBe(true)
  expect(checkIsLastPage({ currentPage: 1, total: 11, size: 10 })).toBe(false)
  expect(checkIsLastPage({ currentPage: 3, total: 0, size: 10 })).toBe(true)
})
