import { beforeEach, expect, test, vi } from 'vitest'
import { config } from '@/config'
import { simulations, type Outcome } from '@/runtime/device/simulation'
import { notice } from '@/runtime/ui/feedback'
import { Jshare } from './Jtools'
import { adapter } from './adapter'
import { share } from './system/share'

vi.mock('./adapter', () => ({ adapter: vi.fn(async () => ({ data: {} })) }))
beforeEach(() => void vi.mocked(adapter).mockClear())

const resize = 'x-oss-process=image/resize,m_fill,h_304,w_380'

const answer = (outcome: Outcome) => simulations[0]?.answer(outcome)

test.each([
  ['https://img.cn/a.jpg', true, `https://img.cn/a.jpg?${resize}`],
  ['https://img.cn/a.jpg?v=2', true, `https://img.cn/a.jpg?v=2&${resize}`],
  ['https://img.cn/a.jpg', false, 'https://img.cn/a.jpg'],
  ['blob:https://app.cn/1234', true, 'blob:https://app.cn/1234'],
  ['_doc/poster.png', true, '_doc/poster.png'],
])('picture %s, small %s', async (imageUrl, small, shared) => {
  for (const start of [() => share({ imageUrl, yasuo: small }), () => Jshare({ imageUrl, compress: small })]) {
    const end = start()
    expect(simulations[0]?.picture).toBe(shared)
    answer('success')
    await end
  }
})

test('a card without its own text and picture uses those of the app', async () => {
  const end = share({ type: 5, path: 'pages/article/article?id=7' })
  expect(simulations[0]).toMatchObject({
    picture: `${config.LOGO_URL}?${resize}`,
    details: { 标题: '沐弗车商', 摘要: '沐弗车商', 小程序页面: 'pages/article/article?id=7' },
  })
  answer('cancel')
  await expect(end).rejects.toBeUndefined()
})

test.each(['success', 'cancel', 'failure'] as const)(
  'a share that ends with %s removes the loading indicator',
  async (outcome) => {
    const end = Jshare({ type: 5, path: 'pagesC/businessCard/businessCard' }, '70008', { id: 7 })
    expect(notice.value?.kind).toBe('loading')
    answer(outcome)
    await end.catch(() => {})
    expect(notice.value).toBeUndefined()
    expect(vi.mocked(adapter).mock.calls).toMatchObject([
      [{ url: '/apishop/shop/addEventTrace', method: 'POST', data: { eventID: '70008', ext: { id: 7 } } }],
    ])
  },
)
