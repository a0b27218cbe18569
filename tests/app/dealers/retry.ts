import type { Dealer } from './dealer'
import { poll, wait } from './random'

const SUCCESS = /^(?!\?).*(成功|已提交|完成)|^已/
const MAX_TRIES = 5
/** Milliseconds; no call takes longer. */
const LONGEST_SILENCE = 14_000
/** From this attempt on, the connection is good. */
const FIRST_GOOD_TRY = 4

/** An action that must take effect once. */
export interface Goal {
  name: string
  /** Makes one attempt. Returns whether it was possible. */
  press: () => Promise<boolean | undefined>
  /** Returns how often the back end has recorded the action. */
  count: () => number
  /** Message that reports a success. */
  success?: RegExp
  /** Page that opens after a success. */
  leadsTo?: string
  /** The page isn't left or reloaded before the end. */
  staysOnPage?: boolean
  /** Another attempt may act on another row: only a false success is an error. */
  isAny?: boolean
}

interface Outcome {
  end: 'done' | 'failed' | 'left' | 'nothing'
  messages: string[]
  tries: number
}

/** Repeats an action until the app reports a success. Returns a check that the report is true. */
export async function retryUntilDone(dealer: Dealer, goal: Goal): Promise<() => Promise<void>> {
  const { name, count, isAny } = goal
  dealer.setDoneCheck(() => count() > 0)
  const { end, messages, tries } = await tryOn(dealer, goal)
  dealer.note(`= ${name}: ${end} after ${tries}, counted ${count()}`)

  return async () => {
    const times = count()
    const details = `${tries} tries; said: ${messages.join(' / ').slice(0, 200)}`
    if (times > 1 && !isAny) await dealer.reportError(name, `done ${times} times (${details})`)
    if (end === 'done' && times < 1) await dealer.reportError(name, `called done, but is not (${details})`)
    if (end === 'nothing' && tries > 0)
      await dealer.reportError(name, `nothing was said, done ${times} times (${details})`)
  }
}

async function tryOn(dealer: Dealer, { press, success = SUCCESS, leadsTo, staysOnPage }: Goal): Promise<Outcome> {
  const from = dealer.messages.length
  const isSuccess = (text: string) => success.test(text) && !/失败|不|没有收到/.test(text)
  const ended = (end: Outcome['end'], tries: number) => ({ end, tries, messages: dealer.messages.slice(from) })

  for (let tries = 1; ; tries++) {
    if (tries === FIRST_GOOD_TRY) dealer.connection.isBad = false
    // Wait until the message of the last attempt has disappeared.
    await poll(async () => (await dealer.screen.locator('.notice').count()) === 0, 3000)
    const messageCount = dealer.messages.length
    const isDone = async () =>
      dealer.messages.slice(messageCount).some(isSuccess) || (leadsTo && (await dealer.route()) === leadsTo)
    if (!(await press())) return ended(tries > 1 ? 'failed' : 'left', tries - 1)

    if (!staysOnPage && dealer.random() < 0.18) {
      await wait(dealer.random() * 2500)
      await leave(dealer)
      return ended((await isDone()) ? 'done' : 'left', tries)
    }

    const result = await poll<Outcome['end'] | undefined>(async () => {
      await dealer.answerRepeatQuestion()
      if (dealer.wasAlreadyDone()) return 'left'
      if (await isDone()) return 'done'
      return dealer.newMessages().some((text) => !text.startsWith('?')) ? 'failed' : undefined
    }, LONGEST_SILENCE)
    const end = result ?? (dealer.hadMessage() ? 'failed' : undefined)
    if (end !== 'failed' || tries === MAX_TRIES) return ended(end ?? 'nothing', tries)
    await wait(600 + dealer.random() * 1500)
    // The error may have been about something else on the page.
    if (await isDone()) return ended('done', tries)
  }
}

async function leave({ random, back, restart, go }: Dealer) {
  const choice = random()
  if (choice < 0.4) return back()
  if (choice < 0.7) return restart()
  return go('/pages/mine/settingAbout/settingAbout')
}
