import { expect, test } from 'vitest'
import { refill } from './persistence'

const form = () => ({
  name: '',
  price: 0 as number | string,
  photos: ['a.jpg'],
  car: { id: '', year: undefined as number | undefined },
  source: null as object | null,
})

test.each<[string, unknown, unknown?]>([
  ['values that fit', { name: '陈先生', price: '12.5', photos: [], car: { id: 7, year: 2024 }, source: { id: 1 } }],
  ['null', null, form()],
  ['a text', 'gone', form()],
  ['a list', [1, 2], form()],
  ['fields of another type', { name: null, price: [1], photos: 'a.jpg', car: null }, form()],
  ['part of a record', { car: { year: 2024 } }, { ...form(), car: { id: '', year: 2024 } }],
])('a form restored from %s', (_what, kept, stands = kept) => {
  const filled = form()
  refill(filled, kept)
  expect(filled).toEqual(stands)
})
