import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { rewardPartner } from '@/calls/coinsystem'
import type { Answer } from '@/runtime/answer'
import { storage } from '@/runtime/device'
import { pageKey } from '@/runtime/pages/page'
import { openForm } from '@/runtime/pages/page.fixture'
import { modals, notice } from '@/runtime/ui/feedback'
import RewardBox from './reward-box.vue'

vi.mock('@/calls/coinsystem', () => ({ rewardPartner: vi.fn() }))
vi.mock('@/utils/request', () => ({ request: vi.fn() }))

beforeEach(() => {
  setActivePinia(createPinia())
  vi.mocked(rewardPartner).mockReset().mockResolvedValue({ failed: '' })
  notice.value = undefined
})

async function open(shopcoin: number | string, props = {}) {
  storage.set('JuserInfo', { shop: { shopcoin } })
  const { page } = await openForm(() => {})
  const global = { provide: { [pageKey]: page } }
  const sheet = mount(RewardBox, { global, props: { value: false, userId: 7, ...props } })
  await sheet.setProps({ value: true })
  await flushPromises()
  return { sheet, send: () => sheet.findAll('button').at(-1)?.trigger('click') }
}

test.each([
  [4999, [], undefined],
  [5000, ['5000'], '5000'],
  ['19999', ['5000', '10000'], '10000'],
  [50000, ['5000', '10000', '20000', '50000'], '50000'],
])('with %s coins, %j can be selected and the largest is preselected', async (coins, affordable, offered) => {
  const { sheet, send } = await open(coins)
  expect(sheet.findAll('.amounts button:not(.closed) b').map((amount) => amount.text())).toEqual(affordable)
  expect(sheet.find('.chosen b').exists() ? sheet.get('.chosen b').text() : undefined).toBe(offered)
  expect(sheet.text().includes('金币不够奖励，请')).toBe(!offered)
  await send()
  expect(vi.mocked(rewardPartner).mock.calls.length).toBe(offered ? 1 : 0)
})

test('a double tap rewards once, for the lead rather than the car, and an error keeps the sheet open', async () => {
  let answer = (_answer: Answer<unknown>) => {}
  vi.mocked(rewardPartner).mockImplementation(() => new Promise((resolve) => (answer = resolve)))
  const { sheet, send } = await open(36800, { xiansuoId: 3, ershoucheId: 4 })
  await sheet.findAll('.van-rate__item')[3]?.trigger('click')
  await send()
  await send()
  expect(vi.mocked(rewardPartner).mock.calls).toEqual([
    ['_xiansuo', { coin_count: '20000', star_count: 4, user_id: 7, xiansuo_id: 3, ershouche_id: 4 }],
  ])
  answer({ failed: '不能奖励自己' })
  await flushPromises()
  expect(notice.value?.title).toBe('不能奖励自己')
  await send()
  answer({ failed: '' })
  await flushPromises()
  expect(notice.value?.title).toBe('奖励失败，请稍后再试')
  expect(sheet.emitted()).not.toHaveProperty('input')

  await send()
  answer({ data: 1 })
  await flushPromises()
  expect(sheet.emitted('on-success')).toHaveLength(1)
  expect(sheet.emitted('input')).toEqual([[false]])
  await sheet.setProps({ value: false })
  await sheet.setProps({ value: true })
  await flushPromises()
  expect(sheet.get('.chosen b').text()).toBe('20000')
  expect(sheet.findAll('.van-rate__icon--full')).toHaveLength(0)
})

test('an unaffordable amount offers a top-up and keeps the selection', async () => {
  const { sheet } = await open(6000)
  await sheet.findAll('.amounts button')[3]?.trigger('click')
  expect(modals[0]?.options.content).toBe('当前可用金币不足，是否充值？')
  expect(sheet.get('.chosen b').text()).toBe('5000')
})
