import { expect, test } from 'vitest'
import { entitiesToUtf16, utf16toEntities } from './emoji'

test('emoji travel as entities and come back', () => {
  const typed = '😀新车到店🚗 ☎ & <b>'
  expect(utf16toEntities(typed)).toBe('&#128512;新车到店&#128663; ☎ & <b>')
  expect(entitiesToUtf16(utf16toEntities(typed))).toBe(typed)
})

test('lone surrogates and entities that no encoder wrote stay as they are', () => {
  expect(utf16toEntities('\ud83d车')).toBe('\ud83d车')
  const foreign = '&#60;script&#62; &#x1F600; &amp; &#9999999; &#55357;'
  expect(entitiesToUtf16(foreign)).toBe(foreign)
})

test('an empty text gives nothing', () => {
  expect([entitiesToUtf16(''), entitiesToUtf16(null)]).toEqual([undefined, undefined])
})
