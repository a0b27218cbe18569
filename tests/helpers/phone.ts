import { expect, test as base, type BrowserContext, type Locator, type Page } from '@playwright/test'
import { startServer, type RunningServer } from '../../server'
import { accountRecord } from '../../server/areas/auth/signing-in'
import { phoneOf } from '../../server/people'
import type { World } from '../../server/world'
import { missingPictures, watchErrors } from './errors'

export { expect }

interface Phone {
  /** Phone number of the signed-in account; empty if signed out. */
  account: string
  /** Turns on the data saver. Without prefetching, slow and fast machines behave alike. */
  savesData: boolean
  /** Environment variable with the build to run. */
  build: string
  server: RunningServer
  /** The back end's state: journeys change it and read what the app sent. */
  world: World
  /** All errors on the screen; they fail the test. A test that causes some on purpose removes them. */
  errors: string[]
  /** Opens the app at a page; by default, at its first page. */
  open: (route?: string) => Promise<void>
  /** Opens the app on another user's phone: `const boss = await openAs(phoneOf.boss, route)`. */
  openAs: (account: string, route?: string) => Promise<Page>
}

/** Each test gets its own phone and back end, and fails on anything that a user should never see. */
export const test = base.extend<Phone>({
  account: [phoneOf.boss, { option: true }],
  savesData: [true, { option: true }],
  build: ['APP', { option: true }],

  server: async ({ build }, use) => {
    const server = await startServer({ dist: process.env[build] })
    await use(server)
    await server.close()
  },
  world: ({ server }, use) => use(server.world),
  baseURL: ({ server }, use) => use(server.url),
  storageState: ({ server, account }, use) => use(storedOn(server, account)),

  context: async ({ context, savesData }, use) => {
    await preparePhone(context, savesData)
    await use(context)
  },

  errors: [
    async ({ page, server }, use) => {
      const errors = await watchErrors(page, server.url)
      await use(errors)
      expect([...errors, ...(await missingPictures(page))]).toEqual([])
    },
    { auto: true },
  ],

  open: ({ page }, use) => use((route = '') => openPage(page, `/#${route}`)),

  openAs: async ({ browser, server, errors, savesData }, use) => {
    const phones: BrowserContext[] = []
    await use(async (account, route = '') => {
      const phone = await browser.newContext({ baseURL: server.url, storageState: storedOn(server, account) })
      phones.push(phone)
      await preparePhone(phone, savesData)
      const screen = await phone.newPage()
      await watchErrors(screen, server.url, errors)
      await openPage(screen, `/#${route}`)
      return screen
    })
    for (const phone of phones) await phone.close()
  },
})

/** Delays responses and pictures by this many milliseconds, to find journeys that would fail on a busy machine. */
const LATE = Number(process.env.LATE ?? 0)

/** A new page ignores taps for a moment, in case of a double tap. Tests tap at once, so this is turned off. */
export async function preparePhone(context: BrowserContext, saveData = true) {
  if (LATE)
    await context.route(/\/(apishop|uploads)\//, async (route) => {
      await new Promise((done) => setTimeout(done, LATE))
      await route.fallback()
    })
  await context.addInitScript((saveData) => {
    const sheet = new CSSStyleSheet()
    sheet.replaceSync('@media (prefers-reduced-motion) { .page > * { animation: none !important } }')
    document.adoptedStyleSheets.push(sheet)
    Object.defineProperty(navigator, 'connection', { value: { saveData } })
  }, saveData)
}

/** The visible page. Others are hidden below it. */
export const shownPage = (screen: Page) => screen.locator('.page:not(.hidden)')

export const expectRoute = (screen: Page, route: string) =>
  expect(shownPage(screen)).toHaveAttribute('data-route', route)
export const tap = (screen: Page, name: string) => shownPage(screen).getByRole('button', { name, exact: true }).click()
/** Taps a button twice without delay, even on a slow machine. */
export const tapTwice = (button: Locator) =>
  button.evaluate((element: HTMLElement) => [1, 2].forEach(() => element.click()))
/** Two taps on one button within 0.4 s count as one. Wait before a second one that should count. */
export const pauseBetweenTaps = (screen: Page) => screen.waitForTimeout(400)
/** Types character by character, without the pauses of a slow machine. */
export const type = (field: Locator, text: string) =>
  field.evaluate((input: HTMLInputElement, text) => {
    for (const sign of text) {
      input.value += sign
      input.dispatchEvent(new Event('input', { bubbles: true }))
    }
  }, text)
/** Expects visible text on the current page or over it. */
export const expectText = (screen: Page, text: string | RegExp) =>
  expect(screen.getByText(text).filter({ visible: true })).toBeVisible()

/** Waits until the page has rendered twice and is idle. */
export const waitForRender = (screen: Page) =>
  screen.evaluate(
    () =>
      new Promise<void>((done) =>
        requestAnimationFrame(() => requestAnimationFrame(() => requestIdleCallback(() => done(), { timeout: 1000 }))),
      ),
  )

/**
 * Drags with a touch, which the browser itself recognizes as a scroll, swipe or pull. `pause` is a pause before the
 * movement, in milliseconds.
 */
export async function drag(page: Page, from: [x: number, y: number], to: [x: number, y: number], pause = 0) {
  const browser = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', at: number) =>
    browser.send('Input.dispatchTouchEvent', {
      type,
      touchPoints:
        type === 'touchEnd' ? [] : [{ x: from[0] + (to[0] - from[0]) * at, y: from[1] + (to[1] - from[1]) * at }],
    })
  await touch('touchStart', 0)
  await page.waitForTimeout(pause)
  for (let i = 1; i <= 10; i++) await touch('touchMove', i / 10)
  await touch('touchEnd', 1)
}

/** Loses the next response of a path: the server processes the request, but the phone gets an error. */
export const loseResponse = (screen: Page, path: string) =>
  screen.route(
    `**/${path}*`,
    async (route) => {
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )

/** Delays files of the app, such as the code of an area, until the returned function is called. */
export async function holdFiles(screen: Page, pattern: string) {
  let release = () => {}
  const released = new Promise<void>((done) => (release = done))
  await screen.route(pattern, (route) => released.then(() => route.continue()))
  return release
}

/** Returns the request bodies that the app has sent to a path, as JSON. */
export const sent = (world: World, path: string) =>
  world.requests.filter((request) => request.path === path).map(({ body }) => JSON.stringify(body))

export async function openPage(screen: Page, address: string) {
  await screen.goto(address)
  await expect(shownPage(screen)).toBeVisible()
}

/** Opens a page on top of the current one, as a link does. */
export const followLink = (screen: Page, address: string) =>
  screen.evaluate((address) => void (location.hash = address), address)

/** Returns the storage of a phone on which an account is signed in. */
export function storedOn({ url, world }: RunningServer, phone: string) {
  const kept: Record<string, unknown> = { launchFlag: true }
  const account = world.account(phone)
  const store = account && world.store(account.shop_id)
  if (account && store) {
    const JuserInfo = accountRecord(account, store)
    Object.assign(kept, { Jtoken: world.signIn(account), JisLogin: true, JuserInfo, accountID: account.id })
  }
  const localStorage = Object.entries(kept).map(([key, value]) => ({
    name: `app:${key}`,
    value: JSON.stringify(value),
  }))
  return { cookies: [], origins: [{ origin: url, localStorage }] }
}
