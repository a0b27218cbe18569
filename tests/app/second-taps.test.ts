import type { Locator, Page } from '@playwright/test'
import { phoneOf } from '../../server/people'
import { addressBook } from '../helpers/addresses'
import {
  drag,
  expect,
  expectRoute,
  expectText,
  holdFiles,
  loseResponse,
  pauseBetweenTaps,
  sent,
  shownPage,
  tap,
  test,
  waitForRender,
} from '../helpers/phone'

/**
 * Actions on pages that stay open: the taps, the call that they send, and the call that the page reloads afterwards.
 * `isRepeatable`: the page offers the same button again after a success, such as 刷新.
 */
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
    isRepeatable: true,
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

/** Taps without waiting, as an impatient user does. Missing and disabled buttons are skipped. */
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

for (const { page: route, taps, sends, reads, isRepeatable } of actions) {
  test.describe(route, () => {
    test.beforeEach(async ({ page, open, server }) => {
      await open((await addressBook(server))(route))
      await expect(page.getByRole('button', { name: taps[0], exact: true }).first()).toBeVisible()
    })

    test('a second tap sends nothing until the page shows the result of the first', async ({ page, world }) => {
      await page.clock.install()
      const release = world.holdNext(sends)
      const releaseReload = world.holdNext(reads)
      await press(page, taps)
      await press(page, taps)
      await expect.poll(() => sent(world, sends).length).toBe(1)
      release()
      for (const ms of [100, 1500, 1500]) {
        await page.clock.runFor(ms)
        await press(page, taps)
      }
      await expect.poll(() => world.requests.at(-1)?.path).toBe(reads)
      await press(page, taps)
      releaseReload()
      expect(sent(world, sends)).toHaveLength(1)
    })

    test('a request without a response is looked up and asks before it is repeated', async ({ page, world }) => {
      await loseResponse(page, sends.slice(1))
      await press(page, taps)
      await expectText(page, /网络连接失败/)
      const button = shownPage(page).getByRole('button', { name: taps[0], exact: true })
      if (isRepeatable) {
        await page.reload()
        await button.click()
        for (const name of taps.slice(1)) await page.getByRole('button', { name, exact: true }).click()
        await expectText(page, /上次提交没有收到回复/)
        await page.getByRole('button', { name: '取消', exact: true }).click()
      } else await expect(button).toBeHidden()
      expect(sent(world, sends)).toHaveLength(1)
    })
  })
}

test('a request interrupted by a reload asks before it is repeated', async ({ page, open, server, world }) => {
  await open((await addressBook(server))('/pages/client/myXuncheDetail/myXuncheDetail'))
  const renew = async () => {
    await shownPage(page).getByRole('button', { name: '刷新', exact: true }).click()
    await page.getByRole('button', { name: '确定', exact: true }).click()
  }
  const release = world.holdNext('/apishop/xunche/update')
  await renew()
  await expect.poll(() => sent(world, '/apishop/xunche/update').length).toBe(1)
  await page.reload()
  release()
  await renew()
  await expectText(page, /上次提交没有收到回复/)
})

test("requesting a code doesn't count as an interrupted submission", async ({ page, open, world }) => {
  await open('/pages/mine/bindAlipay/bindAlipay')
  const release = world.holdNext('/apishop/shop/verifyPhoneSms')
  await tap(page, '发送验证码')
  await expect.poll(() => sent(world, '/apishop/shop/verifyPhoneSms').length).toBe(1)
  await page.reload()
  release()
  await page.getByPlaceholder('请输入验证码').fill('000000')
  await tap(page, '下一步')
  await expect.poll(() => sent(world, '/apishop/shop/verifyPhone').length).toBe(1)
})

/** Taps twice with a finger. The clock stands still meanwhile, however slow the machine is. */
async function doubleTap(page: Page, button: Locator) {
  const { x = 0, y = 0 } = (await button.boundingBox()) ?? {}
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 5000))
  for (let tap = 0; tap < 2; tap++) await page.touchscreen.tap(x + 20, y + 20)
}

for (const [what, route, opener] of [
  ['window', '/pages/main/message/message', /^发布$/],
  ['sheet', '/pages/mine/setting/setting', /^退出登录/],
  ['sheet page', '/pages/marketing/findCar/findCar', /^寻车有效期/],
] as const)
  test(`a double tap opens a ${what}, which a later tap beside it closes`, async ({ page, open }) => {
    const opened = page.locator('[role=dialog], .sheet-page').filter({ visible: true })
    await page.clock.install()
    await open(route)
    await doubleTap(page, shownPage(page).getByRole('button', { name: opener }))
    await page.clock.runFor(500)
    await expect(opened).toBeVisible()
    await page.touchscreen.tap(180, 60)
    await page.clock.runFor(500)
    await expect(opened).toBeHidden()
  })

test('a double tap closes a dialog and opens nothing below it', async ({ page, open }) => {
  await page.clock.install()
  await open('/pages/client/findCar/findCar')
  await shownPage(page).getByRole('button', { name: '更新' }).first().click()
  await doubleTap(page, page.getByRole('dialog').getByRole('button', { name: '取消' }))
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expectRoute(page, '/pages/client/findCar/findCar')
})

test('a double tap beside a sheet page closes it and opens nothing below it', async ({ page, open }) => {
  const form = '/pages/marketing/findCar/findCar'
  await page.clock.install()
  await open(form)
  await shownPage(page).getByText('寻车有效期').click()
  await expect(page.locator('.sheet-page')).toBeVisible()
  await doubleTap(page, page.locator(`[data-route="${form}"]`).getByText('请选择寻车车型'))
  await expect(page.locator('.sheet-page')).toHaveCount(0)
  await expectRoute(page, form)
})

test('a double tap opens a keypad without typing, but a later tap types', async ({ page, open, server }) => {
  await page.clock.install()
  await open((await addressBook(server))('/pages/usedcar/platformActivitySignup/platformActivitySignup'))
  const button = await shownPage(page).getByRole('button', { name: '核销', exact: true }).boundingBox()
  const press = () => page.touchscreen.tap((button?.x ?? 0) + 80, (button?.y ?? 0) + 20)
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 5000))
  await press()
  await page.clock.runFor(350)
  // The keys have appeared under the finger.
  const key = await page.getByRole('button', { name: 'X', exact: true }).elementHandle()
  await key?.waitForElementState('stable')
  await press()
  const typed = page.getByRole('status', { name: /^已输入/ })
  await expect(typed).toHaveText('')
  await page.clock.runFor(100)
  await press()
  await expect(typed).toHaveText(/^[A-Z]$/)
})

test.describe('with animations', () => {
  test.use({ account: phoneOf.provider, contextOptions: { reducedMotion: 'no-preference' } })

  test('a tap on a sheet that is still opening hits the row that will be there', async ({ page, open, server }) => {
    await open((await addressBook(server))('/pages/client/baojia/baojia'))
    await page.evaluate(() => document.documentElement.style.setProperty('--van-duration-base', '60s'))
    const validity = shownPage(page).getByRole('button', { name: '报价有效期' })
    await validity.click()
    await expect(page.locator('.van-popup[class*="-enter-active"]')).toBeAttached()
    const finalY = await page.getByRole('button', { name: '3天' }).evaluate((row) => {
      const below = row.closest('.van-popup')!.getBoundingClientRect().bottom - row.getBoundingClientRect().bottom
      return innerHeight - below - 10
    })
    await page.touchscreen.tap(180, finalY)
    await expect(validity).toContainText('3天')
  })
})

test('a response that arrives during a tap moves nothing under the finger', async ({ page, open, world }) => {
  await page.clock.install()
  const respond = world.holdNext('/apishop/workbench/frequent')
  await open('/pages/tabBar/workbench/workbench')
  const tool = await shownPage(page).getByRole('button', { name: '销售话术' }).boundingBox()
  const place: [x: number, y: number] = [(tool?.x ?? 0) + 20, (tool?.y ?? 0) + 20]
  // On a slow machine, the touch would be too long for a tap.
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 5000))
  const touched = page.evaluate(() => new Promise((done) => addEventListener('pointerdown', done, { once: true })))
  await Promise.all([drag(page, place, place, 300), touched.then(respond)])
  await page.clock.resume()
  await expectRoute(page, '/pages/shop/verbalTrick/verbalTrick')
})

test('responses to a pull and a swipe appear at once', async ({ page, open, world }) => {
  await page.clock.install()
  await open('/pages/mine/collect/collect')
  const cards = shownPage(page).locator('.favourite-car:visible')
  await expect(cards).toHaveCount(4)
  // While the clock stands still, a delayed response never appears.
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 5000))
  world.answerNext('/apishop/resource/collectionList', { data: { data: [], total: 0 } })
  await drag(page, [180, 200], [180, 600])
  await expect(cards).toHaveCount(0)
  await drag(page, [300, 400], [100, 420])
  await expect(cards.first()).toBeVisible()
})

/** Name of a button, its index among buttons of this name, and the answers to the questions that follow. */
type Tap = [name: string, place?: number, ...answers: string[]]

/**
 * Taps in quick succession on a slow connection, before the first response. All of them must reach the server.
 * `steps` leads there from the page, and names the pages that open. `types` is text to enter before. `fails` is a call
 * that fails this many times.
 */
const quickTaps: {
  what: string
  page: string
  steps?: string[]
  types?: string
  fails?: [path: string, times: number]
  taps: Tap[]
  sends: string[]
}[] = [
  {
    what: 'two requests are approved',
    page: '/pages/usedcar/workBacklog/workBacklog',
    taps: [
      ['同意', 2],
      ['同意', 3],
    ],
    sends: ['subAccount/agreeBusinessApply'],
  },
  {
    what: 'three customers are claimed',
    page: '/pages/management/customer/customer',
    steps: ['客户管理', '客户公海'],
    taps: [['领取'], ['领取', 1], ['领取', 2]],
    sends: ['customer/receiveCustomer'],
  },
  {
    what: 'three favourites are removed',
    page: '/pages/mine/collect/collect',
    taps: [['取消'], ['取消', 1], ['取消', 2]],
    sends: ['resource/cancelCollection'],
  },
  {
    what: 'a lead advances by two stages',
    page: '/pages/management/clueDetail/clueDetail',
    taps: [['明确意向'], ['加微信']],
    sends: ['clueV2/editStatus'],
  },
  {
    what: 'a chat is pinned, then muted',
    page: '',
    steps: ['何文舟', '/pages/marketing/chatRoom/chatRoom', '更多'],
    taps: [['置顶消息'], ['屏蔽消息']],
    sends: ['communication/chatListSetTop', 'communication/setShield'],
  },
  {
    what: 'one conversation is pinned, and another removed',
    page: '',
    taps: [['置顶'], ['移除', 2]],
    sends: ['communication/chatListSetTop', 'communication/delChatList'],
  },
  {
    what: 'a car is added to the favourites, then a viewing booked',
    page: '/pages/usedcar/usedcarDetail/usedcarDetail',
    taps: [['收藏'], ['预约看车']],
    sends: ['usedcar/collection', 'usedcar/shopMakeAppointment'],
  },
  {
    what: 'one request for a car is cancelled, and another renewed',
    page: '/pages/client/findCar/findCar',
    taps: [
      ['取消寻车', 0, '确定'],
      ['更新', 1, '确定'],
    ],
    sends: ['xunche/cancel', 'xunche/update'],
  },
  {
    what: 'an activity is stopped although others failed to load',
    page: '/pages/marketing/storeActivity/storeActivity',
    fails: ['activity', 1],
    steps: ['进行中'],
    taps: [['终止', 0, '确认终止']],
    sends: ['activity/stopActivity'],
  },
  {
    what: 'a customer is released although the follow-up records failed to load',
    page: '/pages/management/customerDetail/customerDetail',
    fails: ['customer/salesFollowList', 99],
    steps: ['更多'],
    taps: [['回收', 0, '确定']],
    sends: ['customer/recoveryCustomer'],
  },
  {
    what: 'a comment is posted although the others failed to load',
    page: '/pages/marketing/momentDetail/momentDetail',
    fails: ['workCircle/commentList', 99],
    steps: ['评论自己的动态~'],
    types: '恭喜提车',
    taps: [['发布']],
    sends: ['workCircle/comment'],
  },
]

for (const { what, page: route, steps = [], types, fails, taps, sends } of quickTaps) {
  test(`on a slow connection, ${what}`, async ({ page, open, server, world }) => {
    const [first = '', ...others] = sends.map((path) => `/apishop/${path}`)
    if (fails) world.answerNext(`/apishop/${fails[0]}`, { code: 1, message: '读取失败', times: fails[1] })
    await open(route && (await addressBook(server))(route))
    const named = (name: string) =>
      shownPage(page)
        .getByRole('button', { name, exact: true })
        .or(shownPage(page).getByRole('switch', { name, exact: true }))
    for (const step of steps) {
      if (step.startsWith('/')) await expectRoute(page, step)
      else
        await named(step)
          .or(shownPage(page).getByText(step, { exact: true }))
          .filter({ visible: true })
          .first()
          .click()
    }
    if (types) await page.locator('textarea:visible').fill(types)
    const buttons = []
    for (const [name, place = 0] of taps) {
      await named(name).nth(place).click({ trial: true })
      buttons.push(await named(name).nth(place).elementHandle())
    }

    const release = world.holdNext(first)
    for (const [index, [, , ...answers]] of taps.entries()) {
      // Double tap the position of the button, whatever covers it.
      await buttons[index]?.dblclick({ force: true })
      if (index === 1) release()
      for (const name of answers) await page.getByRole('dialog').getByRole('button', { name, exact: true }).click()
      await expect.poll(() => sent(world, first).length).toBeGreaterThan(0)
    }
    release()
    const all = () => [first, ...others].flatMap((path) => sent(world, path))
    await expect.poll(() => all().length).toBe(taps.length)
    await waitForRender(page)
    expect(all()).toHaveLength(taps.length)
  })
}

test('a tap while the list reloads takes effect afterwards', async ({ page, open, world }) => {
  await open('/pages/mine/myUsedcar/myUsedcar')
  const takeDown = shownPage(page).getByRole('button', { name: '下架', exact: true })
  const next = await takeDown.nth(1).boundingBox()
  const release = world.holdNext('/apishop/usedcar/myResourceList')
  await takeDown.first().click()
  await expectText(page, '下架成功')
  // Tap the position, whatever covers the button.
  await page.touchscreen.tap((next?.x ?? 0) + 10, (next?.y ?? 0) + 10)
  release()
  await expect.poll(() => sent(world, '/apishop/usedcar/cancelResource').length).toBe(2)
})

test('a title bar button tapped twice before its page has loaded works once afterwards', async ({ page, open }) => {
  const release = await holdFiles(page, '**/assets/usedcar-*.js')
  await open('/pages/usedcar/specialResource/specialResource')
  await tap(page, '更多')
  await pauseBetweenTaps(page)
  await tap(page, '更多')
  release()
  const chat = page.getByRole('dialog', { name: '打开微信客服' })
  await chat.getByRole('button', { name: '取消' }).click()
  await expect(chat).toBeHidden()
})

/** A second action of the same kind, with another meaning. It waits until the page shows the result of the first. */
const secondActions = [
  {
    what: 'a second tag is created',
    page: '/pages/management/productTag/productTag',
    buttons: ['新建标签', '新建标签'],
    field: '输入标签名称',
    types: ['七座家用', '首付低'],
    sends: 'customer/addIntentionTag',
    reads: 'customer/intentionTagList',
  },
  {
    what: 'another department gets the same target',
    page: '/pages/management/teamTasks/teamTasks',
    buttons: ['二手车部 设置成交量', '网络营销部 设置成交量'],
    field: '请输入',
    types: ['5', '5'],
    sends: 'teamtask/turnover',
    reads: 'teamtask',
  },
]

for (const { what, page: route, buttons, field, types, sends, reads } of secondActions)
  test(`while the page reloads, ${what}`, async ({ page, open, world }) => {
    await open(route)
    const button = (name = '') => shownPage(page).getByRole('button', { name, exact: true }).first()
    await expect(button(buttons[0])).toBeVisible()
    const release = world.holdNext(`/apishop/${reads}`)
    const typed = page.getByPlaceholder(field).filter({ visible: true })
    for (const [index, text] of types.entries()) {
      await button(buttons[index]).click()
      await typed.fill(text)
      await pauseBetweenTaps(page)
      await page.getByRole('dialog').getByRole('button', { name: '确认' }).click()
      if (index === 0) await expect(typed).toBeHidden()
    }
    release()
    await expect.poll(() => sent(world, `/apishop/${sends}`).length).toBe(2)
  })
