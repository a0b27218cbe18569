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
  const positions = new Map<string, number>()
  let packs: Pack[] = []

  function updatePositions(newestFirst: ChatMessage[]) {
    const start = newestFirst.findIndex(({ key }) => positions.has(key))
    if (start < 0) positions.clear()
    const positionAt = (index: number) => positions.get(newestFirst[index]?.key ?? '') ?? 0
    for (let index = start - 1; index >= 0; index--)
      positions.set(newestFirst[index]?.key ?? '', positionAt(index + 1) + 1)
    newestFirst.forEach(({ key }, index) => {
      // Messages that have moved get a new position.
      const isInOrder = positions.has(key) && (index === 0 || positionAt(index) <= positionAt(index - 1))
      if (!isInOrder) positions.set(key, index === 0 ? 0 : positionAt(index - 1) - 1)
    })
  }

  return (newestFirst: ChatMessage[]): Pack[] => {
    updatePositions(newestFirst)
    const known = new Map(packs.map((pack) => [pack.key, pack]))
    const regrouped: Pack[] = []
    for (const message of newestFirst.toReversed()) {
      const key = Math.floor((positions.get(message.key) ?? 0) / PACK_SIZE)
      const last = regrouped.at(-1)
      if (last?.key === key) last.messages.push(message)
      else regrouped.push({ key, messages: [message], older: last?.messages.at(-1) })
    }
    packs = regrouped.map((pack) => {
      const previous = known.get(pack.key)
      const isSame =
        previous?.older === pack.older &&
        previous?.messages.length === pack.messages.length &&
        previous.messages.every((message, index) => message === pack.messages[index])
      return previous && isSame ? previous : pack
    })
    return packs
  }
}
