import { expect, test } from 'vitest'
import { recordLike } from './rows'

const blank = { id: 0, name: '', isOpen: false, days: [0], pictures: [''], rest: [], rows: [{ id: 0, name: '' }] }

test.each([
  ['nothing', undefined, { id: 0, name: '', isOpen: false, days: [], pictures: [], rest: [], rows: [] }],
  [
    'numbers as text',
    { id: '7', name: 8, isOpen: '0', days: ['3', 4] },
    { id: 7, name: '8', isOpen: false, days: [3, 4] },
  ],
  ['texts', { pictures: ['a.png', 5], rest: ['b.png', 6] }, { pictures: ['a.png', '5'], rest: ['b.png', 6] }],
  [
    'gaps',
    { days: [1, null, 3], pictures: { 0: 'a.png', 2: 'c.png' } },
    { days: [1, 0, 3], pictures: ['a.png', 'c.png'] },
  ],
  [
    'invalid lists',
    { days: 'none', pictures: null, rest: 7, rows: '' },
    { days: [], pictures: [], rest: [], rows: [] },
  ],
  ['a broken row', { rows: [null, { name: '无号' }, { id: '2' }] }, { rows: [{ id: 2, name: '' }] }],
])('a record sent with %s', (_case, sent, expected) => {
  expect(recordLike(blank, sent)).toMatchObject(expected)
})
