import { expect, test } from 'vitest'
import { JcolorToRgba, JhalfHiddenPhone, JpartitionPhone } from './texts'

test.each([
  ['13800001234', '138****1234', '138 0000 1234'],
  ['138 0000-1234', '138****1234', '138 0000 1234'],
  ['1380000', '1****', '138 0000 '],
  ['13', '1****', '13'],
  ['', '', ''],
  ['138000012345', '138****2345', '138 0000 12345'],
])('phone number %s', (phone, hidden, parted) => {
  expect(JhalfHiddenPhone(phone)).toBe(hidden)
  expect(JpartitionPhone(phone)).toBe(parted)
})

test('hex colours are converted to rgba, others stay as they are', () => {
  expect([JcolorToRgba('#1B89EE', 0.1), JcolorToRgba('red', 0.1)]).toEqual(['rgba(27, 137, 238, 0.1)', 'red'])
})
