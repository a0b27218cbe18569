// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest'
import { createWorld } from '../../create-world'
import { startServer, type RunningServer } from '../../index'
import { phoneOf } from '../../people'
import { request } from '../../request.fixture'
import { referrerOf, partnerNamedBy, partnersOf } from './partners'
import { customersBy } from './referrals'

const world = createWorld()
let server: RunningServer
beforeAll(async () => void (server = await startServer({ world })))
afterAll(() => server.close())
const [BOSS, MANAGER, SELLER] = [phoneOf.boss, phoneOf.manager, phoneOf.salesperson] as const

interface Row {
  id: number
  customer_recommend_count: number
  order_count: number
}

const call = (who: string, path: string, body?: object) =>
  request<{ data: Row[]; total: number; sub_total: number } & Record<string, number>>(server, who, path, body)

test('the counts of a partner match the lists of their referrals', async () => {
  const { data } = await call(BOSS, 'partner/list', { limit: 100, search: {} })
  const owned = partnersOf(world).filter(({ sub_account_id }) => sub_account_id === world.requireAccount(BOSS).id)
  expect([data.total, data.total + data.sub_total]).toEqual([owned.length, partnersOf(world).length])
  expect(Math.max(...data.data.map((row) => row.customer_recommend_count))).toBeGreaterThan(10)
  for (const { id, customer_recommend_count, order_count } of data.data.slice(0, 5)) {
    const [customers, orders] = await Promise.all([
      call(BOSS, `clueV2/partnerRecommendList?user_id=${id}`),
      call(BOSS, `userOrder/partnerRecommendList?user_id=${id}`),
    ])
    expect([customers.data.total, orders.data.total]).toEqual([customer_recommend_count, order_count])
  }
})

test('only the salesperson in charge and their superiors can edit a partner, and a handover includes partners', async () => {
  const [seller, manager] = [world.requireAccount(SELLER), world.requireAccount(MANAGER)]
  const partner = partnersOf(world).find(({ sub_account_id }) => sub_account_id === manager.id)
  const edit = { id: partner?.id, honorificTitle: '方远', wechatNum: '', gender: 1, birth: '', occupation: '' }
  expect((await call(SELLER, 'partner/editPartner', edit)).message).toBe(`该合伙人由${manager.name}负责`)
  expect((await call(BOSS, 'partner/editPartner', edit)).message).toBe('保存成功')
  expect(partner?.honorific_title).toBe('方远')

  const leaver = { accountID: seller.id }
  expect((await call(BOSS, `subAccount/hasResource?accountID=${seller.id}`)).data.partnerNum).toBeGreaterThan(0)
  await call(BOSS, 'subAccount/batchTransferV2', { ...leaver, originalAccountID: seller.id, accountID: manager.id })
  expect(partnersOf(world).some(({ sub_account_id }) => sub_account_id === seller.id)).toBe(false)
})

test("a referral counts for the one partner that the record names, and only in that partner's store", () => {
  const { shop_id } = world.requireAccount(BOSS)
  const { shop_id: other } = world.requireAccount(phoneOf.provider)
  const named = (recommender: string, shop = shop_id) => partnerNamedBy(world, { shop_id: shop, recommender })
  expect([named('周启航'), named(''), named('李女士'), named('周启航', other)]).toEqual([90001, 0, 0, 0])

  const [partner] = partnersOf(world)
  const user_id = (partner && customersBy(world, partner)[0]?.user_id) ?? 0
  expect([shop_id, other].map((shop) => referrerOf(world, { shop_id: shop, user_id }))).toEqual([90001, 0])
})
