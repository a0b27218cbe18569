import { expect, test } from 'vitest'
import { sizeText } from './sizeText'

test.each([
  [0, '0B'],
  [1023.9, '1023B'],
  [1536, '1.50KB'],
  [1048575, '1024.00KB'],
  [1048576, '1.00MB'],
  [1073741824, '1.00GB'],
])('%d bytes are %s', (bytes, text) => expect(sizeText(bytes)).toBe(text))
