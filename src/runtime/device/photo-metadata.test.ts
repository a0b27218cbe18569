import { expect, it } from 'vitest'
import { stripMetadata } from './photo-metadata'

const word = (value: number) => [value >> 8, value & 255]
const signs = (text: string) => [...text].map((sign) => sign.charCodeAt(0))
const part = (kind: number, content: number[]) => [0xff, kind, ...word(content.length + 2), ...content]
const jpeg = (...parts: number[][]) =>
  new File([new Uint8Array([0xff, 0xd8, ...parts.flat(), 0xff, 0xda, 0, 4, 1, 2, 7, 7, 7, 0xff, 0xd9])], 'a.jpg', {
    type: 'image/jpeg',
  })

const TABLE = part(0xdb, [1, 2, 3])
const turnedLittle = [...signs('II'), 42, 0, 8, 0, 0, 0, 2, 0, 0x0f, 1, 2, 0, 9, 0, 0, 0, 0, 0, 0, 0]
const exif = (turn: number) =>
  part(0xe1, [
    ...signs('Exif\0\0'),
    ...turnedLittle,
    0x12,
    1,
    3,
    0,
    1,
    0,
    0,
    0,
    turn,
    0,
    0,
    0,
    ...signs('30.27N 120.15E'),
  ])
const smallNote = (turn: number) =>
  part(0xe1, [...signs('Exif\0\0MM'), 0, 42, 0, 0, 0, 8, 0, 1, 1, 0x12, 0, 3, 0, 0, 0, 1, 0, turn, 0, 0, 0, 0, 0, 0])

it.each([
  ['upright', jpeg(exif(1), TABLE), jpeg(TABLE)],
  ['rotated', jpeg(part(0xe0, [5]), exif(6), TABLE), jpeg(smallNote(6), part(0xe0, [5]), TABLE)],
  ['edited by a program', jpeg(part(0xe1, signs('<xmp> 30.27N')), TABLE), jpeg(TABLE)],
  ['with broken metadata', jpeg(part(0xe1, signs('Exif\0\0II*\0~~~~30.27N')), TABLE), jpeg(TABLE)],
])('a photo %s is sent without its location', async (_, photo, sent) => {
  const left = await stripMetadata(photo)
  expect([...new Uint8Array(await left.arrayBuffer())]).toEqual([...new Uint8Array(await sent.arrayBuffer())])
  expect(left).toMatchObject({ name: 'a.jpg', type: 'image/jpeg' })
})
