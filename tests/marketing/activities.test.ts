import { activitiesOf, statusOf } from '../../server/areas/activity/activities'
import { signUpsOf } from '../../server/areas/activity/signUps'
import { appUsersOf } from '../../server/areas/user'
import { phoneOf } from '../../server/people'
import { ENDED, RUNNING } from '../../src/model/activity'
import { addressBook } from '../helpers/addresses'
import { expect, expectRoute, expectText, sent, shownPage, test } from '../helpers/phone'

const LIST = '/pages/marketing/storeActivity/storeActivity'
const STATS = '/pages/marketing/storeActivityStat/storeActivityStat'
const QR_CODE = '/apishop/activity/shareQrcode'

test('an activity counts its shares and sign-ups, and can be stopped and deleted', async ({ page, open, world }) => {
  const activity = activitiesOf(world).find((one) => statusOf(world, one) === RUNNING)
  const shares = activity?.share_count ?? 0
  await open(LIST)
  await shownPage(page).getByRole('tab', { name: '进行中' }).click()
  const card = shownPage(page).locator('article:visible').first()
  await card.getByRole('button', { name: '分享' }).click()
  await page.getByRole('button', { name: '微信朋友圈' }).click()
  await page.getByRole('dialog', { name: '分享到朋友圈' }).getByRole('button', { name: '成功' }).click()
  await expect.poll(() => activity?.share_count).toBe(shares + 1)
  await page.locator('.cancel:visible').click()

  for (const _ of '12') await page.request.post('/world/signUpForActivity', { data: {} })
  await card.getByRole('button', { name: '统计' }).click()
  await expectRoute(page, STATS)
  await expect(shownPage(page).locator('dl')).toContainText(`${shares + 1}转发总数25报名人数`)
  // The chat shows the name of a customer who has never written.
  const guest = appUsersOf(world).find(({ id }) => id === signUpsOf(world)[0]?.user_id)
  await shownPage(page).getByRole('button', { name: '在线联系' }).first().click()
  await expectRoute(page, '/pages/marketing/chatRoom/chatRoom')
  await expectText(page, guest?.username ?? '')
  await page.goBack()
  await expectRoute(page, STATS)
  await page.goBack()

  await card.getByRole('button', { name: '终止' }).click()
  await page.getByRole('button', { name: '确认终止' }).click()
  await expectText(page, '终止成功')
  await expect.poll(() => activity && statusOf(world, activity)).toBe(ENDED)
  await expect(shownPage(page).locator('article:visible')).toHaveCount(2)
  await shownPage(page).getByRole('tab', { name: '已结束' }).click()
  const ended = shownPage(page).locator('article:visible').first()
  await expect(ended.getByRole('button')).toHaveText(['删除', '统计', '详情'])
  await ended.getByRole('button', { name: '删除' }).click()
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await expectText(page, '删除成功')
  expect(activitiesOf(world)).not.toContain(activity)
  expect(sent(world, '/apishop/activity/stopActivity')).toEqual([JSON.stringify({ activityID: activity?.id })])
})

test("a late QR code of another activity doesn't change the poster", async ({ page, open, world }) => {
  await open(LIST)
  const cards = shownPage(page).locator('article')
  const release = world.holdNext(QR_CODE)
  await cards.nth(0).getByRole('button', { name: '分享' }).click()
  await expect.poll(() => world.requests.at(-1)?.path).toBe(QR_CODE)
  await page.locator('.cancel:visible').click()
  await cards.nth(1).getByRole('button', { name: '分享' }).click()
  const code = page.locator('svg image[href*="codes/activity"]')
  const second = `activity-${activitiesOf(world)[1]?.id}.svg`
  await expect(code).toHaveAttribute('href', new RegExp(second))
  release()
  await page.getByRole('button', { name: '保存海报' }).click()
  await expectText(page, '保存成功')
  await expect(code).toHaveAttribute('href', new RegExp(second))

  world.answerNext(QR_CODE, { code: 1, message: '稍后再试', times: 3 })
  await page.locator('.cancel:visible').click()
  await cards.nth(2).getByRole('button', { name: '分享' }).click()
  await page.getByRole('button', { name: '微信朋友圈' }).click()
  await expectText(page, '二维码生成失败')
})

test.describe('a salesperson', () => {
  test.use({ account: phoneOf.salesperson })

  test('can share activities, but not publish them or see full phone numbers', async ({
    page,
    open,
    world,
    server,
  }) => {
    const account = world.requireAccount(phoneOf.salesperson)
    account.auth_ids = account.auth_ids.filter((id) => id !== 5)
    await open(LIST)
    const running = shownPage(page).locator('article', { hasText: '进行中' }).first()
    await expect(running.getByRole('button')).toHaveText(['分享', '统计', '详情'])
    await expect(shownPage(page).getByRole('button', { name: '发布', exact: true })).toHaveCount(0)

    await open((await addressBook(server))(STATS))
    await expect(shownPage(page).locator('article').first()).toContainText(/\d{3}\*{4}\d{4}/)
  })
})
