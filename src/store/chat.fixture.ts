import { createPinia, disposePinia, setActivePinia, type Pinia } from 'pinia'
import { afterAll, afterEach, beforeEach, expect, vi } from 'vitest'
import { routes } from '@/config/routes'
import { firstTabs } from '@/config/tabs'
import { storage } from '@/runtime/device'
import { relaunch, setRoutes, setTabBar } from '@/runtime/pages'
import { startServer } from '../../server'
import { CUSTOMER, STAFF, STORE, type Party } from '../../server/areas/communication/chats'
import { chatsOf } from '../../server/areas/communication/conversations'
import { phoneOf } from '../../server/people'

/** A signed-in app with its own back end, for the chat tests. */
export const HOME = '/pages/main/message/message'
export const BOSS = phoneOf.boss

const server = await startServer()
export const { world } = server
export const chats = chatsOf(world)
vi.stubEnv('VITE_API_SERVER', server.url)
export const { useJuser, useMessage, useSocket } = await import('.')

export const boss: Party = { id: world.account(BOSS)?.id ?? 0, type: STAFF }
/** A customer with the same id as the signed-in account. */
export const customer: Party = { id: boss.id, type: CUSTOMER }
/** A store with a long history. */
export const store: Party = { id: world.stores.find(({ name }) => name === '青石桥车行')?.id ?? 0, type: STORE }

export const target = ({ id, type }: Party) => ({ contacts_id: id, contacts_type: type })
export const write = (from: Party, to: Party, content: string) => chats.write(from, to, { msg_type: 'text', content })

let pinia: Pinia

/** Restarts the app with its stored data. */
export function startAnew() {
  useSocket().closeWs()
  disposePinia(pinia)
  setActivePinia((pinia = createPinia()))
}

export async function signIn(phone = BOSS) {
  const account = world.account(phone)
  if (!account) throw new Error('No such sample account')
  useJuser().setJtoken(world.signIn(account))
  await useJuser().JupdateUserInfo()
  await useMessage().queryMsgList()
  await vi.advanceTimersByTimeAsync(0)
}

export async function enter(partner: Party) {
  await useMessage().intoChatRoom(target(partner))
  useSocket().setInChatRoom(true)
  await vi.waitFor(() => expect(useSocket().IsOpen).toBe(true))
}

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  setRoutes({ routes, views: {}, entry: HOME, missing: () => Promise.resolve({ default: {} }) })
  setTabBar(firstTabs, '')
  storage.clear()
  storage.set('clientIMEI', '1700000000abcdefghij')
  setActivePinia((pinia = createPinia()))
  await relaunch(HOME)
  await signIn()
})
afterEach(() => {
  useSocket().closeWs()
  disposePinia(pinia)
  vi.useRealTimers()
})
afterAll(() => server.close())
