import { addressBook } from '../helpers/addresses'
import { expect, expectText, test } from '../helpers/phone'

const conversation = { id: 1, contacts_id: 7, contacts_type: 1, contacts_name: '何文舟', type: '2' }

/** Responses that may differ from those of the local back end, and text that the page shows nevertheless. */
const responses: Record<string, { page: string; path: string; sent: object; shows: RegExp }> = {
  'a private car with another code for success': {
    page: '/pages/client/usedCarDetail/usedCarDetail',
    path: 'ershouche/detail',
    sent: { code: 200, data: { id: 1, car_full_name: '山行 2021款', images: '' } },
    shows: /山行 2021款/,
  },
  'a position without permissions': {
    page: '/pages/shop/positionAuthority/positionAuthority?positionID=2',
    path: 'subAccountAuth/positionAuthInfo',
    sent: { code: 0, data: '' },
    shows: /业务管理/,
  },
  'a store without conversion rates': {
    page: '/pages/management/setConversionRate/setConversionRate',
    path: 'teamtask/getDefaultConversionRate',
    sent: { code: 0, data: [] },
    shows: /成交单量/,
  },
  'a store without tasks': {
    page: '/pages/shop/reward-points/reward-points',
    path: 'riskManagement',
    sent: { code: 0, data: [] },
    shows: /暂无/,
  },
  'a type of conversation as text': {
    page: '/pages/tabBar/message/message',
    path: 'communication/getChatList',
    sent: { code: 0, data: { list: [conversation] } },
    shows: /^置顶$/,
  },
  'a list as an object with gaps': {
    page: '/pages/mine/feedbackHistory/feedbackHistory',
    path: 'home/feedbackList',
    sent: { code: 0, data: { data: { 0: { id: 1, content: '第一条' }, 2: { id: 3, content: '第三条' } }, total: 2 } },
    shows: /第三条/,
  },
}

for (const [name, { page: route, path, sent, shows: text }] of Object.entries(responses))
  test(name, async ({ page, open, server, world }) => {
    world.answerNext(`/apishop/${path}`, { ...sent, times: 9 })
    await open(route.includes('?') ? route : (await addressBook(server))(route))
    await expectText(page, text)
    await expect(page.getByText('加载失败')).toHaveCount(0)
  })

/** Until its own response arrives, a page can only show what the row has passed to it. */
test.describe('a page opened from an incomplete row', () => {
  test("doesn't show a car request as expired", async ({ page, open, world }) => {
    const found = { id: 1, fullname: '山行 2026款', releasetime: world.now(), shangpai_addr: '杭州市' }
    world.answerNext('/apishop/index/search', { code: 0, data: { xunche: [found] } })
    world.answerNext('/apishop/xunche/detail', { code: 1, message: '系统繁忙' })
    await open('/pages/client/search/search')
    await page.getByRole('searchbox').fill('山行')
    await page.keyboard.press('Enter')
    await page.getByText('等待报价中').click()
    await expectText(page, '系统繁忙')
    await expect(page.getByText(/已过期|：0万/)).toHaveCount(0)
  })

  test("doesn't show a price of 0 for an order", async ({ page, open, world }) => {
    const order = { id: 1, out_trade_no: '20270102', business_type: 'new_car', status: 4, carxing_name: '山行 2026款' }
    world.answerNext('/apishop/userOrder/list', { code: 0, data: { data: [order], total: 1 } })
    world.answerNext('/apishop/userOrder/info', { code: 1, message: '系统繁忙' })
    await open('/pages/management/order/order')
    await page.getByText('山行 2026款').click()
    await expectText(page, '系统繁忙')
    await expect(page.getByText('报价:0万').filter({ visible: true })).toHaveCount(0)
  })
})
