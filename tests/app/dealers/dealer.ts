import type { Browser, Page } from '@playwright/test'
import type { RunningServer } from '../../../server'
import { watchErrors } from '../../helpers/errors'
import { drag, followLink, openPage, preparePhone, shownPage, storedOn } from '../../helpers/phone'
import { connect } from './connection'
import { blockers, isCovered, logMessages, positionOf, randomPosition, typeInto } from './in-page'
import { poll, seededRandom, wait } from './random'

export type Dealer = Awaited<ReturnType<typeof newDealer>>

export interface Report {
  note: (what: string) => void
  /** Reports an error. */
  reportError: (what: string, screen: Page) => Promise<void>
}

const ABOUT = '/pages/mine/settingAbout/settingAbout'
const UNSURE = /上次提交没有收到回复/

/** Simulates a user with a phone, who reads the messages of the app and retries what failed. */
export async function newDealer(browser: Browser, server: RunningServer, phone: string, seed: string, report: Report) {
  const account = server.world.requireAccount(phone)
  const note = (what: string) => report.note(`${account.name} ${what}`)
  const context = await browser.newContext({
    baseURL: server.url,
    storageState: storedOn(server, phone),
    permissions: ['geolocation'],
    geolocation: { latitude: 30.27, longitude: 120.15 },
  })
  await preparePhone(context)
  await context.addInitScript(logMessages)
  const connection = await connect(context, `${seed} ${phone}`, note)
  const screen = await context.newPage()
  const errors = await watchErrors(screen, server.url)

  /** All messages of the app, in order. */
  const messages: string[] = []
  screen.on('console', (message) => {
    const [, said] = /^said: ([^]*)/.exec(message.text()) ?? []
    if (!said) return
    messages.push(said)
    note(`« ${said}`)
  })
  /** Number of messages at the last tap. */
  let tapped = 0
  /** A message was visible at the last tap: if the same one appeared again, it would go unnoticed. */
  let hadMessage = false
  /** Pending calls. */
  const open = new Set<object>()
  screen.on('request', (request) => request.url().includes('/apishop/') && open.add(request))
  screen.on('requestfinished', (request) => void open.delete(request))
  screen.on('requestfailed', (request) => void open.delete(request))

  /** Returns whether the current action is done, for the app's question whether to repeat it. */
  let isDone: (() => boolean) | undefined
  let wasAlreadyDone = false

  // While the page reloads, there is nothing to read.
  const route = () =>
    screen
      .evaluate(() => document.querySelector<HTMLElement>('.page:not(.hidden)')?.dataset.route ?? '')
      .catch(() => '')
  const text = () =>
    screen
      .evaluate(() => document.querySelector<HTMLElement>('.page:not(.hidden)')?.innerText.replace(/\s+/g, ' ') ?? '')
      .catch(() => '')
  const find = (name: string | RegExp) =>
    screen
      .evaluate(
        positionOf,
        typeof name === 'string' ? { name, isPattern: false } : { name: name.source, isPattern: true },
      )
      .catch(() => null)
  const sees = (name: string | RegExp, ms?: number) => poll(async () => Boolean(await find(name)), ms)

  async function touch(name: string | RegExp, times = 1): Promise<boolean> {
    const place = await find(name)
    if (!place) return false
    tapped = messages.length
    hadMessage = (await screen.locator('.notice .words:not(.late)').count()) > 0
    for (let tap = 0; tap < times; tap++) await screen.touchscreen.tap(place.x, place.y)
    note(`taps ${name}${times > 1 ? ' twice' : ''}`)
    return true
  }

  /** The app asks whether to repeat a request that got no response. Repeats it only if it isn't done. */
  async function answerRepeatQuestion() {
    const isAsked = await screen.getByText(UNSURE).first().isVisible()
    if (!isAsked || !isDone) return
    const isKnown = isDone()
    if (!(await touch(isKnown ? '取消' : '确定'))) return
    wasAlreadyDone = isKnown
    await wait(400)
  }

  /** Taps the element with this name once it can be reached. Returns whether it could. */
  async function tap(name: string | RegExp, { ms = 6000, isDoubleTap = false } = {}): Promise<boolean> {
    const isTapped = await poll(async () => {
      if (await touch(name, isDoubleTap ? 2 : 1)) return true
      await answerRepeatQuestion()
      // Retry data that failed to load.
      if (ms > 3000 && (await touch('重试'))) await wait(1000)
      return false
    }, ms)
    if (!isTapped) note(`finds no ${name} on ${await route()}`)
    return Boolean(isTapped)
  }

  const type = (field: string, text: string, ms?: number) =>
    poll(() => screen.evaluate(typeInto, { field, text }).catch(() => false), ms)

  async function go(address: string): Promise<void> {
    const [path] = address.split('?')
    if ((await route()) === path && path !== ABOUT) await go(ABOUT)
    note(`goes to ${address}`)
    await followLink(screen, address).catch(() => {})
    await poll(async () => (await route()) === path, 8000)
    await wait(500)
  }

  async function back() {
    note('goes back')
    await screen.evaluate(() => history.back()).catch(() => {})
    await wait(300)
    // Back has left the app: open it again.
    if (!screen.url().startsWith('http')) await openPage(screen, '/')
  }

  async function restart() {
    note('starts anew')
    await screen.reload()
    await shownPage(screen).waitFor()
  }

  /** Waits until no call is pending. */
  async function waitForIdle() {
    let quiet = 0
    await poll(() => (quiet = open.size === 0 ? quiet + 1 : 0) === 4, 15_000)
  }

  async function pullDown() {
    await screen.evaluate(() => document.querySelector('.page:not(.hidden) .scroller')?.scrollTo(0, 0))
    await drag(screen, [180, 300], [180, 600])
    await wait(800)
    await waitForIdle()
    await wait(500)
  }

  await openPage(screen, '/')
  return {
    ...{
      account,
      world: server.world,
      screen,
      connection,
      messages,
      errors,
      note,
      random: seededRandom(`${seed} ${phone}`),
    },
    ...{ route, text, sees, tap, type, go, back, restart, waitForIdle, pullDown, answerRepeatQuestion },
    newMessages: () => messages.slice(tapped),
    hadMessage: () => hadMessage,
    /** Sets the check for whether the current action is done. */
    setDoneCheck(check: () => boolean) {
      isDone = check
      wasAlreadyDone = false
    },
    /** Whether a request wasn't repeated because it was already done. */
    wasAlreadyDone: () => wasAlreadyDone,
    blockers: () => screen.evaluate(blockers).catch((error: Error) => [error.message]),
    isCovered: () => screen.evaluate(isCovered).catch(() => true),
    async tapAnything(share: number) {
      const place = await screen.evaluate(randomPosition, share).catch(() => undefined)
      if (!place) return
      note(`taps ${place.name} on ${await route()}`)
      await screen.touchscreen.tap(place.x, place.y)
    },
    isBoss: () => server.world.store(account.shop_id)?.manager_id === account.id,
    reportError: (action: string, what: string) => report.reportError(`${account.name} · ${action} · ${what}`, screen),
    close: () => context.close(),
  }
}
