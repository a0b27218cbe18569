import type { ChatMessage } from '@/model/chat'

/** Messages that are drawn together, oldest first. */
export interface Pack {
  key: number
  messages: ChatMessage[]
  /** The last one before them. */
  older?: ChatMessage
}

const SIZE = 8

/**
 * Parts a chat into packs that stay as they are while it grows at both ends, so that a message more costs the same in a
 * long chat as in a short one.
 */
export function packer() {
  /** Messages are counted from the first one seen: later ones upwards, older ones downwards. */
  const places = new Map<string, number>()
  let packs: Pack[] = []

  function count(newestFirst: ChatMessage[]) {
    const start = newestFirst.findIndex(({ key }) => places.has(key))
    if (start < 0) places.clear()
    const placeAt = (at: number) => places.get(newestFirst[at]?.key ?? '') ?? 0
    for (let at = start - 1; at >= 0; at--) places.set(newestFirst[at]?.key ?? '', placeAt(at + 1) + 1)
    newestFirst.forEach(({ key }, at) => {
      // What moved in the list is counted anew.
      const isInOrder = places.has(key) && (at === 0 || placeAt(at) <= placeAt(at - 1))
      if (!isInOrder) places.set(key, at === 0 ? 0 : placeAt(at - 1) - 1)
    })
  }

  return (newestFirst: ChatMessage[]): Pack[] => {
    count(newestFirst)
    const known = new Map(packs.map((pack) => [pack.key, pack]))
    const made: Pack[] = []
    for (const message of newestFirst.toReversed()) {
      const key = Math.floor((places.get(message.key) ?? 0) / SIZE)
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
