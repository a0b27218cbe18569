import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { newMessage } from '@/model/chat'
import { storage } from '@/runtime/device'
import { currentRoute, goBack, pageStack, tabBar } from '@/runtime/pages'
import { modals, notice } from '@/runtime/ui/feedback'
import { CUSTOMER, STAFF } from '../../server/areas/communication/chats'
import { phoneOf } from '../../server/people'
import {
  BOSS,
  boss,
  chats,
  customer,
  enter,
  HOME,
  signIn,
  startAnew,
  store,
  target,
  useJuser,
  useMessage,
  useSocket,
  world,
  write,
} from './chat.fixture'

const CHAT_ROOM = '/pages/marketing/chatRoom/chatRoom'

const shown = () => useSocket().chatListData.map(({ content }) => content)
const badges = () => tabBar.items.map(({ badge }) => badge)
const HISTORY = '/apishop/communication/getChatRecode'

test("a chat shows only its partner's messages", async () => {
  await enter(customer)
  write({ id: customer.id + 1, type: CUSTOMER }, boss, 'another customer')
  write(boss, customer, 'our own words from another phone')
  write(customer, boss, '在吗&#128077;')
  await vi.waitFor(() => expect(shown()[0]).toBe('在吗👍'))
  expect(shown()[1]).toBe('[语音]')

  await vi.advanceTimersByTimeAsync(1000)
  await vi.waitFor(() => expect(chats.conversation(boss.id, customer).unread).toBe(0))

  await enter({ id: 61, type: CUSTOMER })
  write({ id: 61, type: STAFF }, boss, 'a colleague with the same number')
  write({ id: 61, type: CUSTOMER }, boss, 'here')
  await vi.waitFor(() => expect(shown()[0]).toBe('here'))
  expect(shown()[1]).toBe('合同收到了，下午三点过去提车')
})

test('read receipts apply to the open chat only', async () => {
  await enter(customer)
  chats.read({ id: 61, type: CUSTOMER }, boss)
  write(customer, boss, 'later')
  await vi.waitFor(() => expect(shown()[0]).toBe('later'))
  expect(useSocket().oppositeInChatRoom).toBe(false)
  chats.read(customer, boss)
  await vi.waitFor(() => expect(useSocket().oppositeInChatRoom).toBe(true))
  useSocket().updateChatObj(target(customer))
  expect(useSocket().oppositeInChatRoom).toBe(true)
  useSocket().updateChatObj(target(store))
  expect(useSocket().oppositeInChatRoom).toBe(false)

  await enter(customer)
  chats.read(customer, boss)
  await vi.waitFor(() => expect(useSocket().oppositeInChatRoom).toBe(true))
  goBack()
  await enter(customer)
  expect(useSocket().oppositeInChatRoom).toBe(false)

  say('read')
  await allConfirmed()
  chats.read(customer, boss)
  await vi.waitFor(() => expect(useSocket().oppositeInChatRoom).toBe(true))
  say('not yet')
  expect(useSocket().oppositeInChatRoom).toBe(false)
  expect(
    useSocket()
      .chatListData.slice(0, 2)
      .map(({ is_read }) => is_read),
  ).toEqual([0, 1])
})

test('older messages load page by page, without gaps or duplicates', async () => {
  await enter(store)
  const { updateChatRoomList } = useSocket()
  write(store, boss, 'new')
  await vi.waitFor(() => expect(shown()[0]).toBe('new'))
  world.answerNext(HISTORY, { code: 1, message: '稍后再试' })
  expect(await updateChatRoomList(true)).toBe(false)
  await Promise.all([updateChatRoomList(true), updateChatRoomList(true)])
  await updateChatRoomList(true)
  const all = chats.conversation(boss.id, store).messages.map(({ content }) => content)
  expect(shown()).toEqual(all.reverse().slice(0, 60))
  expect(new Set(useSocket().chatListData.map(({ key }) => key)).size).toBe(60)
})

test("messages of the previous chat don't appear in the next one", async () => {
  world.answerNext(HISTORY, { delay: 80 })
  const { intoChatRoom } = useMessage()
  await Promise.all([intoChatRoom(target(store)), intoChatRoom(target(customer)), intoChatRoom(target(customer))])
  expect(shown()[0]).not.toContain('行川')
  expect(useSocket().leftInfo.username).toBe('孙佳宁')
  await intoChatRoom(target({ id: 61, type: CUSTOMER }))
  expect(pageStack().map(({ route }) => route)).toEqual([HOME, CHAT_ROOM])
})

test('a message that arrives while the chat opens appears once', async () => {
  await enter(store)
  useSocket().setInChatRoom(false)
  // The history was requested before the message and arrives after it.
  world.answerNext(HISTORY, { delay: 80, data: { info: {}, list: { data: [] } } })
  const opening = useMessage().intoChatRoom(target(customer))
  write(customer, boss, 'quick')
  await opening
  expect(shown()).toEqual(['quick'])
  const { id: sender_id, type: sender_type } = customer
  for (const content of ['twice', 'twice', 'last']) {
    const id = content === 'last' ? 9002 : 9001
    for (const connection of chats.connectionsOf(boss.id)) {
      connection.send('message', { type: 'message', msg_type: 'text', id, content, sender_id, sender_type })
    }
  }
  await vi.waitFor(() => expect(shown().slice(0, 3)).toEqual(['last', 'twice', 'quick']))
})

test('opening a notice cancels a chat that is loading', async () => {
  const letGo = world.holdNext(HISTORY)
  const entering = useMessage().intoChatRoom(target(customer))
  useSocket().updateChatObj({ contacts_id: 3, contacts_type: 99 })
  letGo()
  await entering
  expect([notice.value?.title, currentRoute()]).toEqual([undefined, HOME])
})

test("a chat that fails to load isn't opened", async () => {
  world.answerNext(HISTORY, { status: 502 })
  await useMessage().intoChatRoom(target(customer))
  expect([notice.value?.title, currentRoute()]).toEqual(['请检查网络后重试', HOME])
})

test('a voice message goes to the chat it was recorded in; a fast clock duplicates nothing', async () => {
  await enter(customer)
  const said = useSocket().chatObj
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 300_000)
  say('five minutes ahead')
  await enter(store)
  await useSocket().writeFile({ msg_type: 'audio', content: '[语音]', ext: { time: 55 }, file: 'blob:gone' }, said)
  expect(shown()).not.toContain('[语音]')
  await enter(customer)
  vi.restoreAllMocks()
  expect(sayings().slice(0, 2)).toEqual(['[语音] failed', 'five minutes ahead'])
  expect(shown().filter((text) => text === 'five minutes ahead')).toHaveLength(1)
})

test('resends the tapped one of two messages that failed in the same second', async () => {
  await enter(customer)
  const socket = useSocket()
  const own = (content: string) =>
    newMessage({ content, sender_id: boss.id, sender_type: STAFF, receiver_id: customer.id, send_fail: true })
  const [first, second] = [own('first'), own('second 👍')]
  for (const message of [first, second]) socket.unshiftChatRoomList(message)
  const marks = () => socket.chatListData.slice(0, 2).map(({ content, send_fail }) => [content, send_fail])

  socket.sendAgainMsg(first)
  expect(marks()).toEqual([
    ['first', false],
    ['second 👍', true],
  ])
  await vi.waitFor(() => expect(chats.conversation(boss.id, customer).messages.at(-1)?.content).toBe('first'))

  socket.closeWs()
  socket.sendAgainMsg(second)
  expect(marks()).toEqual([
    ['first', false],
    ['second 👍', true],
  ])
  await vi.waitFor(() => expect(socket.IsOpen).toBe(true))
  socket.sendAgainMsg(second)
  await vi.waitFor(() => expect(chats.conversation(boss.id, customer).messages.at(-1)?.content).toBe('second 👍'))
})

const sayings = () =>
  useSocket()
    .chatListData.slice(0, 3)
    .map(({ content, send_fail }) => (send_fail ? `${content} failed` : content))
const say = (content: string) => useSocket().writeMessage({ msg_type: 'text', content })
const allConfirmed = () =>
  vi.waitFor(() => expect(useSocket().chatListData.some(({ isUnsure }) => isUnsure)).toBe(false))

test('a lost connection marks unconfirmed messages, reconnecting loads missed ones', async () => {
  await enter(customer)
  const socket = useSocket()
  say('arrived')
  await allConfirmed()
  const [connection] = chats.connectionsOf(boss.id)
  connection?.cut('silent')
  expect(say('lost')).toBe(true)
  connection?.cut('drop')
  await vi.waitFor(() => expect(socket.IsOpen).toBe(false))
  expect(sayings().slice(0, 2)).toEqual(['lost failed', 'arrived'])

  write(customer, boss, 'are you there?')
  await vi.advanceTimersByTimeAsync(5000)
  await vi.waitFor(() => expect(sayings()).toEqual(['are you there?', 'lost failed', 'arrived']))
  await vi.waitFor(() => expect(useMessage().msgList.some(({ content }) => content === 'are you there?')).toBe(true))
  await vi.waitFor(() => expect(chats.conversation(boss.id, customer).unread).toBe(0))
})

test('reconnecting unmarks messages that had arrived, and keeps lost ones marked', async () => {
  await enter(customer)
  const [connection] = chats.connectionsOf(boss.id)
  connection?.cut('silent')
  for (const text of ['through 👍', 'lost']) say(text)
  write(boss, customer, 'through &#128077;')
  connection?.cut('drop')
  await vi.waitFor(() => expect(sayings().slice(0, 2)).toEqual(['lost failed', 'through 👍 failed']))
  await vi.advanceTimersByTimeAsync(5000)
  await vi.waitFor(() => expect(sayings().slice(0, 2)).toEqual(['lost failed', 'through 👍']))

  await enter(store)
  expect(sayings()).not.toContain('lost failed')
  await enter(customer)
  expect(sayings().slice(0, 2)).toEqual(['lost failed', 'through 👍'])
})

test('lost messages are marked in a chat that was left before the disconnect', async () => {
  await enter(customer)
  const [connection] = chats.connectionsOf(boss.id)
  connection?.cut('silent')
  for (const text of ['through', 'lost']) say(text)
  await enter(store)
  write(boss, customer, 'through')
  connection?.cut('drop')
  await vi.waitFor(() => expect(useSocket().IsOpen).toBe(false))
  await enter(customer)
  expect(sayings().slice(0, 2)).toEqual(['lost failed', 'through'])
})

test('an unconfirmed message is resent only if the history lacks it', async () => {
  await enter(customer)
  const socket = useSocket()
  const [connection] = chats.connectionsOf(boss.id)
  connection?.cut('silent')
  for (const text of ['swallowed', 'got there']) say(text)
  write(boss, customer, 'got there')
  const requestCount = () => world.requests.filter(({ path }) => path === HISTORY).length
  const before = requestCount()
  // Reconnects, but fails to load the history.
  world.answerNext(HISTORY, { status: 502 })
  connection?.cut('drop')
  await vi.waitFor(() => expect(socket.IsOpen).toBe(false))
  await vi.advanceTimersByTimeAsync(5000)
  await vi.waitFor(() => expect(socket.IsOpen).toBe(true))
  await vi.waitFor(() => expect(requestCount()).toBe(before + 1))

  const tap = (text: string) => {
    const message = socket.chatListData.find(({ content }) => content === text)
    return message && socket.sendAgainMsg(message)
  }
  const arrived = (text: string) =>
    chats.conversation(boss.id, customer).messages.filter(({ content }) => content === text).length
  const inDoubt = ['got there failed', 'swallowed failed']
  world.answerNext(HISTORY, { status: 502 })
  await tap('swallowed')
  expect([arrived('swallowed'), ...sayings().slice(0, 2)]).toEqual([0, ...inDoubt])

  const letGo = world.holdNext(HISTORY)
  const taps = ['got there', 'swallowed', 'swallowed'].map(tap)
  const leaving = enter(store)
  letGo()
  await Promise.all([...taps, leaving])
  expect([arrived('swallowed'), arrived('got there')]).toEqual([0, 1])
  await enter(customer)
  expect(sayings().slice(0, 2)).toEqual(['swallowed failed', 'got there'])

  await Promise.all(['swallowed', 'swallowed'].map(tap))
  await allConfirmed()
  expect([arrived('swallowed'), arrived('got there'), sayings()[0]]).toEqual([1, 1, 'swallowed'])
})

test("finds an unconfirmed message behind many newer ones, and doesn't resend it", async () => {
  await enter(store)
  const [connection] = chats.connectionsOf(boss.id)
  connection?.cut('silent')
  say('before the talk')
  write(boss, store, 'before the talk')
  for (let n = 1; n <= 45; n++) write(store, boss, `talk ${n}`)
  connection?.cut('drop')
  await vi.waitFor(() => expect(useSocket().IsOpen).toBe(false))
  await vi.advanceTimersByTimeAsync(5000)
  await vi.waitFor(() => expect(shown()).toContain('talk 45'))
  const [message] = useSocket().chatListData.filter(({ send_fail }) => send_fail)
  expect(message?.content).toBe('before the talk')
  if (message) await useSocket().sendAgainMsg(message)
  const isIt = (content: string) => content === 'before the talk'
  const arrived = chats.conversation(boss.id, store).messages.filter(({ content }) => isIt(content))
  expect([arrived.length, shown().filter(isIt).length, shown()[0]]).toEqual([1, 1, 'talk 45'])
})

test('a notice about the open chat keeps it open', async () => {
  await enter(customer)
  const [, room] = pageStack()
  await useMessage().intoChatRoom(target(customer))
  expect(pageStack()[1]).toBe(room)
})

test('unsent messages and drafts survive a restart, for the same account only', async () => {
  await enter(customer)
  useSocket().closeWs()
  say('waits 👍')
  useSocket().keepDraft(target(store), 'half a')
  await nextTick()
  startAnew()

  await enter(store)
  expect(sayings()).not.toContain('waits 👍 failed')
  await enter(customer)
  expect(sayings()[0]).toBe('waits 👍 failed')
  const [message] = useSocket().chatListData
  if (message) useSocket().sendAgainMsg(message)
  await allConfirmed()
  expect([storage.get('chatUnsent'), useSocket().draftFor(target(store))]).toEqual(['', 'half a'])

  useSocket().closeWs()
  say('waits too')
  for (const [phone, draft, first] of [
    [BOSS, 'half a', 'waits too failed'],
    [phoneOf.manager, '', undefined],
  ] as const) {
    useJuser().setJlogOut()
    await nextTick()
    await signIn(phone)
    await enter(customer)
    expect(useSocket().draftFor(target(store))).toBe(draft)
    expect(sayings().find((text) => text.startsWith('waits too'))).toBe(first)
  }
})

test('older messages load without a gap after a page of own messages', async () => {
  await enter(store)
  for (let n = 1; n <= 25; n++) say(`own ${n}`)
  await allConfirmed()
  await useSocket().updateChatRoomList(true)
  await useSocket().updateChatRoomList(true)
  const all = chats.conversation(boss.id, store).messages.map(({ content }) => content)
  expect(shown()).toEqual(all.reverse().slice(0, 80))
})

test('a flood of messages reloads the conversations twice', async () => {
  await enter(customer)
  await vi.advanceTimersByTimeAsync(5000)
  const requestCount = () => world.requests.filter(({ path }) => path.endsWith('getChatList')).length
  const before = requestCount()
  for (let n = 1; n <= 200; n++) write(customer, boss, `${n}`)
  await vi.waitFor(() => expect(shown()).toContain('200'))
  await vi.waitFor(() => expect(requestCount() - before).toBe(2))
  await vi.advanceTimersByTimeAsync(5000)
  expect(requestCount() - before).toBe(2)
})

test('connects once the account is loaded', async () => {
  const token = useJuser().Jtoken
  useJuser().setJlogOut()
  useJuser().setJtoken(token)
  useSocket().initWs()
  await vi.waitFor(() => expect(chats.connectionsOf(boss.id)).toHaveLength(1))
})

test('a logOut message signs out only the phone that it names', async () => {
  await enter(customer)
  const [connection] = chats.connectionsOf(boss.id)
  connection?.send('logOut', { imei: '1700000000zzzzzzzzzz', content: 'another phone' })
  write(customer, boss, 'still here')
  await vi.waitFor(() => expect(shown()[0]).toBe('still here'))

  chats.signOut(boss.id, '账号在其他设备登录')
  await vi.waitFor(() => expect(currentRoute()).toBe('/pages/main/JLogin/JLogin'))
  expect([useJuser().JisLogin, useSocket().IsOpen, modals.length]).toEqual([false, false, 0])
  await vi.advanceTimersByTimeAsync(1500)
  expect(modals[0]?.options).toMatchObject({ title: '温馨提示', content: '账号在其他设备登录', showCancel: false })
  expect(vi.getTimerCount()).toBe(0)
  modals[0]?.answer('confirm')
})

test("the unread count is shown on the account type's message tab, and cleared at sign-out", async () => {
  const sum = chats.list(boss.id).reduce((all, { unread }) => all + unread, 0)
  expect(badges()).toEqual([String(sum), '', '', '', ''])
  await enter(customer)
  useJuser().setJlogOut()
  expect([useMessage().msgList, shown(), useSocket().IsOpen, badges().join('')]).toEqual([[], [], false, ''])
  await signIn(phoneOf.provider)
  expect(badges()).toEqual(['', '', '1', '', ''])

  const list = [null, 'broken', { id: 7, contacts_name: '何文舟', unread_num: '3' }, { id: 8, unread_num: 4 }]
  world.answerNext('/apishop/communication/getChatList', { data: { list } })
  await useMessage().queryMsgList()
  expect(badges()[2]).toBe('7')
  await useMessage().readSocketMessage()
  expect(badges()[2]).toBe('')
})

test('a customer gets the same request at most three times a day', async () => {
  await enter(customer)
  const ask = () => useSocket().askPartner('service')
  expect([ask(), ask(), ask(), ask()]).toEqual([true, true, true, false])
  expect(modals.at(-1)?.options.content).toBe('为了保证用户不受信息打扰,请不要重复发起成为顾问')
  modals.length = 0
  expect(useSocket().askPartner('comment')).toBe(true)
  await enter({ id: 61, type: CUSTOMER })
  expect(ask()).toBe(true)
})
