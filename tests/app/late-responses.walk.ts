import { expect, test, type Page } from '@playwright/test'
import { builtRoutes } from '../../scripts/routes'
import { startServer } from '../../server'
import { phoneOf } from '../../server/people'
import { addressBook } from '../helpers/addresses'
import { followLink, openPage, shownPage, storedOn } from '../helpers/phone'

/** Pages that can't be left by going back, such as tabs, and those that open a picker at once. */
const LEFT_OUT = /\/(main|tabBar)\/|guide|webview|cutImage/
const OTHER_PAGE = '/pages/mine/settingAbout/settingAbout'
const FIRST_PAGE = '/pages/mine/feedback/feedback'
const PAGES_PER_TEST = 12
/** Elements tapped on each page. Those further down are mostly alike. */
const MAX_TAPS = 12

const state = (screen: Page) =>
  screen.evaluate(() => {
    const over = [...document.querySelectorAll<HTMLElement>('.van-dialog, .van-action-sheet, .van-popup')]
    return {
      route: document.querySelector<HTMLElement>('.page:not(.hidden)')?.dataset.route,
      over: over.filter((box) => box.checkVisibility({ visibilityProperty: true })).map((box) => box.innerText),
    }
  })

/** Runs in the page. Fills in the form, as an empty one would only show errors. */
function fill(phone: string) {
  const fields = document.querySelectorAll<HTMLInputElement>('.page:not(.hidden) :is(input:not([type=file]), textarea)')
  for (const field of fields) {
    if (field.readOnly || field.disabled || field.value || !field.checkVisibility()) continue
    const text = field.type === 'tel' ? phone : /numeric|decimal/.test(field.inputMode) ? '12' : '测试'
    const kind = field instanceof HTMLTextAreaElement ? HTMLTextAreaElement : HTMLInputElement
    Object.getOwnPropertyDescriptor(kind.prototype, 'value')?.set?.call(field, text)
    field.dispatchEvent(new Event('input', { bubbles: true }))
  }
}

/** Runs in the page. Confirms the dialog that a tap may have opened. */
function confirmDialog() {
  const answers = [...document.querySelectorAll<HTMLElement>('.van-dialog__confirm')]
  answers.find((answer) => answer.checkVisibility({ visibilityProperty: true }))?.click()
}

/** Taps an element of the page and returns its name; `undefined` if there are no more. */
const tapAt = (screen: Page, index: number) =>
  screen.evaluate((index) => {
    const things = document.querySelectorAll<HTMLElement>(
      '.page:not(.hidden) :is(button, .van-cell--clickable, [role="button"], [role="switch"], [role="link"], a)',
    )
    const seen = [...things].filter((thing) => thing.checkVisibility({ visibilityProperty: true }))
    const thing = seen[index]
    if (thing && !thing.closest('.back')) thing.click()
    return thing && (thing.innerText || thing.ariaLabel || `${index + 1}`)
  }, index)

/** Waits until the page has rendered, or reloaded, as some taps restart the app. */
const waitForRender = (screen: Page) =>
  screen
    .evaluate(() => new Promise<void>((done) => requestAnimationFrame(() => requestAnimationFrame(() => done()))))
    .catch(() => screen.waitForLoadState())

const areaOf = (route: string) => route.split('/')[2] ?? ''
const routes = builtRoutes.filter((route) => !LEFT_OUT.test(route))
/** Pages by area, so that `npm run walk -- -g marketing` checks one area. Large areas are split. */
const parts = [...new Set(routes.map(areaOf))].flatMap((area) => {
  const own = routes.filter((route) => areaOf(route) === area)
  return own.flatMap((_, index) =>
    index % PAGES_PER_TEST ? [] : [{ area, from: index + 1, own: own.slice(index, index + PAGES_PER_TEST) }],
  )
})

/**
 * Taps each element while no response arrives, leaves the page and opens another one. The late responses must not
 * change the new page.
 */
for (const { area, from, own } of parts) {
  test(`a late response changes no other page: ${area}, from page ${from}`, async ({ browser }) => {
    test.setTimeout(600_000)
    const server = await startServer({ dist: process.env.APP })
    const { world } = server
    const addressOf = await addressBook(server)
    const found: string[] = []

    const phone = await browser.newContext({ baseURL: server.url, storageState: storedOn(server, phoneOf.boss) })
    const screen = await phone.newPage()
    const open = pendingRequests(screen)
    const waitForIdle = () => expect.poll(() => open.size).toBe(0)
    const go = async (address: string) => {
      await followLink(screen, address)
      await expect(shownPage(screen)).toHaveAttribute('data-route', address.replace(/\?.*/, ''))
      await waitForIdle()
    }
    /** Restarts the app without session data, and signs in again if a tap has signed out. */
    const start = async () => {
      const kept = storedOn(server, phoneOf.boss).origins[0]?.localStorage ?? []
      await screen.goto('/static/logo.png')
      await screen.evaluate((kept) => {
        sessionStorage.clear()
        for (const { name, value } of kept) localStorage.setItem(name, value)
      }, kept)
      await openPage(screen, `/#${FIRST_PAGE}`)
      await waitForIdle()
    }

    for (const route of own) {
      const isThere = async () => {
        const { route: now, over } = await state(screen)
        return now === route && over.length === 0
      }
      for (let index = 0; index < MAX_TAPS; index++) {
        if (index === 0 || !(await isThere())) {
          await start()
          await go(addressOf(route)).catch(() => {})
          if (!(await isThere())) break
        }
        let release = () => {}
        world.answerNext('*', { until: new Promise((done) => (release = done)), times: Infinity })
        await screen.evaluate(fill, phoneOf.boss)
        const name = await tapAt(screen, index)
        await waitForRender(screen)
        await screen.evaluate(confirmDialog)
        await waitForRender(screen)
        const asks = open.size > 0
        if (name && asks && (await isThere())) {
          // The first press of back waits for a pending request, the second one leaves.
          for (let presses = 0; presses < 2 && (await isThere()); presses++) {
            await screen.evaluate(() => history.back())
            await expect
              .poll(isThere, { timeout: 1000 })
              .toBe(false)
              .catch(() => {})
          }
          if (!(await isThere())) {
            await followLink(screen, OTHER_PAGE)
            await expect(shownPage(screen)).toHaveAttribute('data-route', OTHER_PAGE)
            const there = JSON.stringify(await state(screen))
            release()
            world.answerAsUsual()
            await waitForIdle()
            await waitForRender(screen)
            const late = JSON.stringify(await state(screen))
            if (late !== there) found.push(`${route} · ${name}: ${late}`)
          }
        }
        release()
        world.answerAsUsual()
        if (!name) break
        // Close a page that has opened, to tap the next element.
        if (!(await isThere())) await screen.evaluate(() => history.back())
        await waitForRender(screen)
        await waitForIdle()
      }
    }
    await server.close()
    expect(found).toEqual([])
  })
}

function pendingRequests(screen: Page) {
  const open = new Set<object>()
  screen.on('request', (request) => request.url().includes('/apishop/') && open.add(request))
  screen.on('requestfinished', (request) => void open.delete(request))
  screen.on('requestfailed', (request) => void open.delete(request))
  return open
}
