import type { Dealer } from './dealer'
import { comes, wait } from './chance'

const SUCCESS = /^(?!\?).*(成功|已提交|完成)|^已/
const MOST_TRIES = 5
/** No call waits longer. */
const LONGEST_SILENCE = 14_000
/** From this try on the line is good: somebody has walked to the window. */
const WINDOW = 4

/** Something that has to be done once. */
export interface Goal {
  name: string
  /** One try, up to its last tap. Tells whether it could be made. */
  press: () => Promise<boolean | undefined>
  /** How often the back end has it. */
  count: () => number
  /** What the app says then. */
  success?: RegExp
  /** Where it says so by a page of its own. */
  leadsTo?: string
  /** Nobody leaves, or starts the app anew, in the middle. */
  isCalm?: boolean
  /** What is pressed again may be another row: only a success that is none is wrong. */
  isAny?: boolean
}

interface Outcome {
  end: 'done' | 'failed' | 'left' | 'nothing'
  words: string[]
  tries: number
}

/** Presses until the app says that it is done. What it says has to hold: gives what tells whether it does. */
export async function insist(dealer: Dealer, goal: Goal): Promise<() => Promise<void>> {
  const { name, count, isAny } = goal
  dealer.looksAt(() => count() > 0)
  const { end, words, tries } = await tryOn(dealer, goal)
  dealer.note(`= ${name}: ${end} after ${tries}, counted ${count()}`)

  return async () => {
    const times = count()
    const told = `${tries} tries; said: ${words.join(' / ').slice(0, 200)}`
    if (times > 1 && !isAny) await dealer.wrong(name, `done ${times} times (${told})`)
    if (end === 'done' && times < 1) await dealer.wrong(name, `called done, but is not (${told})`)
    if (end === 'nothing' && tries > 0) await dealer.wrong(name, `nothing was said, done ${times} times (${told})`)
  }
}

async function tryOn(dealer: Dealer, { press, success = SUCCESS, leadsTo, isCalm }: Goal): Promise<Outcome> {
  const from = dealer.said.length
  const isSuccess = (text: string) => success.test(text) && !/失败|不|没有收到/.test(text)
  const ended = (end: Outcome['end'], tries: number) => ({ end, tries, words: dealer.said.slice(from) })

  for (let tries = 1; ; tries++) {
    if (tries === WINDOW) dealer.line.isBad = false
    // What was said about the last try is gone before the next one.
    await comes(async () => (await dealer.screen.locator('.notice').count()) === 0, 3000)
    const begun = dealer.said.length
    const isDone = async () =>
      dealer.said.slice(begun).some(isSuccess) || (leadsTo && (await dealer.route()) === leadsTo)
    if (!(await press())) return ended(tries > 1 ? 'failed' : 'left', tries - 1)

    if (!isCalm && dealer.roll() < 0.18) {
      await wait(dealer.roll() * 2500)
      await leave(dealer)
      return ended((await isDone()) ? 'done' : 'left', tries)
    }

    const heard = await comes<Outcome['end'] | undefined>(async () => {
      await dealer.answerDoubt()
      if (dealer.hasFoundDone()) return 'left'
      if (await isDone()) return 'done'
      return dealer.answers().some((text) => !text.startsWith('?')) ? 'failed' : undefined
    }, LONGEST_SILENCE)
    const end = heard ?? (dealer.isDeaf() ? 'failed' : undefined)
    if (end !== 'failed' || tries === MOST_TRIES) return ended(end ?? 'nothing', tries)
    await wait(600 + dealer.roll() * 1500)
    // What failed may have been something else on the page.
    if (await isDone()) return ended('done', tries)
  }
}

async function leave({ roll, back, restart, go }: Dealer) {
  const way = roll()
  if (way < 0.4) return back()
  if (way < 0.7) return restart()
  return go('/pages/mine/settingAbout/settingAbout')
}
