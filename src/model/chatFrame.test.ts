import { expect, test } from 'vitest'
import { readFrame, writeFrame } from './chatFrame'

const silent = { event: '', payload: {} }
const message = { type: 'message', content: '[图片]' }

test.each([
  ['3', undefined],
  ['40', undefined],
  ['42["news",{"type":"mess', silent],
  [`43${JSON.stringify(['news', message])}`, silent],
  [`42${JSON.stringify(['news', message])}`, { event: 'news', payload: message }],
  ['42["news"]', { event: 'news', payload: {} }],
])('reads %s', (frame, news) => expect(readFrame(frame)).toEqual(news))

test('writes type, event and payload, with emoji as entities', () => {
  expect(writeFrame('ping', { uid: 7 })).toBe('4["ping",{"uid":7}]')
  const card = { content: '', ext: JSON.stringify({ title: '周末试驾🚗' }) }
  expect(writeFrame('news', card)).toContain('周末试驾&#128663;')
  expect(readFrame(`42${writeFrame('news', card).slice(1)}`)).toEqual({ event: 'news', payload: card })
})
