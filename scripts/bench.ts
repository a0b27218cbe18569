/** Measures the app on a slow phone and connection. To compare versions, run them in turn on the same machine. */
import { chromium, type Page } from '@playwright/test'
import { launchOptions, phone } from '../playwright.config'
import { startServer } from '../server'
import { phoneOf } from '../server/people'
import { FIRST_LOAD, watchBytes } from '../tests/helpers/bytes'
import { storedOn } from '../tests/helpers/phone'
import { built } from './build'

const ROUNDS = 5
const SPEED = 9_000_000 / 8

const limits: Record<string, number> = {
  'first load (KB)': FIRST_LOAD / 1000,
  'first list row (ms)': 900,
  'first page of an area (ms)': 45,
  'page opens (ms)': 50,
  'slowest long list (ms)': 70,
  'back (ms)': 35,
  '95 % of scroll frames (ms)': 17,
}

const CUSTOMERS = '/pages/management/customer/customer'
const TRADES = '/pages/client/buyCarOrder/buyCarOrder'
const BRANDS = '/pages/common/pinpai/pinpai'

const app = await built()
const server = await startServer({ dist: app.folder })
for (const account of server.world.accounts) account.scoreTip = null
const browser = await chromium.launch(launchOptions)

const rounds: number[][] = []
for (let round = 0; round < ROUNDS; round++) rounds.push(await measure())
await browser.close()
await server.close()
await app.remove()

console.log(`${''.padEnd(28)}${['now', 'limit'].map((head) => head.padStart(8)).join('')}`)
for (const [i, [name, limit]] of Object.entries(limits).entries()) {
  const now = median(rounds.map((round) => round[i] ?? 0))
  const row = [now, limit].map((figure) => `${figure}`.padStart(8))
  console.log(`${name.padEnd(28)}${row.join('')}${now > limit ? '  over' : ''}`)
}

function median(values: number[]): number {
  return Math.round(values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? 0)
}

/** Starts the app and opens a few pages. Returns the figures in the order of `limits`. */
async function measure(): Promise<number[]> {
  const storageState = storedOn(server, phoneOf.boss)
  const context = await browser.newContext({ ...phone, baseURL: server.url, storageState })
  const screen = await context.newPage()
  const devtools = await context.newCDPSession(screen)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  const connection = { offline: false, latency: 100, downloadThroughput: SPEED, uploadThroughput: SPEED }
  await devtools.send('Network.emulateNetworkConditions', connection)

  // tsx adds calls of a helper to inner functions, which the page doesn't have.
  await screen.addInitScript('globalThis.__name = (named) => named')
  const loaded = watchBytes(screen)
  await screen.goto('/', { waitUntil: 'commit' })
  const firstRow = await timeUntil(screen, '.conversation')
  await screen.waitForLoadState('networkidle')
  const bytes = (await loaded()).reduce((sum, file) => sum + file.bytes, 0)

  const visit = async (route: string) => {
    const opens = await timeUntil(screen, viewOf(route), `#${route}`)
    const back = await timeUntil(screen, viewOf('/pages/main/message/message'), '.page:not(.hidden) .back')
    await screen.waitForTimeout(500)
    return { opens, back }
  }
  // Wait until the code of all areas has been prefetched.
  await screen.waitForTimeout(8000)
  const ofArea = await visit(CUSTOMERS)
  await visit('/pages/mine/setting/setting')
  const again = await visit('/pages/mine/setting/setting')
  const lists: number[] = []
  for (const list of [CUSTOMERS, TRADES, BRANDS]) {
    await visit(list)
    lists.push((await visit(list)).opens)
  }

  await timeUntil(screen, viewOf('/pages/main/home/home'), '#/pages/main/home/home')
  await screen.waitForTimeout(3000)
  const frames = screen.evaluate(frameTimes, 2000)
  await devtools.send('Input.synthesizeScrollGesture', { x: 180, y: 600, yDistance: -3000, speed: 1500 })
  const slowest = (await frames).sort((a, b) => a - b)
  await context.close()
  const frame = slowest[Math.floor(slowest.length * 0.95)] ?? 0
  return [bytes / 1000, firstRow, ofArea.opens, again.opens, Math.max(...lists), again.back, frame]
}

/** Selects the page itself, not the placeholder shown while its code loads. */
function viewOf(route: string): string {
  return `.page:not(.hidden)[data-route="${route}"] .scroller > :not(.title-bar, .slow)`
}

/**
 * Returns the milliseconds until an element is drawn, counted from a tap or link, or else from the start of the app.
 */
function timeUntil(screen: Page, selector: string, press = ''): Promise<number> {
  return screen.evaluate(
    ({ selector, press }) =>
      new Promise<number>((resolve) => {
        const begun = press ? performance.now() : 0
        if (press.startsWith('#')) location.hash = press
        else if (press) document.querySelector<HTMLElement>(press)?.click()
        const drawn = () => requestAnimationFrame(() => resolve(performance.now() - begun))
        const look = () => (document.querySelector(selector) ? drawn() : requestAnimationFrame(look))
        look()
      }),
    { selector, press },
  )
}

/** Runs in the page. Returns the duration of each frame. */
function frameTimes(duration: number): Promise<number[]> {
  return new Promise((resolve) => {
    const times: number[] = []
    const end = performance.now() + duration
    const next = (last: number) => (now: number) => {
      times.push(now - last)
      if (now < end) requestAnimationFrame(next(now))
      else resolve(times)
    }
    requestAnimationFrame(next(performance.now()))
  })
}
