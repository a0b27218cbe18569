import { beforeEach, expect, test } from 'vitest'
import { storage } from '@/runtime/device'
import { addUrlParameter, getFormatTokenUrl, getUrlParamsToJson, obj2UrlString, removeUrlParameter } from './parameters'

beforeEach(() => storage.clear())

test.each([
  ['https://a.cn/p', {}],
  ['?a=1', {}],
  ['p?', {}],
  ['p?a=1&a=2&x=%E4%B8%AD', { a: '2', x: '中' }],
  ['p?a=1#b=2&c=x=y&&=4&d', { a: '1', b: '2', c: 'x=y' }],
  ['p?sale=50%&bad=%E4%B8', { sale: '50%', bad: '%E4%B8' }],
])('the parameters of %s', (address, parameters) => {
  expect(getUrlParamsToJson(address)).toEqual(parameters)
})

test("a malicious query doesn't change prototypes, and is parsed quickly", () => {
  const read = getUrlParamsToJson('p?__proto__=x&constructor=y')
  expect(Object.getPrototypeOf(read)).toBe(Object.prototype)
  expect(Object.entries(read)).toEqual([
    ['__proto__', 'x'],
    ['constructor', 'y'],
  ])
  const start = performance.now()
  getUrlParamsToJson(`p?${'a'.repeat(200_000)}`)
  getUrlParamsToJson(`p?${'='.repeat(200_000)}`)
  expect(performance.now() - start).toBeLessThan(20_000)
})

test('parameters are added, replaced in place, and removed by their full name', () => {
  expect(addUrlParameter('p?x=1', { ' token ': 'a b' })).toBe('p?x=1&token=a%2520b')
  expect(addUrlParameter('p?token=old&x=1', { token: 'new' })).toBe('p?token=new&x=1')
  const removed = {
    'p?token=abc': 'p',
    'p?a=1&token=abc': 'p?a=1',
    'p?token=abc&a=1': 'p?a=1',
    'p?a=1&token=abc&b=2': 'p?a=1&b=2',
    'p?a=1&token=abc#top': 'p?a=1#top',
    'p?mytoken=1&token=2': 'p?mytoken=1',
    'p?flag': 'p?flag',
  }
  for (const [address, rest] of Object.entries(removed)) expect(removeUrlParameter(address, 'token')).toBe(rest)
  expect(obj2UrlString({ ' id ': 7, none: '', name: '车' })).toBe('?id=7&name=车')
  expect(obj2UrlString({ none: '' })).toBe('')
})

test('an address gets the token of the current account, or loses an old one', () => {
  expect(getFormatTokenUrl('p?token=old&x=1')).toBe('p?x=1')
  storage.set('Jtoken', 'a b')
  expect(getFormatTokenUrl('p?x=1')).toBe('p?x=1&token=a%20b')
})
