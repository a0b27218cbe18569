import type { ChatMessage } from '@/model/chat'

/** Messages that are drawn together, oldest first. */
export interface Pack {
  key: number
  messages: ChatMessage[]
  /** The message before them. */
  older?: ChatMessage
}

const PACK_SIZE = 8

/**
 * Splits a chat into packs that don't change while it grows at both ends. This way, a new message costs the same in
 * long chats as in short ones.
 */
export function packer() {
  /** Positions relative to the first known message: positive if newer, negative if older. */
  const places = new Map<string, number>()
  let packs: Pack[] = []

  function count(newestFirst: ChatMessage[]) {
    const start = newestFirst.findIndex(({ key }) => places.has(key))
    if (start < 0) places.clear()
    const placeAt = (at: number) => places.get(newestFirst[at]?.key ?? '') ?? 0
    for (let at = start - 1; at >= 0; at--) places.set(newestFirst[at]?.key ?? '', placeAt(at + 1) + 1)
    newestFirst.forEach(({ key }, at) => {
      // Messages that have moved get a new position.
      const isInOrder = places.has(key) && (at === 0 || placeAt(at) <= placeAt(at - 1))
      if (!isInOrder) places.set(key, at === 0 ? 0 : placeAt(at - 1) - 1)
    })
  }

  return (newestFirst: ChatMessage[]): Pack[] => {
    count(newestFirst)
    const known = new Map(packs.map((pack) => [pack.key, pack]))
    const made: Pack[] = []
    for (const message of newestFirst.toReversed()) {
      const key = Math.floor((places.get(message.key) ?? 0) / PACK_SIZE)
      const last = made.at(-1)
      if (last?.key === key) last.messages.push(message)
      else made.push({ key, messages: [message], older: last?.messages.at(-1) })
    }
    packs = made.map((pack) => {
      const before = known.get(pack.key)
      const isSame =
        before?.older === pack.older &&
        before?.messages.length === pack.messages.length &&
        before.messages.every((message, at) => message === pack.messages[at])
      return before && isSame ? before : pack
    })
    return packs
  }
}
