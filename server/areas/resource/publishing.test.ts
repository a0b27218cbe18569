// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest'
import { createWorld } from '../../create-world'
import { startServer, type RunningServer } from '../../index'
import { phoneOf } from '../../people'
import { request } from '../../request.fixture'
import { popular } from '../car/models'
import { usedCarsOf } from '../usedcar/cars'
import { sourcesOf } from './sources'

let now = Date.parse('2026-03-18T10:00:00+08:00')
const world = createWorld({ now: () => now })
let server: RunningServer
beforeAll(async () => void (server = await startServer({ world })))
afterAll(() => server.close())

type Person = ReturnType<typeof world.requireAccount>
const [seller, buyer] = [phoneOf.provider, phoneOf.boss].map((phone) => world.requireAccount(phone)) as [Person, Person]

const call = (who: Person, method: string, path: string, body?: object) =>
  request<Record<string, unknown> & { id: number }>(server, who, path, body, method)

const [model] = popular
const offer = {
  carxing_id: model?.id,
  color_id: 11,
  overtime: now / 1000 + 7 * 86400,
  purchase_price: (model?.price ?? 0) - 10000,
  resource_status: 1,
  procedure_type: '2',
  insurance: 1,
  remark: '现车',
  resourceLocation: [{ big_area_id: 1, province_id: 330000 }],
  salesLocation: [{ big_area_id: 0, province_id: 0 }],
}

test('only its own store can change, withdraw and renew an offer', async () => {
  expect(await call(seller, 'POST', 'resource', { ...offer, carxing_id: 0 })).toMatchObject({ code: 1 })
  expect(await call(seller, 'POST', 'resource', { ...offer, purchase_price: '' })).toMatchObject({ code: 1 })
  const { id } = (await call(seller, 'POST', 'resource', offer)).data
  const seen = async () => (await call(buyer, 'GET', `resource/detail?resource_id=${id}`)).data
  expect(await seen()).toMatchObject({
    discount: -10000,
    insurance: '交强险',
    procedure_type: '手续3-7天',
    resource_status: '现货',
    status: 1,
    resourceLocation: [{ location_name: '东区 浙江', province_id: 330000 }],
    salesLocation: [{ location_name: '全国', province_id: 0 }],
  })

  for (const path of ['edit', 'down', 'sync'])
    expect(await call(buyer, 'POST', `resource/${path}`, { ...offer, id })).toMatchObject({ code: 1 })
  expect(await call(seller, 'POST', 'resource/sync', { id })).toMatchObject({ code: 0 })
  expect(await seen()).toMatchObject({ is_sync: 1 })
  expect(await call(seller, 'POST', 'resource/edit', { ...offer, id })).toMatchObject({ code: 0 })
  expect(await seen(), 'the tick was taken out').toMatchObject({ is_sync: 0 })
  expect(await call(seller, 'POST', 'resource/down', { id })).toMatchObject({ code: 0 })
  expect(await seen()).toMatchObject({ status: -1 })

  now += 86400_000
  // The older form sends neither a model nor lists of locations.
  const { carxing_id: _, resourceLocation: _here, salesLocation: _there, ...older } = offer
  expect(await call(seller, 'POST', 'resource/edit', { ...older, id, area_id: 310000, big_area_id: 2 })).toMatchObject({
    code: 0,
  })
  expect(await seen()).toMatchObject({
    status: 1,
    releasetime: now / 1000,
    area: '上海',
    big_area: '南区',
    resourceLocation: [{ province_id: 330000 }],
  })
})

test('an account can add an offer to its favourites only once, and remove only its own', async () => {
  const { id } = (await call(seller, 'POST', 'resource', offer)).data
  const keptBy = async (who: Person) => (await call(who, 'GET', `resource/detail?resource_id=${id}`)).data.collection_id
  await call(buyer, 'POST', 'resource/collection', { resourceID: id })
  await call(buyer, 'POST', 'resource/collection', { resourceID: id })
  const collectionID = await keptBy(buyer)
  expect(collectionID).toBeGreaterThan(0)
  expect(await keptBy(seller)).toBe(0)
  expect(await call(seller, 'POST', 'resource/cancelCollection', { collectionID })).toMatchObject({ code: 1 })
  expect(await call(buyer, 'POST', 'resource/cancelCollection', { collectionID })).toMatchObject({ code: 0 })
  expect(await keptBy(buyer)).toBe(0)
})

test('the contact for a car is the current boss of the store, with the current phone number', async () => {
  const { shop_id } = world.requireAccount(phoneOf.dealer)
  const isHis = (car: { shop_id: number }) => car.shop_id === shop_id
  const paths = [
    `resource/detail?resource_id=${sourcesOf(world).find(isHis)?.id}`,
    `usedcar/resourceDetail?resource_id=${usedCarsOf(world).find(isHis)?.id}`,
  ]
  const called = async () => {
    const cars = await Promise.all(paths.map((path) => call(buyer, 'GET', path)))
    return cars.map(({ data }) => data.shop)
  }
  Object.assign(world.requireAccount(phoneOf.dealer), { phone: '13911110051' })
  const boss = { op_name: '吴小满', op_phone: '13911110051' }
  expect(await called()).toMatchObject([boss, boss])
  Object.assign(world.store(shop_id) ?? {}, { manager_id: world.requireAccount(phoneOf.applicant).id })
  const successor = { op_name: '顾南星', op_phone: phoneOf.applicant }
  expect(await called()).toMatchObject([successor, successor])
})
