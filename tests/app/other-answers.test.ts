import { addressBook } from '../helpers/addresses'
import { expect, says, test } from '../helpers/phone'

const conversation = { id: 1, contacts_id: 7, contacts_type: 1, contacts_name: '何文舟', type: '2' }

/** What another back end than the local one may answer, and what the page says all the same. */
const answers: Record<string, { page: string; path: string; sent: object; says: RegExp }> = {
  'a private car, at a code of its own': {
    page: '/pages/client/usedCarDetail/usedCarDetail',
    path: 'ershouche/detail',
    sent: { code: 200, data: { id: 1, car_full_name: '山行 2021款', images: '' } },
    says: /山行 2021款/,
  },
  'a position without rights so far': {
    page: '/pages/shop/positionAuthority/positionAuthority?positionID=2',
    path: 'subAccountAuth/positionAuthInfo',
    sent: { code: 0, data: '' },
    says: /业务管理/,
  },
  'a store that never set its rates': {
    page: '/pages/management/setConversionRate/setConversionRate',
    path: 'teamtask/getDefaultConversionRate',
    sent: { code: 0, data: [] },
    says: /成交单量/,
  },
  'a store without tasks': {
    page: '/pages/shop/reward-points/reward-points',
    path: 'riskManagement',
    sent: { code: 0, data: [] },
    says: /暂无/,
  },
  'a kind of conversation as text': {
    page: '/pages/tabBar/message/message',
    path: 'communication/getChatList',
    sent: { code: 0, data: { list: [conversation] } },
    says: /^置顶$/,
  },
  'a page of rows with gaps': {
    page: '/pages/mine/feedbackHistory/feedbackHistory',
    path: 'home/feedbackList',
    sent: { code: 0, data: { data: { 0: { id: 1, content: '第一条' }, 2: { id: 3, content: '第三条' } }, total: 2 } },
    says: /第三条/,
  },
}

for (const [name, { page: route, path, sent, says: words }] of Object.entries(answers))
  test(name, async ({ page, open, server, world }) => {
    world.answerNext(`/apishop/${path}`, { ...sent, times: 9 })
    await open(route.includes('?') ? route : (await addressBook(server))(route))
    await says(page, words)
    await expect(page.getByText('加载失败')).toHaveCount(0)
  })
