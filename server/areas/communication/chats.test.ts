// @vitest-environment node
import { afterAll, expect, test } from 'vitest'
import { startServer } from '../..'
import { newAccount, phoneOf } from '../../people'
import { request } from '../../request.fixture'
import { partnersOf } from '../partner/partners'
import { simulateReferral } from '../partner/referrals'
import { CUSTOMER, STAFF, STORE, type Party } from './chats'
import { chatsOf } from './conversations'

const server = await startServer()
const { world } = server
const chats = chatsOf(world)
const boss = world.requireAccount(phoneOf.boss)
afterAll(() => server.close())

const call = async <Data>(method: string, path: string, body?: object) =>
  (await request<Data>(server, boss, `communication/${path}`, body, method)).data

test('pinned conversations come first, and a removed one returns with the next message', async () => {
  const names = async () =>
    (await call<{ list: { contacts_name: string }[] }>('GET', 'getChatList')).list.map((row) => row.contacts_name)
  expect((await names()).slice(0, 4)).toEqual(['系统通知', '青石桥车行', '何文舟', '孙佳宁'])

  await call('PUT', 'chatListSetTop', { contactID: 62, contactType: CUSTOMER, setTop: 1 })
  await call('DELETE', `delChatList?contactsID=61&contactsType=${CUSTOMER}`)
  expect((await names()).slice(0, 4)).toEqual(['系统通知', '青石桥车行', '赵启明', '孙佳宁'])

  const body = { msg_type: 'text', content: '我到门口了' }
  chats.write({ id: 61, type: CUSTOMER }, { id: boss.id, type: STAFF }, body)
  expect((await names())[1]).toBe('何文舟')
})

test('the boss of a store receives its messages and marks them as read', () => {
  const store = { id: world.stores.find(({ name }) => name === '青石桥车行')?.id ?? 0, type: STORE }
  const [self, dealer] = [boss, world.requireAccount(phoneOf.dealer)].map(({ id }) => ({ id, type: STAFF })) as [
    Party,
    Party,
  ]
  chats.write(self, store, { msg_type: 'text', content: '现车还在' })
  expect(chats.conversation(dealer.id, self).unread).toBe(1)
  expect(chats.conversation(dealer.id, self).messages.at(-1)?.content).toBe('现车还在')
  chats.read(dealer, self)
  expect(chats.conversation(self.id, store).messages.at(-1)?.is_read).toBe(1)
})

test('an account changes its own phrases only', async () => {
  const list = () => call<{ id: number; content: string; type: number }[]>('GET', 'getCommonWordsList')
  const [given] = await list()
  await call('PUT', 'editCommonWord', { word_id: given?.id, content: '改掉' })
  await call('POST', 'addCommonWord', { content: '马上到' })
  const own = (await list()).at(-1)
  expect([(await list())[0], own]).toEqual([given, { id: own?.id, content: '马上到', type: 2 }])
  await call('DELETE', `delCommonWord?word_id=${own?.id}`)
  expect((await list()).at(-1)?.type).toBe(1)
})

test('the staff of all other stores can be contacted, including new employees and changed phone numbers', async () => {
  Object.assign(world.requireAccount(phoneOf.dealer), { phone: '13911110051' })
  const { shop_id } = world.requireAccount(phoneOf.otherDealer)
  world.accounts.push({ ...newAccount(world, '13911110052'), name: '温宁', shop_id })
  const { list } = await call<{ list: Record<string, { contacts_name: string }[]> }>('GET', 'addressList')
  const { data } = await request<Record<string, { name: string }[]>>(server, boss, 'batchsend/contactList')
  const dealers = list.dealer?.map(({ contacts_name }) => contacts_name)
  const peers = data.peer?.map(({ name }) => name)
  for (const names of [dealers, peers]) {
    expect(names).toEqual(expect.arrayContaining(['吴小满', '方立秋', '温宁']))
    expect(names).not.toContain('陈一诺')
  }
  expect(list.resource?.map(({ contacts_name }) => contacts_name)).toEqual(['许望舟', '沈青禾'])
})

test('a chat shows the name of a customer who has just joined the customers’ app', async () => {
  const partner = partnersOf(world).find(({ sub_account_id }) => sub_account_id === boss.id)
  if (partner) simulateReferral(world, partner, '甄友谊', '13911112222')
  const { list } = await call<{ list: { user: { contacts_id: number }[] } }>('GET', 'addressList?keyword=甄友谊')
  expect(list.user).toHaveLength(1)
  const chat = `chatInfo?contacts_id=${list.user[0]?.contacts_id}&contacts_type=${CUSTOMER}`
  expect(await call('GET', chat)).toMatchObject({ username: '甄友谊' })
})
