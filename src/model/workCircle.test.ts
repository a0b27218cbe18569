import { expect, test } from 'vitest'
import { recordLike } from './rows'
import { attachmentsOf, authorOf, blankWorkCircle, dayHead } from './workCircle'

const seconds = (text: string) => new Date(text).getTime() / 1000

test.each([
  ['2026-12-31T23:59:59', { day: '31', month: '12' }],
  ['2027-01-01T00:00:00', { word: '昨天' }],
  ['2027-01-01T23:59:59', { word: '昨天' }],
  ['2027-01-02T00:00:00', { word: '今天' }],
  ['2026-01-02T12:00:00', { day: '02', month: '01' }],
])('on 2 January 2027, a post of %s', (time, head) => {
  expect(dayHead(seconds(time), new Date('2027-01-02T09:30:00').getTime())).toEqual(head)
})

test('a post shows one video or its pictures, and its author', () => {
  const subAccount = { name: '陈一诺', head_image: '/chen.png' }
  const shop = { op_name: '禾岸汽车销售中心', head_image: '/shop.png' }
  const gallery = (kind: string, ...urls: string[]) => ({
    gallery: urls.map((img_path) => ({ img_path, attachment_type: kind })),
  })
  expect(attachmentsOf(gallery('video', '/a.mp4'))).toEqual({ video: '/a.mp4', pictures: [] })
  expect(attachmentsOf(gallery('image', '/a.png', '/b.png'))).toEqual({ pictures: ['/a.png', '/b.png'] })
  expect(attachmentsOf(recordLike(blankWorkCircle, { gallery: null }))).toEqual({ pictures: [] })
  const post = (id: unknown) => recordLike(blankWorkCircle, { sub_account_id: id, subAccount, shop })
  expect(authorOf(post(7))).toEqual(subAccount)
  expect([authorOf(post(0)), authorOf(post(''))]).toEqual(
    Array(2).fill({ name: shop.op_name, head_image: '/shop.png' }),
  )
})
