import { chatsOf } from '../../../../server/areas/communication/conversations'
import { STAFF } from '../../../../src/model/chat'
import type { Dealer } from '../dealer'
import { poll, wait } from '../random'
import { newText, type Action } from './action'

const ROOM = '/pages/marketing/chatRoom/chatRoom'
const CHATS = '/pages/tabBar/message/message'
const isInRoom = async ({ route }: Dealer) => (await route()) === ROOM

async function openChat(dealer: Dealer, { account }: Dealer) {
  if (await isInRoom(dealer)) return true
  await dealer.go(CHATS)
  return (await dealer.tap(account.name, { ms: 8000 })) && poll(() => isInRoom(dealer), 12_000)
}

const field = ({ screen }: Dealer) => screen.locator('.page:not(.hidden) textarea')
const typedIn = (dealer: Dealer) =>
  field(dealer)
    .inputValue({ timeout: 1000 })
    .catch(() => undefined)

/** Sometimes interrupts the chat connection, or restarts the app. */
async function disturb({ world, account, random, connection, note, restart }: Dealer) {
  const cut = (how: 'drop' | 'close' | 'silent') => {
    note(`~ chat connection: ${how}`)
    for (const chatConnection of chatsOf(world).connectionsOf(account.id)) chatConnection.cut(how)
  }
  const luck = random()
  if (luck < 0.12) return cut('drop')
  if (luck < 0.2) return cut('close')
  if (luck < 0.28) return cut('silent')
  if (luck < 0.36) {
    connection.receivesChat = false
    setTimeout(() => {
      connection.receivesChat = true
      cut('drop')
    }, 1500)
  } else if (luck < 0.42) await restart()
}

interface SentMessage {
  from: Dealer
  to: Dealer
  text: string
}
/** Messages that the dealers of a walk have sent to each other. */
const sentMessages = new WeakMap<object, SentMessage[]>()
const sentMessagesIn = ({ world }: Dealer) => {
  const all = sentMessages.get(world) ?? []
  sentMessages.set(world, all)
  return all
}

export const chat: Action = async (dealer, partner) => {
  if (!(await openChat(dealer, partner))) return
  const times = 2 + Math.floor(dealer.random() * 4)
  for (let time = 0; time < times; time++) {
    await disturb(dealer)
    const text = newText()
    if (!(await dealer.type('输入消息', `${text}${dealer.random() < 0.2 ? '👍' : ''}`))) break
    if (!(await typedIn(dealer))?.startsWith(text)) continue
    if (await dealer.tap('发送', { ms: 1500 })) {
      await wait(200)
      // A tap too soon after the last one is ignored, and the text stays in its field.
      if ((await typedIn(dealer)) === '') sentMessagesIn(dealer).push({ from: dealer, to: partner, text })
    }
    await wait(300 + dealer.random() * 1500)
    if (dealer.random() < 0.3) await dealer.tap('重新发送', { ms: 200 })
  }
  if (dealer.random() < 0.5) await dealer.back()
}

async function checkUnread(dealer: Dealer) {
  await dealer.go(CHATS)
  await dealer.waitForIdle()
  await wait(1500)
  const chats = chatsOf(dealer.world).list(dealer.account.id)
  const unread = chats.reduce((sum, { unread, removed }) => sum + (removed ? 0 : unread), 0)
  const shown = /^消息(?:\((\d+)\))?/.exec(await dealer.text())
  if (shown && Number(shown[1] ?? 0) !== unread)
    await dealer.reportError('chat', `unread: ${shown[1] ?? 0} on the phone, ${unread} on the server`)
}

/** Checks that each message has arrived once or is marked as unsent, and that both phones show the same order. */
export async function checkChats(one: Dealer, other: Dealer) {
  const all = sentMessagesIn(one)
  if (all.length === 0) return
  const both = [one, other]
  await Promise.all(both.map(checkUnread))
  const rows = new Map<Dealer, string[]>()
  await Promise.all(both.map((dealer) => dealer.restart()))
  for (const dealer of both) {
    if (!(await openChat(dealer, dealer === one ? other : one)))
      return dealer.reportError('chat', 'it does not open on a good connection')
  }
  await wait(3000)
  for (const dealer of both) {
    const texts = await dealer.screen.locator('.page:not(.hidden) .message-row').allInnerTexts()
    rows.set(dealer, texts)
  }
  const shownTo = (dealer: Dealer, text: string) => (rows.get(dealer) ?? []).filter((row) => row.includes(text))

  for (const { from, to, text } of all) {
    const { messages } = chatsOf(from.world).conversation(to.account.id, { id: from.account.id, type: STAFF })
    const arrived = messages.filter(({ content }) => content.includes(text)).length
    // Messages older than a page aren't shown.
    if (arrived === 1 && messages.findIndex(({ content }) => content.includes(text)) < messages.length - 18) continue
    const [own, others] = [shownTo(from, text), shownTo(to, text)]
    const isMarked = own.some((row) => row.includes('未发送'))
    const isRight = own.length === 1 && arrived === (isMarked ? 0 : 1) && others.length === arrived
    if (isRight) continue
    const mark = isMarked ? ' as unsent' : ''
    await from.reportError(
      'chat',
      `${text} shown ${own.length} times${mark}, arrived ${arrived} times, ${others.length} seen`,
    )
  }

  for (const { from, to } of [all.find(({ from }) => from === one), all.find(({ from }) => from === other)].filter(
    (first) => first !== undefined,
  )) {
    const texts = all.filter((message) => message.from === from).map(({ text }) => text)
    const orderOn = (dealer: Dealer) =>
      (rows.get(dealer) ?? []).flatMap((row) =>
        row.includes('未发送') ? [] : (texts.find((text) => row.includes(text)) ?? []),
      )
    const [own, others] = [orderOn(from), orderOn(to)]
    if (own.length === others.length && own.join() !== others.join())
      await from.reportError('chat', `another order: ${own.join(' ')} here, ${others.join(' ')} there`)
  }
}
