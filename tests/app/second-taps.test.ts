import type { Page } from '@playwright/test'
import { addressBook } from '../helpers/addresses'
import { expect, says, sent, shownPage, test } from '../helpers/phone'

/** What is done by a tap, or by several one after the other, and what the page reads again afterwards; `stays`: it can be done again. */
const actions = [
  {
    page: '/pages/mine/pushHandle/appointmentToStore',
    taps: ['已到店'],
    sends: '/apishop/clueV2/confirmArrival',
    reads: '/apishop/clueV2/arrivalRemindInfo',
  },
  {
    page: '/pages/client/myXuncheDetail/myXuncheDetail',
    taps: ['刷新', '确定'],
    sends: '/apishop/xunche/update',
    reads: '/apishop/xunche/detail',
    stays: true,
  },
  {
    page: '/pages/mine/pushHandle/non-subgenus-order',
    taps: ['通过'],
    sends: '/apishop/subAccount/agreeBusinessApply',
    reads: '/apishop/subAccount/applyInfo',
  },
  {
    page: '/pages/usedcar/platformActivityDetail/platformActivityDetail',
    taps: ['核 销'],
    sends: '/apishop/platformActivity/writeOff',
    reads: '/apishop/platformActivity/bargainDetail',
  },
]

/** At once, as an impatient thumb does it: what isn't there, or can't be pressed, is missed. */
const press = (page: Page, taps: string[]) =>
  page.evaluate(async (taps) => {
    for (const name of taps) {
      const seen = [...document.querySelectorAll<HTMLButtonElement>('button:enabled')].filter(
        (button) => button.textContent?.trim() === name && button.checkVisibility({ visibilityProperty: true }),
      )
      seen[0]?.click()
      await new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done)))
    }
  }, taps)

for (const { page: route, taps, sends, reads, stays } of actions) {
  test.describe(route, () => {
    test.beforeEach(async ({ page, open, server }) => {
      await open((await addressBook(server))(route))
      await expect(page.getByRole('button', { name: taps[0], exact: true }).first()).toBeVisible()
    })

    test('a second tap sends nothing while the first is on its way, and before the page shows what came of it', async ({
      page,
      world,
    }) => {
      await page.clock.install()
      const answer = world.holdNext(sends)
      const read = world.holdNext(reads)
      await press(page, taps)
      await press(page, taps)
      await expect.poll(() => sent(world, sends).length).toBe(1)
      answer()
      for (const ms of [100, 1500, 1500]) {
        await page.clock.runFor(ms)
        await press(page, taps)
      }
      await expect.poll(() => world.requests.at(-1)?.path).toBe(reads)
      await press(page, taps)
      read()
      expect(sent(world, sends)).toHaveLength(1)
    })

    test('what went out without an answer is looked up, and asks before it goes out again', async ({ page, world }) => {
      await page.route(
        `**${sends}*`,
        async (route) => {
          await route.fetch()
          await route.abort()
        },
        { times: 1 },
      )
      await press(page, taps)
      await says(page, /网络连接失败/)
      const button = shownPage(page).getByRole('button', { name: taps[0], exact: true })
      if (stays) {
        await page.reload()
        await button.click()
        for (const name of taps.slice(1)) await page.getByRole('button', { name, exact: true }).click()
        await says(page, /刚才的提交没有收到回复/)
        await page.getByRole('button', { name: '取消', exact: true }).click()
      } else await expect(button).toBeHidden()
      expect(sent(world, sends)).toHaveLength(1)
    })
  })
}

test('what was on its way when the phone dropped the app asks before it goes out again', async ({
  page,
  open,
  server,
  world,
}) => {
  await open((await addressBook(server))('/pages/client/myXuncheDetail/myXuncheDetail'))
  const renew = async () => {
    await shownPage(page).getByRole('button', { name: '刷新', exact: true }).click()
    await page.getByRole('button', { name: '确定', exact: true }).click()
  }
  const answer = world.holdNext('/apishop/xunche/update')
  await renew()
  await expect.poll(() => sent(world, '/apishop/xunche/update').length).toBe(1)
  await page.reload()
  answer()
  await renew()
  await says(page, /刚才的提交没有收到回复/)
})

/** What is done to one row after the other, quicker than any answer. */
const rowActions = [
  { page: '/pages/mine/collect/collect', taps: ['取消'], sends: '/apishop/resource/cancelCollection' },
  { page: '/pages/client/findCar/findCar', taps: ['更新', '确定'], sends: '/apishop/xunche/update' },
]

for (const { page: route, taps, sends } of rowActions) {
  test(`${route}: a tap on the next row is not lost`, async ({ page, open, world }) => {
    await open(route)
    const rows = shownPage(page)
      .locator('[data-row]')
      .filter({ has: page.getByRole('button', { name: taps[0], exact: true }) })
    await expect(rows.nth(1)).toBeVisible()
    const answer = world.holdNext(sends)
    for (const row of [0, 1]) {
      await rows.nth(row).evaluate((element, name) => {
        const buttons = [...element.querySelectorAll('button')]
        buttons.find(({ textContent }) => textContent?.trim() === name)?.click()
      }, taps[0])
      for (const name of taps.slice(1)) await page.getByRole('button', { name, exact: true }).click()
    }
    await expect.poll(() => new Set(sent(world, sends)).size).toBe(2)
    answer()
  })
}
