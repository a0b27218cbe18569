import type { Page } from '@playwright/test'
import { partnersOf } from '../../server/areas/partner/partners'
import { customersBy, ordersBy } from '../../server/areas/partner/referrals'
import { phoneOf } from '../../server/people'
import type { World } from '../../server/world'
import { expect, expectRoute, expectText, sent, shownPage, tap, test } from '../helpers/phone'

const LIST = '/pages/marketing/agentList/agentList'
const PARTNER = '/pages/mine/partnerInfo/partnerInfo'
const POSTERS = '/pages/marketing/agentPosterDetail/agentPosterDetail'

const tab = (screen: Page, name: string | RegExp) => shownPage(screen).getByRole('tab', { name }).click()

const known = (world: World, name: string) => {
  const partner = partnersOf(world).find(({ username }) => username === name)
  if (!partner) throw new Error(`no partner ${name}`)
  return partner
}

test("referred customers appear on the partner's page and in the store's lists", async ({
  page,
  open,
  world,
  server,
}) => {
  const partner = known(world, '周启航')
  await open(LIST)
  const bring = (name: string, phone: string) =>
    fetch(`${server.url}/world/bringCustomer`, {
      method: 'POST',
      body: JSON.stringify({ partner: partner.id, name, phone }),
    })
  expect((await bring('甄友谊', '13911112222')).ok).toBe(true)
  const [leads, orders] = [customersBy(world, partner).length, ordersBy(world, partner).length]
  await shownPage(page).getByRole('link').filter({ hasText: partner.username }).click()

  await expectRoute(page, PARTNER)
  await tab(page, `推荐线索(${leads})`)
  const newest = shownPage(page).getByRole('link').first()
  await expect(newest).toContainText('甄友谊')
  await expect(newest).toContainText('待联系')
  await newest.click()
  await expectRoute(page, '/pages/management/clueDetail/clueDetail')
  await expectText(page, '合伙人推荐')
  await page.goBack()

  await tab(page, '推荐订单')
  await tab(page, `推荐订单(${orders})`)
  const number = ordersBy(world, partner)[0]?.out_trade_no ?? ''
  await shownPage(page).getByRole('link').filter({ hasText: number }).click()
  await expectRoute(page, '/pages/management/orderDetail/orderDetail')
  await expectText(page, new RegExp(number))
  await page.goBack()

  await tap(page, '在线联系')
  await expectRoute(page, '/pages/marketing/chatRoom/chatRoom')
  await expectText(page, partner.username)
  expect(sent(world, '/apishop/shop/addEventTrace')).toContain('{"eventID":"70013","ext":{}}')
})

test('a referred customer is found by a number copied with +86', async ({ page, open, world }) => {
  const partner = known(world, '周启航')
  const phone = customersBy(world, partner)[0]?.phone ?? ''
  await open(`${PARTNER}?id=${partner.id}`)
  const field = shownPage(page).getByPlaceholder('请输入昵称/手机号码')
  await field.fill(`+86 ${phone.slice(0, 3)} ${phone.slice(3)}`)
  await field.press('Enter')
  await expect(shownPage(page).getByRole('tab', { name: '推荐线索(1)' })).toBeVisible()
})

test("a partner's leads and orders show any name that they have and open their pages", async ({
  page,
  open,
  world,
}) => {
  const partner = known(world, '周启航')
  const [lead, order] = [customersBy(world, partner)[0], ordersBy(world, partner)[0]]
  // Otherwise, the page of the lead would redirect to that of the customer.
  if (lead) lead.is_temporary = 1
  const row = { id: lead?.id, is_temporary: 1, customer_name: '甄友谊', status_text: { value: '待联系' } }
  world.answerNext('/apishop/clueV2/partnerRecommendList', { data: { data: [row], total: 1 } })
  const sold = {
    ...{ id: order?.id, business_type: 'new_car', carxing: { fullname: '澄途 行川' } },
    ...{ user: { username: '山里的风' }, customer: { id: 3, customer_name: '何文舟' } },
  }
  world.answerNext('/apishop/userOrder/partnerRecommendList', { data: { data: [sold], total: 1 } })
  await open(`${PARTNER}?id=${partner.id}`)
  await shownPage(page).getByRole('link').filter({ hasText: '甄友谊' }).click()
  await expectRoute(page, '/pages/management/clueDetail/clueDetail')
  expect(page.url()).toContain('type=myData')
  await page.goBack()
  await tab(page, '推荐订单')
  const card = shownPage(page).getByRole('link').filter({ hasText: '何文舟' })
  await expect(card).toContainText('澄途 行川')
})

test("a partner who has moved to another store can't be called, but one that failed to load can", async ({
  page,
  open,
  world,
}) => {
  await open(LIST)
  const partner = shownPage(page).getByRole('link').filter({ hasText: '周启航' })
  await page.route('**/partner/info*', (route) => route.abort(), { times: 1 })
  await partner.click()
  await expectText(page, /网络/)
  await expect(shownPage(page).getByRole('button', { name: '打电话' })).toBeVisible()
  await tap(page, '返回')
  world.answerNext('/apishop/partner/info', { message: '该合伙人已转给其他门店' })
  await partner.click()
  await expectText(page, /该合伙人已转给其他门店/)
  await expect(shownPage(page).getByRole('button', { name: '打电话' })).toHaveCount(0)
})

test('levels that failed to load are requested again when their menu opens', async ({ page, open, world }) => {
  world.answerNext('/apishop/partner/levelList', { message: '服务繁忙' })
  world.answerNext('/apishop/partner/levelList', { message: '服务仍繁忙' })
  await open(LIST)
  await expectText(page, /我的\(\d+\)/)
  await tap(page, '等级')
  await expectText(page, '服务仍繁忙')
  await page.getByRole('button', { name: '重试' }).click()
  await shownPage(page).getByRole('dialog').getByRole('radio', { name: '黄金' }).click()
  await expect(shownPage(page).getByRole('button', { name: '黄金' })).toBeVisible()
})

test('each way to sort or filter the partners sends one request', async ({ page, open, world }) => {
  await open(LIST)
  const sentQueries = () =>
    sent(world, '/apishop/partner/list').flatMap((body) => {
      const { page, sort, order, search } = JSON.parse(body)
      return page === 1 ? [sort, order, search.levelID, search.becomeTime && 'time'].join() : []
    })
  const menu = (name: string) => shownPage(page).locator('.mvr-filter > button', { hasText: name })
  const panel = shownPage(page).getByRole('dialog')
  async function choose(from: string, name: string) {
    await menu(from).click()
    await panel.getByRole('radio', { name }).click()
    await expect(panel).toHaveCount(0)
  }
  await expectText(page, /我的\(\d+\)/)
  for (const times of [2, 3, 4]) {
    await menu('线索量').click()
    await expect.poll(() => sentQueries().length).toBe(times)
  }
  await choose('等级', '黄金')
  await choose('黄金', '黄金')
  await choose('加入时间', '近30日')
  await menu('近30日').click()
  await panel.getByRole('radio', { name: '近30日' }).click()
  await panel.getByRole('radio', { name: '全部' }).click()
  await expect(menu('全部')).toBeVisible()
  await expect
    .poll(sentQueries)
    .toEqual([',clue,0,', '2,clue,0,', '1,clue,0,', ',clue,0,', ',clue,2,', ',clue,0,', ',clue,0,time', ',clue,0,'])
})

test('partners of subordinates are listed by employee, page by page', async ({ page, open, world }) => {
  const { id } = world.requireAccount(phoneOf.salesperson)
  const count = partnersOf(world).filter(({ sub_account_id }) => sub_account_id === id).length
  await open(LIST)
  await tab(page, /^下属的/)
  const group = (name: string) => shownPage(page).locator('.fold-card', { has: page.getByRole('heading', { name }) })
  const rows = group('苏小棠').getByRole('link')

  // A late response about one employee must not cover another.
  await expect(group('陈一诺').getByRole('link').first()).toBeVisible()
  const release = world.holdNext('/apishop/partner/subordinateList')
  await group('周予安').getByRole('button').first().click()
  await group('苏小棠').getByRole('button').first().click()
  await expect(rows).toHaveCount(10)
  release()
  await tap(page, '查看更多')
  await expect(rows).toHaveCount(count)
  await expect(shownPage(page).getByText('查看更多')).toHaveCount(0)

  await group('周予安').getByRole('button').first().click()
  await expect(rows).toHaveCount(0)
  await expectText(page, '没有数据哦~')

  await shownPage(page).getByPlaceholder('请输入昵称/手机号码').fill('晚风')
  await group('陈一诺').getByRole('button').first().click()
  await expect(group('陈一诺').getByRole('link')).toHaveCount(1)
  // A search updates the counts of all tabs.
  await expect(shownPage(page).getByRole('tab', { name: '我的(0)' })).toBeVisible()
})

test('changes to a partner appear on their page at once', async ({ page, open, world }) => {
  const partner = known(world, '溪边小鹿')
  await open(`/pages/marketing/agentDetail/agentDetail?id=${partner.id}`)
  await tap(page, '编辑信息')
  const row = (name: string) => shownPage(page).locator('.pick-cell', { hasText: name })
  const sheet = page.getByRole('dialog').filter({ visible: true })

  await row('姓名').click()
  await sheet.getByPlaceholder('请输入姓名').fill('陆小鹿')
  await sheet.getByRole('button', { name: '取消' }).click()
  await expect(row('姓名')).toContainText('请输入')
  await row('姓名').click()
  await sheet.getByPlaceholder('请输入姓名').fill('陆小溪')
  await sheet.getByRole('button', { name: '确认' }).click()
  await row('性别').click()
  await sheet.getByRole('button', { name: '女' }).click()
  await page.keyboard.press('Escape')
  await page.mouse.click(180, 60)
  await tap(page, '保存')
  await expectText(page, '保存成功')
  await expectRoute(page, '/pages/marketing/agentDetail/agentDetail')
  await expectText(page, '陆小溪')
  await expectText(page, '女')
  expect(partner).toMatchObject({ honorific_title: '陆小溪', gender: 2 })
})

test('the last used poster comes first the next time', async ({ page, open, world }) => {
  await open(POSTERS)
  await tap(page, '更多 海报')
  await shownPage(page)
    .getByRole('button', { name: /合伙人招募中/ })
    .click()
  await expectRoute(page, POSTERS)
  const shown = shownPage(page).locator('.poster.now')
  await expect(shown).toHaveAttribute('src', /partner-4/)

  const download = page.waitForEvent('download')
  await tap(page, '保存海报')
  expect((await download).suggestedFilename()).toMatch(/jpg$/)
  await expectText(page, '保存成功')

  await tap(page, '微信好友')
  await expectText(page, '话术复制成功')
  await page.getByRole('button', { name: '成功' }).click()
  const traces = () => sent(world, '/apishop/shop/addEventTrace').map((body) => JSON.parse(body).eventID)
  await expect.poll(traces).toEqual(['20026', '20028', 60001, '20027', '20029'])

  await page.reload()
  await expect(shown).toHaveAttribute('src', /partner-4/)
  await tap(page, '更多 海报')
  await expect(shownPage(page).getByRole('button', { name: /合伙人招募中/ })).toHaveCount(1)
})
