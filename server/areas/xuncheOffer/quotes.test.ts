// @vitest-environment node
import { afterAll, expect, test } from 'vitest'
import { startServer } from '../..'
import { phoneOf } from '../../people'
import { request } from '../../request.fixture'
import { HOUR } from '../../sample'
import { sourcesOf } from '../resource/sources'
import { openWantedCars, wantedCarsOf } from '../xunche/wantedCars'

const server = await startServer()
const { world } = server
afterAll(() => server.close())

const call = <Data>(phone: string, path: string, body?: object) => request<Data>(server, phone, path, body)

interface Detail {
  status: string
  offerList: { id: number; status: number; num: number; offer_price: number; subAccount: { name: string } }[]
}

const publish = (phone: string) =>
  call<{ id: number }>(phone, 'xunche', {
    carxing_id: '30171',
    shangpai_addr: '浙江省杭州市',
    quyuyaoqiu: '全国',
    youxiaoqi: 24,
  })

test("a person's new quote takes the place of their previous one", async () => {
  const { id } = (await publish(phoneOf.boss)).data
  const detail = async () => (await call<Detail>(phoneOf.boss, `xunche/detail?id=${id}`)).data
  expect(await detail()).toMatchObject({ status: '0', offerList: [] })

  await call(phoneOf.provider, `xuncheOffer?id=${id}`, { offer_price: 150000 })
  await call(phoneOf.providerStaff, `xuncheOffer?id=${id}`, { offer_price: 149000 })
  await call(phoneOf.provider, `xuncheOffer?id=${id}`, { offer_price: 148000 })
  const { status, offerList } = await detail()
  expect(status).toBe('1')
  expect(offerList).toMatchObject([
    { offer_price: 148000, num: 2, status: 0, subAccount: { name: '许望舟' } },
    { offer_price: 149000, num: 1, status: 0 },
  ])

  await call(phoneOf.provider, 'xuncheOffer/expire', { id: offerList[0]?.id })
  expect((await detail()).offerList.map((quote) => quote.status)).toEqual([-1, 0])
  const wantedCar = wantedCarsOf(world).find((one) => one.id === id)
  if (wantedCar) wantedCar.releasetime -= 24 * HOUR
  expect(await detail()).toMatchObject({ status: '2', offerList: [{ status: -1 }, { status: -1 }] })
})

test('invalid quotes and changes to cancelled requests are refused', async () => {
  const price = { offer_price: 150000 }
  const others = openWantedCars(world)[0]?.id
  const { id } = (await publish(phoneOf.provider)).data
  const refusals = [
    await call(phoneOf.provider, `xuncheOffer?id=${id}`, price),
    await call(phoneOf.boss, `xuncheOffer?id=${id}`, price),
    await call(phoneOf.provider, `xuncheOffer?id=${others}`, { offer_price: 0 }),
    await call(phoneOf.boss, `xunche/cancel?id=${id}`, { id }),
  ]
  expect(refusals.map(({ message }) => message)).toEqual([
    '不能给自己的寻车报价',
    '只有车源方可以报价',
    '请输入报价',
    '该寻车信息不存在',
  ])
  expect((await call(phoneOf.provider, `xunche/cancel?id=${id}`, { id })).code).toBe(0)
  expect((await call(phoneOf.provider, 'xunche/update', { id })).message).toBe('该寻车已过期')
})

test('an offer made from a quote keeps its location', async () => {
  const { id } = (await publish(phoneOf.boss)).data
  const location = [
    { big_area_id: 2, province_id: 0 },
    { big_area_id: 1, province_id: 330000 },
  ]
  const quote = await call<{ id: number }>(phoneOf.provider, `xuncheOffer?id=${id}`, { offer_price: 150000, location })
  await call(phoneOf.provider, 'xuncheOffer/syncResouce', { xuncheID: id, xuncheOfferID: quote.data.id })
  expect(sourcesOf(world)[0]).toMatchObject({ purchase_price: 150000, resourceLocation: location })
})
