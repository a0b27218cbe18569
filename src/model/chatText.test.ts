import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { messagesFrom } from './chat'
import { carCardOf } from './chatCard'
import { hasTime, shownText } from './chatText'
import { requestsToday, countRequest, type ContactRequestCount } from './contactRequests'

const messageAt = (create_time: number) => messagesFrom([{ id: 1, create_time }])[0]!
const at = (time: string) => messageAt(Date.parse(`2026-03-18T${time}`) / 1000)

test('shows the time above the first message, after a pause, and between messages of the same second', () => {
  const times = ['10:00:00', '10:04:59', '10:10:00', '10:10:00'].map(at)
  expect(times.map((message, i) => hasTime(message, times[i - 1]))).toEqual([true, false, true, true])
})

test.each([
  ['好&#128077;', '好👍'],
  ['好&amp;#128077;', '好👍'],
  ['&#38451;', '&#38451;'],
  ['&#60;b>', '&#60;b>'],
  ['swamp; A&B', 'swamp; A&B'],
])('%s reads %s', (content, text) => expect(shownText(content)).toBe(text))

const cardOf = (ext: object) =>
  carCardOf(messagesFrom([{ id: 1, msg_type: 'txt_img_msg', ext: JSON.stringify(ext) }])[0]!)

test('reads all formats of car cards, and leaves out missing values', () => {
  const used = {
    txt_img_type: 'usedcar',
    carxing: { fullname: '澄途 行川', price: '159800' },
    first_licensed_time: Date.parse('2021-05-08') / 1000,
    mileage: 42350,
    licensed_city_name: '杭州',
    marketing_price: 98000,
  }
  expect(cardOf(used)).toMatchObject({ name: '澄途 行川', facts: ['21年05月/4.235万公里', '杭州'] })
  expect(cardOf({ txt_img_type: 'recommend', recommend_price: 1 }).price.yuan).toBe(1)
  expect(cardOf({ carInfo: { name: '北岭 云山' } })).toMatchObject({
    name: '北岭 云山',
    price: { label: '裸车价', yuan: 0 },
  })
  expect(cardOf({ txt_img_type: 'constructor' }).name).toBe('')
})

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('counts requests by partner, type and day', () => {
  vi.setSystemTime(new Date(2026, 2, 18, 23, 59))
  let asked: ContactRequestCount[] = []
  for (const id of [7, 7, 7, 8]) asked = countRequest(asked, id, 'service')
  asked = countRequest(asked, 7, 'comment')
  const now = () => [
    requestsToday(asked, 7, 'service'),
    requestsToday(asked, 8, 'service'),
    requestsToday(asked, 7, 'comment'),
  ]
  expect(now()).toEqual([3, 1, 1])
  vi.setSystemTime(new Date(2026, 2, 19, 0, 1))
  expect(now()).toEqual([0, 0, 0])
  asked = countRequest(asked, 7, 'service')
  expect(now()).toEqual([1, 0, 0])
})
