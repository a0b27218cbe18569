import { createPinia, setActivePinia } from 'pinia'
import { afterAll, beforeEach, expect, test, vi } from 'vitest'
import { routes } from '@/config/routes'
import { storage } from '@/runtime/device'
import { simulations } from '@/runtime/device/simulation'
import { relaunch, setRoutes, topPage } from '@/runtime/pages'
import { notice } from '@/runtime/ui/feedback'
import { startServer } from '../../server'
import { phoneOf } from '../../server/people'

const HOME = '/pages/main/home/home'

const server = await startServer()
const { world } = server
vi.stubEnv('VITE_API_SERVER', server.url)
const { useHome, useJuser } = await import('.')

beforeEach(async () => {
  setRoutes({ routes, views: {}, entry: HOME, missing: () => Promise.resolve({ default: {} }) })
  storage.clear()
  setActivePinia(createPinia())
  const account = world.account(phoneOf.boss)
  if (account) useJuser().setJtoken(world.signIn(account))
  world.requests.length = 0
  await relaunch(HOME)
})
afterAll(() => server.close())

const WEB = '/pages/common/webview/webview'
const CARS = '/pages/client/youshiDetail/youshiDetail'
const link = 'https://example.com/a?b=1&c=二'

test.each([
  ['a web page', { link, link_type: 1 }, WEB, { weburl: link }],
  ['a page of the app', { link: `${CARS}?id=7`, link_type: 2 }, CARS, { id: '7' }],
  ['a page that is not there', { link: '/pages/gone/gone', link_type: 2 }, HOME, {}],
  ['nothing', { link: '#', link_type: 1 }, HOME, {}],
  ['an unknown kind', { link, link_type: 4 }, HOME, {}],
])('an advert opens %s', async (_case, advert, route, query) => {
  useHome().handleItemAD(advert)
  await Promise.resolve()
  expect(topPage()).toMatchObject({ route, query })
})

test("an advert opens in the customers' mini-program", async () => {
  useHome().handleItemAD({ link, link_type: 3 })
  await vi.waitFor(() => expect(simulations).toHaveLength(1))
  expect(simulations[0]?.details?.['页面']).toBe(`/pagesB/article/article?url=${encodeURIComponent(link)}`)
  simulations[0]?.answer('cancel')
})

test('skips invalid records, and keeps the list if loading fails', async () => {
  const home = useHome()
  const rows = [null, 'x', { id: 3, purchase_price: '147800.00', carxing: null }, {}]
  world.answerNext('/apishop/resource/list', { data: { data: rows } })
  await home.getTehuiCarSource()
  expect(home.tehuiCarSource).toHaveLength(1)
  expect(home.tehuiCarSource[0]).toMatchObject({ id: 3, purchase_price: 147800, carxing: { fullname: '' } })

  for (const answer of [{ status: 500 }, { code: 1 }, { code: 0, data: [] }]) {
    world.answerNext('/apishop/resource/list', answer)
    await home.getTehuiCarSource()
  }
  expect(home.tehuiCarSource).toHaveLength(1)
})

test('collapses posts longer than 300 characters', async () => {
  const home = useHome()
  const content = ['好'.repeat(300), ` ${'好'.repeat(300)} `, '好'.repeat(301), `${'好'.repeat(292)}&#128077;`, '']
  const data = { data: content.map((text, i) => ({ id: i + 1, content: text })) }
  world.answerNext('/apishop/business/getBusinessList', { data, times: 2 })
  await home.vuexApi_getPeersMoment()
  expect(home.peersMomentList.map(({ isEllipsis }) => isEllipsis)).toEqual([false, false, true, true, undefined])
  await home.vuexApi_getPeersMoment_more()
  expect(world.requests.map(({ query }) => query.page)).toEqual(['1', '2'])
  expect(home.peersMomentList).toHaveLength(10)
})

test('counts cars of the local day, and stores hot brands for the next start', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 18, 23, 59, 59) })
  await useHome().vuexApi_getCarsSourceNum()
  vi.useRealTimers()
  const midnight = new Date(2026, 2, 18).getTime() / 1000
  expect(world.requests[0]?.query).toMatchObject({ startTime: `${midnight}`, endTime: `${midnight + 86399}` })

  world.answerNext('/apishop/index/hotBrand', { data: [{ brand: { id: 7, name: '澄途' } }] })
  await useHome().getJinriPinpaiList()
  setActivePinia(createPinia())
  expect(useHome().homeHotPinpai).toMatchObject([{ brand: { id: 7, name: '澄途', logo_image: '' } }])
})

test('uploadAddFriend returns 0 on success, otherwise undefined', async () => {
  const { uploadAddFriend } = useHome()
  const contact = { contacts_id: 7, contacts_type: 2 }
  expect(await uploadAddFriend(contact)).toBe(0)
  expect(world.requests[0]?.body).toEqual(contact)
  world.answerNext('/apishop/communication/addFriends', { status: 500 })
  expect(await uploadAddFriend(contact)).toBeUndefined()
  expect(notice.value?.kind).not.toBe('loading')
})
