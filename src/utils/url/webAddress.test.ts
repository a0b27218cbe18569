import { expect, test } from 'vitest'
import { encode } from './codec'
import { webAddress, withQuery } from './webAddress'

test.each([
  ['a.cn/rules', 'https://a.cn/rules'],
  ['http://localhost:8787/p', 'http://localhost:8787/p'],
  ['https://a.cn/p?next=https%3A%2F%2Fb.cn%2F%3Fx%3D1%26y%3D2', undefined],
  ['https://a.cn/sale?off=50%', undefined],
  ['50%', 'https://50%'],
  ['javascript:alert("https://a.cn")', 'https://javascript:alert("https://a.cn")'],
  ['data:text/html,<script>1</script>', 'https://data:text/html,<script>1</script>'],
])('%s, encoded once more or not, opens as %s', (weburl, address = weburl) => {
  expect(webAddress(weburl)).toBe(address)
  expect(webAddress(encode(weburl))).toBe(address)
})

test('page parameters are appended to the address', () => {
  expect(withQuery('https://a.cn/p', {})).toBe('https://a.cn/p?')
  expect(withQuery('https://a.cn/p?y=2', { x: '1', 名: '车&险' })).toBe(
    'https://a.cn/p?y=2&x=1&%E5%90%8D=%E8%BD%A6%26%E9%99%A9',
  )
})
