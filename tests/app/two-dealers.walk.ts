import { appendFileSync } from 'node:fs'
import { expect, test } from '@playwright/test'
import { startServer } from '../../server'
import { phoneOf } from '../../server/people'
import { actions } from './dealers/actions'
import { randomOf } from './dealers/actions/action'
import { checkChats } from './dealers/actions/chat'
import { checkFreshness, checkPage, moneyErrors } from './dealers/checks'
import { newDealer, type Dealer } from './dealers/dealer'
import { seededRandom } from './dealers/random'

const STEPS = 8
/** `ACTIONS=chat,recharge` runs only these actions. */
const names = process.env.ACTIONS?.split(',') ?? [...Object.keys(actions), 'chat', 'chat']
const seeds = Array.from({ length: Number(process.env.WALKS ?? 40) }, (_, index) => index + 1)

/**
 * Two dealers with bad connections use the app. Their pages and the back end's records are checked. `npm run walk --
 * -g "walk 7$"` repeats one walk. Each walk writes a log to `test-results`, with a screenshot of every error.
 */
for (const seed of seeds) {
  test(`two dealers with bad connections lose nothing and do nothing twice, walk ${seed}`, async ({
    browser,
  }, info) => {
    test.setTimeout(900_000)
    const server = await startServer({ dist: process.env.APP })
    const found = new Set<string>()
    const begun = Date.now()
    const note = (what: string) =>
      appendFileSync(info.outputPath('story.txt'), `${((Date.now() - begun) / 1000).toFixed(1)} ${what}\n`)
    const report = {
      note,
      async reportError(what: string, screen: Dealer['screen']) {
        note(`! ${what}`)
        if (found.size === found.add(what).size) return
        await screen.screenshot({ path: info.outputPath(`${found.size}.png`) }).catch(() => {})
      },
    }
    const partner = seededRandom(`${seed}`)() < 0.6 ? phoneOf.provider : phoneOf.manager
    const one = await newDealer(browser, server, phoneOf.boss, `${seed}`, report)
    const other = await newDealer(browser, server, partner, `${seed}`, report)
    const both = [one, other]

    const checks = await Promise.all(both.map((dealer) => work(dealer, dealer === one ? other : one)))
    await Promise.all(both.map((dealer) => dealer.waitForIdle()))
    for (const check of checks.flat()) await check()
    for (const error of moneyErrors(server.world)) await one.reportError('money', error)
    await checkChats(one, other)
    await Promise.all(both.map((dealer) => checkPage(dealer, 'end')))

    for (const dealer of both) await dealer.close()
    await server.close()
    expect([...found]).toEqual([])
  })
}

/** Runs the actions of a dealer in turn. Returns the checks to run once no call is pending. */
async function work(dealer: Dealer, partner: Dealer) {
  const checks: (() => Promise<void>)[] = []
  for (let step = 1; step <= STEPS; step++) {
    const name = randomOf(dealer, names) ?? ''
    dealer.note(`--- ${name}`)
    dealer.connection.isBad = true
    const check = await actions[name]?.(dealer, partner)
    if (check) checks.push(check)
    if (step % 3 > 0 && step < STEPS) continue
    await checkPage(dealer, name)
    await checkFreshness(dealer, name)
  }
  dealer.connection.isBad = false
  return checks
}
