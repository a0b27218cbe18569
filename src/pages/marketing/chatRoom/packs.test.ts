import { expect, test } from 'vitest'
import { newMessage, type ChatMessage } from '@/model/chat'
import { packer } from './packs'

const messages = (...names: (string | number)[]) => names.map((name) => newMessage({ key: `${name}` }))
const range = (from: number, to: number) => Array.from({ length: to - from }, (_, i) => to - 1 - i)

test('a chat that grows at both ends only rerenders changed packs', () => {
  const pack = packer()
  const keys = () => packs.flatMap(({ messages }) => messages.map(({ key }) => key))
  let list = messages(...range(100, 160))
  let packs = pack(list)
  const inner = packs.slice(1, -1)

  list = [...messages(160), ...list, ...messages(...range(60, 100))]
  packs = pack(list)
  expect(keys()).toEqual(list.map(({ key }) => key).reverse())
  expect(packs).toEqual(expect.arrayContaining(inner))
  expect(inner.every((before) => packs.includes(before))).toBe(true)
  expect(packs.every(({ older }, i) => older === packs[i - 1]?.messages.at(-1))).toBe(true)

  // One message is sent again and moves to the end, another one is removed as a duplicate.
  const moved = list[30] as ChatMessage
  list = [moved, ...list.filter((message, i) => message !== moved && i !== 50)]
  packs = pack(list)
  expect(keys()).toEqual(list.map(({ key }) => key).reverse())
  expect(new Set(packs.map(({ key }) => key)).size).toBe(packs.length)

  packs = pack([])
  expect(packs).toEqual([])
  list = messages('a', 'b')
  packs = pack(list)
  expect(keys()).toEqual(['b', 'a'])
})
