import { expect, test } from 'vitest'
import { emojiRead, entitiesToUtf16, utf16toEntities } from './emoji'

test('emoji are encoded as entities and decoded again', () => {
  const typed = '😀新车到店🚗 ☎ & <b>'
  expect(utf16toEntities(typed)).toBe('&#128512;新车到店&#128663; ☎ & <b>')
  expect(entitiesToUtf16(utf16toEntities(typed))).toBe(typed)
})

test('lone surrogates and entities from other sources stay as they are', () => {
  expect(utf16toEntities('\ud83d车')).toBe('\ud83d车')
  const foreign = '&#60;script&#62; &#x1F600; &amp; &#9999999; &#55357;'
  expect(entitiesToUtf16(foreign)).toBe(foreign)
})

test('emoji in responses are decoded, however their & is written', () => {
  const sent = String.raw`{"name":"","rows":[{"id":7,"content":"新车\u0026#128663;","typed":"\\u0026#128663;"}]}`
  const row = { id: 7, content: '新车🚗', typed: String.raw`\u0026#128663;` }
  expect(JSON.parse(sent, emojiRead)).toEqual({ name: '', rows: [row] })
})

test('an empty text gives undefined', () => {
  expect([entitiesToUtf16(''), entitiesToUtf16(null)]).toEqual([undefined, undefined])
})
