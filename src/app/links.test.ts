import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { entryPage, routes } from '@/config/routes'
import { launch, storage } from '@/runtime/device'
import { pageStack, relaunch, setRoutes } from '@/runtime/pages'
import { useJuser } from '@/store'
import { deepLinkListen, xinstallJumpToPage } from './links'

const stack = () => pageStack().map(({ route, query }) => [route.split('/').pop(), ...Object.values(query)].join(' '))

async function arrive(text: string) {
  launch.setArguments(text)
  deepLinkListen()
  await vi.advanceTimersByTimeAsync(10)
}

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  storage.clear()
  setActivePinia(createPinia())
  useJuser().setJisLogin(true)
  setRoutes({ routes, views: {}, entry: entryPage, missing: () => Promise.resolve({ default: {} }) })
  await relaunch(entryPage)
})

test.each([
  ['type=newcardetail&id=7', ['message', 'youshiDetail 7']],
  ['type=usedcardetail&id=8:9', ['message', 'usedcarDetail 8']],
  ['type=order&subType=transaction&id=5', ['message', 'sellDanbaobusiness 5']],
  ['type=order&subType=onlineChat', ['message', 'newMessage chat 在线咨询']],
  ['type=order&subType=constructor', ['message']],
  ['type=subAccountRegister&shopID=12', ['subAccountRegister 12']],
])('a link with %s opens its page once', async (query, pages) => {
  await arrive(`mvrshopapp://open?${query}`)
  expect(stack()).toEqual(pages)
  await arrive(launch.arguments())
  expect(stack()).toEqual(pages)
})

test('signed out, only invitations open, and other links are discarded', async () => {
  useJuser().setJisLogin(false)
  await arrive('mvrshopapp://open?type=newcardetail&id=7')
  expect([stack(), launch.arguments()]).toEqual([['message'], ''])
  await arrive('mvrshopapp://open?type=subAccountRegister&shopID=12')
  expect([stack(), storage.get('bindShopID')]).toEqual([['subAccountRegister 12'], '12'])
})

test('arguments for shortcuts and the deep-link service are kept', async () => {
  for (const text of ['{"type":"source"}', 'https://xinstall.example/?type=shop']) {
    await arrive(text)
    expect([stack(), launch.arguments()]).toEqual([['message'], text])
  }
})

test('a wake-up link opens its page, even with a numeric id', async () => {
  xinstallJumpToPage({ type: 'order', subType: 'findcarFollow', id: 3 })
  await vi.advanceTimersByTimeAsync(0)
  expect(stack()).toEqual(['message', 'myXuncheDetail 3'])
})
