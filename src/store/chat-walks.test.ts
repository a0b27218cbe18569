import { expect, test, vi } from 'vitest'
import { relaunch } from '@/runtime/pages'
import { utf16toEntities } from '@/utils/emoji'
import {
  boss,
  chats,
  customer,
  enter,
  HOME,
  startAnew,
  store as shop,
  target,
  useMessage,
  useSocket,
  write,
} from './chat.fixture'

/** Seeded random numbers, so that a failing walk can be replayed. */
function dice(seed: number) {
  let at = seed * 7919
  return (sides: number) => {
    at = (at * 1103515245 + 12345) % 2147483648
    return Math.floor((at / 2147483648) * sides)
  }
}

/** Advances the network and the fake clock in turns. */
async function pass(ms = 0) {
  for (let step = 0; step < 8; step++) {
    await new Promise((done) => setImmediate(done))
    await vi.advanceTimersByTimeAsync(ms / 8)
  }
}

interface Said {
  content: string
  ext?: unknown
}
/** Identifies pictures by their URL; all texts count as one, since they repeat. */
const thingIn = ({ ext }: Said) => /picture [\d.]+/.exec(JSON.stringify(ext ?? ''))?.[0] ?? 'words'

/**
 * Sends texts and pictures in two chats while connections break, time passes and the app restarts. Returns the messages
 * that are missing, duplicated or wrongly marked.
 */
async function walk(seed: number) {
  const roll = dice(seed)
  for (const partner of [customer, shop]) chats.conversation(boss.id, partner).messages.length = 0
  const said = new Map([customer, shop].map((partner) => [partner, [] as string[]]))
  let here = customer
  const go = async (partner = here) => {
    here = partner
    await useMessage().intoChatRoom(target(partner))
    useSocket().setInChatRoom(true)
  }
  const say = (what: string) => {
    said.get(here)?.push(what)
    useSocket().writeMessage(
      what === 'words'
        ? { msg_type: 'text', content: '好的 👍 & 明天' }
        : { msg_type: 'image', content: '[图片]', ext: { url: what } },
    )
  }
  await enter(customer)
  for (let step = 0; step < 25; step++) {
    const what = roll(12)
    if (what < 3) say(`picture ${step}`)
    else if (what < 6) say('words')
    else if (what === 6) write(here, boss, `partner ${step}`)
    else if (what === 7) chats.connectionsOf(boss.id)[0]?.cut((['silent', 'drop', 'close'] as const)[roll(3)] ?? 'drop')
    else if (what === 8) await go(here === customer ? shop : customer)
    else if (what === 9) {
      await pass()
      startAnew()
      await relaunch(HOME)
      await go()
    } else await pass([300, 3000, 12_000, 40_000][roll(4)])
    if (roll(3) === 0) await pass()
  }
  // Two attempts to reconnect.
  for (const _chance of [1, 2]) {
    useSocket().initWs()
    await pass(45_000)
  }

  const errors: string[] = []
  for (const [partner, things] of said) {
    await go(partner)
    await pass(200)
    const own = useSocket().chatListData.filter(({ sender_id, sender_type }) => isBoss({ sender_id, sender_type }))
    const held = chats.conversation(boss.id, partner).messages.filter(isBoss)
    for (const thing of new Set(things)) {
      const count = (list: Said[]) => list.filter((one) => thingIn(one) === thing).length
      const [wanted, shown, arrived] = [things.filter((one) => one === thing).length, count(own), count(held)]
      const marked = count(own.filter(({ send_fail }) => send_fail))
      if (shown !== wanted || marked !== wanted - arrived)
        errors.push(`${seed} ${thing}: said ${wanted}, arrived ${arrived}, shown ${shown}, marked ${marked}`)
    }
  }
  return errors
}
const isBoss = ({ sender_id, sender_type }: { sender_id: unknown; sender_type: unknown }) =>
  Number(sender_id) === boss.id && Number(sender_type) === boss.type

// Some servers store special characters as HTML entities.
const store = chats.write.bind(chats)
chats.write = (from, to, words, at) =>
  store(from, to, { ...words, content: utf16toEntities(words.content).replace(/&/g, '&amp;') }, at)

const walks = Array.from({ length: Number(process.env.WALKS ?? 24) }, (_, seed) => seed + 1)
test.each(walks)('walk %i shows each message once and marks lost ones', async (seed) => {
  expect(await walk(seed)).toEqual([])
})
