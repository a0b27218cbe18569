import type { Page } from '@playwright/test'
import { addressBook } from '../helpers/addresses'
import { expect, says, sent, test } from '../helpers/phone'

/** What is done by a tap, or by several one after the other, and what the page reads again afterwards. */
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

for (const { page: route, taps, sends, reads } of actions) {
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

    test('what went out without an answer asks before it goes out again', async ({ page, world }) => {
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
      await press(page, taps)
      await says(page, /刚才的提交没有收到回复/)
      await page.getByRole('button', { name: '取消', exact: true }).click()
      expect(sent(world, sends)).toHaveLength(1)
    })
  })
}
