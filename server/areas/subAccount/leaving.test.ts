// @vitest-environment node
import { expect, test } from 'vitest'
import { startServer } from '../../index'
import { phoneOf } from '../../people'
import { request } from '../../request.fixture'
import { createStates } from '../../state'
import { cardVisitsOf } from '../card/visits'
import { CUSTOMER, NOTICES, STAFF, type Party } from '../communication/chats'
import { chatsOf } from '../communication/conversations'
import { feedbackOf } from '../home/feedback'
import { collectionsOf } from '../resource/publishing'
import { changesOf } from '../riskManagement/grades'
import { posterViewsOf } from '../shop/posters'
import { scriptsOf } from '../speechcraft/sample'
import { favouriteUsedCarsOf } from '../usedcar/detail'
import { addApplication } from './applications'
import { transferAll } from './transfers'

/** Personal records and records of past work, which aren't transferred. */
const personal = [cardVisitsOf, changesOf, collectionsOf, favouriteUsedCarsOf, feedbackOf, posterViewsOf, scriptsOf]
const isOwnApplication = (row: object) =>
  'type' in row && ['permission_application', 'staff_register'].includes(String(row.type))

/** All records of an area, whether in arrays, maps or objects. */
function recordsIn(state: unknown): object[] {
  if (Array.isArray(state)) return state.filter((row) => typeof row === 'object')
  if (state instanceof Map) return [...state.values()].flatMap(recordsIn)
  return state && typeof state === 'object' ? Object.values(state).flatMap(recordsIn) : []
}

test('after a handover, no record of any area belongs to the former owner', async () => {
  const server = await startServer()
  const { world } = server
  const [boss, manager, seller, dealer] = [
    phoneOf.boss,
    phoneOf.manager,
    phoneOf.salesperson,
    phoneOf.providerStaff,
  ].map((phone) => world.requireAccount(phone))
  if (!boss || !manager || !seller || !dealer) throw new Error('No such account')
  const { id: sub_account_id, shop_id } = seller
  addApplication(world, { type: 'guarantee_pay', relation_id: 1, sub_account_id, shop_id })

  const successors = [
    [boss, manager],
    [manager, boss],
    [seller, boss],
    [dealer, world.requireAccount(phoneOf.provider)],
  ] as const
  for (const [leaver, successor] of successors) {
    transferAll(world, leaver, successor)
    const left = createStates(world)
      .filter((state) => !personal.some((of) => of(world) === state))
      .flatMap(recordsIn)
      .filter((row) => !isOwnApplication(row))
      .flatMap((row) => Object.entries(row).map(([key, value]) => ({ key, value, row })))
      .filter(({ key, value }) => value === leaver.id && /(^|_)(account_id|owner|owner_id)$/.test(key))
    expect(left, 'Their area registers them by registerTransferable, or they are personal').toEqual([])
  }
  await server.close()
})

test('a successor gets one notice, and becomes the applicant of pending requests', async () => {
  const server = await startServer()
  const { world } = server
  const [boss, leaver, successor] = [phoneOf.boss, phoneOf.salesperson, phoneOf.manager].map((phone) =>
    world.requireAccount(phone),
  )
  if (!boss || !leaver || !successor) throw new Error('No such account')
  const noticeCount = () =>
    chatsOf(world).conversation(successor.id, { id: 0, type: NOTICES }, 'system').messages.length
  const before = noticeCount()
  await request(server, boss, 'subAccount/batchTransferV2', { originalAccountID: leaver.id, accountID: successor.id })
  expect(noticeCount()).toBe(before + 1)
  type Request = { type: string; content: string }
  const { data } = await request<{ data: Request[] }>(server, boss, 'toDoList/managerList?status=0&page=1&limit=50')
  expect(data.data.find(({ type }) => type === 'user_order_audit')?.content).toMatch(RegExp(`^${successor.name}为`))
  await server.close()
})

test('chats with a former employee continue with the successor, including their history', async () => {
  const server = await startServer()
  const { world } = server
  const chats = chatsOf(world)
  const party = (phone: string): Party => ({ id: world.requireAccount(phone).id, type: STAFF })
  const [leaver, successor, dealer] = [party(phoneOf.salesperson), party(phoneOf.manager), party(phoneOf.otherDealer)]
  const customer = { id: 61, type: CUSTOMER }
  const write = (from: Party, to: Party, content: string) => chats.write(from, to, { msg_type: 'text', content })
  write(dealer, successor, '您好')
  write(dealer, leaver, '行川还在吗？')
  write(leaver, dealer, '在的')
  write(customer, leaver, '我到门口了')
  write(successor, leaver, '中午一起吃饭？')

  transferAll(world, world.requireAccount(phoneOf.salesperson), world.requireAccount(phoneOf.manager))
  const messagesOf = (whose: Party, partner: Party) =>
    chats.conversation(whose.id, partner).messages.map(({ sender_id, content }) => [sender_id, content])
  const talk = [
    [dealer.id, '您好'],
    [dealer.id, '行川还在吗？'],
    [successor.id, '在的'],
  ]
  expect([messagesOf(successor, dealer), messagesOf(dealer, successor)]).toEqual([talk, talk])
  expect(chats.conversation(successor.id, customer)).toMatchObject({ unread: 1, messages: [{ content: '我到门口了' }] })
  expect([messagesOf(leaver, dealer), messagesOf(dealer, leaver)]).toEqual([[], []])
  expect(messagesOf(leaver, successor)).toEqual([[successor.id, '中午一起吃饭？']])

  // The dealer's phone still shows the chat with the former employee.
  world.requireAccount(phoneOf.salesperson).shop_id = 0
  write(dealer, leaver, '那我下午过来')
  expect(messagesOf(successor, dealer).at(-1)).toEqual([dealer.id, '那我下午过来'])
  await server.close()
})
