import { earnPoints } from '../../server/areas/riskManagement'
import { phoneOf } from '../../server/people'
import { expect, expectText, shownPage, tap, test } from '../helpers/phone'

const RATINGS = '/pages/mine/ratings/ratings'

test('a store sees its level and every change of its scores', async ({ page, open, world }) => {
  earnPoints(world, phoneOf.boss, 5)
  const account = world.requireAccount(phoneOf.boss)
  account.scoreTip = null
  await open(RATINGS)
  const card = (name: string) => shownPage(page).locator('article', { has: page.getByRole('heading', { name }) })
  await expect(card('金牌')).toBeInViewport({ ratio: 0.99 })
  await expect(card('金牌')).toContainText('当前等级')
  await expect(card('金牌')).toContainText(`能力${account.month_ability_score}信任${account.month_trust_score}`)
  await expect(card('钻石')).toContainText('达成条件（人工审核）保持金牌')
  await expect(card('铜牌').getByRole('button')).toHaveCount(0)

  const changes = await shownPage(page).locator('.change').allInnerTexts()
  const sumOf = (kind: string) =>
    changes.filter((text) => text.includes(kind)).reduce((sum, text) => sum + Number(/^[+-]?\d+$/m.exec(text)?.[0]), 0)
  expect([sumOf('能力分'), sumOf('信任分')]).toEqual([account.month_ability_score, account.month_trust_score])

  await tap(page, '金牌等级权益')
  const benefits = page.getByRole('dialog', { name: '等级权益' })
  await expect(benefits).toContainText('车源优先展示 7 天')
  await page.mouse.click(190, 790)
  await expect(benefits).toBeVisible()
  await benefits.getByRole('button', { name: '关闭' }).click()
  await expect(benefits).toBeHidden()

  await tap(page, '客服专线')
  await expectText(page, '风控专员')
  await page.getByRole('button', { name: '复制微信号 & 到微信添加' }).click()
  await expectText(page, '复制成功')
})

test('without permission, the level page is empty and shows no error', async ({ page, open, world }) => {
  for (const path of ['detail', 'scoreStatsList'])
    world.answerNext(`/apishop/riskManagement/${path}`, { code: 1, message: '暂无权限' })
  await open(RATINGS)
  await expectText(page, '没有数据')
  await expect(page.getByText('暂无权限')).toHaveCount(0)
})

test('a lost connection is reported once, and one retry reloads everything', async ({ page, open }) => {
  const ratingCalls = '**/apishop/riskManagement/**'
  await page.route(ratingCalls, (route) => route.abort())
  await open(RATINGS)
  await expectText(page, '等级评分变化')
  const again = shownPage(page).getByRole('button', { name: '重试' })
  await expect(again).toHaveCount(1)
  await expect(shownPage(page).getByText('网络连接失败')).toHaveCount(1)
  await page.unroute(ratingCalls)
  await again.click()
  await expect(shownPage(page).getByRole('heading', { name: '金牌' })).toBeVisible()
  await expect(shownPage(page).locator('.change').first()).toBeVisible()
})
