import { expect, test as base, type BrowserContext, type Locator, type Page } from '@playwright/test'
import { startServer, type RunningServer } from '../../server'
import { accountRecord } from '../../server/areas/auth/signing-in'
import { phoneOf } from '../../server/people'
import type { World } from '../../server/world'
import { missingPictures, watchFaults } from './faults'

export { expect }

interface Phone {
  /** Phone number of the signed-in account; empty for a phone on which nobody is signed in. */
  account: string
  /** Loads no more than it must, so that a slow machine meets the same as a quick one. */
  savesData: boolean
  /** Which build the phone runs, by the name of its setting. */
  build: string
  server: RunningServer
  /** The back end's state: journeys change it and read what the app sent. */
  world: World
  /** Whatever went wrong on the screen. A journey that lets something go wrong takes it out again. */
  faults: string[]
  /** Opens the app at a page, or at the one that it starts with. */
  open: (route?: string) => Promise<void>
  /** Somebody else has a phone too, and opens the app at a page: `const boss = await handTo(phoneOf.boss, route)`. */
  handTo: (account: string, route?: string) => Promise<Page>
}

/** Each test gets a phone of its own with a fresh back end, and fails on anything that a dealer should never see. */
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
    await steady(context, savesData)
    await use(context)
  },

  faults: [
    async ({ page, server }, use) => {
      const faults = await watchFaults(page, server.url)
      await use(faults)
      expect([...faults, ...(await missingPictures(page))]).toEqual([])
    },
    { auto: true },
  ],

  open: ({ page }, use) => use((route = '') => openPage(page, `/#${route}`)),

  handTo: async ({ browser, server, faults, savesData }, use) => {
    const phones: BrowserContext[] = []
    await use(async (account, route = '') => {
      const phone = await browser.newContext({ baseURL: server.url, storageState: storedOn(server, account) })
      phones.push(phone)
      await steady(phone, savesData)
      const screen = await phone.newPage()
      await watchFaults(screen, server.url, faults)
      await openPage(screen, `/#${route}`)
      return screen
    })
    for (const phone of phones) await phone.close()
  },
})

/** Holds every answer and picture back for so many milliseconds: a journey that falls then would fall on a busy machine. */
const LATE = Number(process.env.LATE ?? 0)

/** A machine taps each page as soon as it is there; the app takes that for the second tap of an impatient thumb. */
export async function steady(context: BrowserContext, saveData = true) {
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

/** The one page that a person sees; the others wait under it. */
export const shownPage = (screen: Page) => screen.locator('.page:not(.hidden)')

export const at = (screen: Page, route: string) => expect(shownPage(screen)).toHaveAttribute('data-route', route)
export const tap = (screen: Page, name: string) => shownPage(screen).getByRole('button', { name, exact: true }).click()
/** An impatient thumb, whose second tap no slow machine delays. */
export const tapTwice = (button: Locator) =>
  button.evaluate((element: HTMLElement) => [1, 2].forEach(() => element.click()))
/** Two taps on one button within 0.4 s are one: who means another one is slower. */
export const notAtOnce = (screen: Page) => screen.waitForTimeout(400)
/** Sign by sign, without the pauses that a slow machine would make. */
export const type = (field: Locator, text: string) =>
  field.evaluate((input: HTMLInputElement, text) => {
    for (const sign of text) {
      input.value += sign
      input.dispatchEvent(new Event('input', { bubbles: true }))
    }
  }, text)
/** On the shown page or over it; what a page below says doesn't count. */
export const says = (screen: Page, text: string | RegExp) =>
  expect(screen.getByText(text).filter({ visible: true })).toBeVisible()

/** Until the phone has drawn twice and has nothing left to do. */
export const drawn = (screen: Page) =>
  screen.evaluate(
    () =>
      new Promise<void>((done) =>
        requestAnimationFrame(() => requestAnimationFrame(() => requestIdleCallback(() => done(), { timeout: 1000 }))),
      ),
  )

/** A finger on the glass: the browser itself tells a scroll from a swipe and a pull. It may rest first, in ms. */
export async function drag(page: Page, from: [x: number, y: number], to: [x: number, y: number], rest = 0) {
  const browser = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', at: number) =>
    browser.send('Input.dispatchTouchEvent', {
      type,
      touchPoints:
        type === 'touchEnd' ? [] : [{ x: from[0] + (to[0] - from[0]) * at, y: from[1] + (to[1] - from[1]) * at }],
    })
  await touch('touchStart', 0)
  await page.waitForTimeout(rest)
  for (let i = 1; i <= 10; i++) await touch('touchMove', i / 10)
  await touch('touchEnd', 1)
}

/** The server does what it is asked next there, and the phone hears nothing. */
export const loseAnswer = (screen: Page, path: string) =>
  screen.route(
    `**/${path}*`,
    async (route) => {
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )

/** What the app sent to a path, keys in their order. */
export const sent = (world: World, path: string) =>
  world.requests.filter((request) => request.path === path).map(({ body }) => JSON.stringify(body))

export async function openPage(screen: Page, address: string) {
  await screen.goto(address)
  await expect(shownPage(screen)).toBeVisible()
}

/** What a phone keeps between two starts of the app. */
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
