import { DONE, frozenOf, ledgerOf } from '../../../server/areas/finance/ledger'
import type { World } from '../../../server/world'
import { plus } from '../../../src/model/money'
import { shownPage } from '../../helpers/phone'
import type { Dealer } from './dealer'
import { wait } from './random'

/** Checks the open page on a good connection: nothing may be stuck, blank or malformed. */
export async function checkPage(dealer: Dealer, action: string) {
  dealer.connection.isBad = false
  dealer.connection.receivesChat = true
  await dealer.waitForIdle()
  // Time for a toast to disappear and for changed data to reload.
  await wait(1600)
  await dealer.waitForIdle()
  await dealer.answerRepeatQuestion()
  const route = await dealer.route()
  let stuck = await dealer.blockers()
  if (stuck.length > 0) {
    // A page stays busy while its payment sheet is open.
    if (await dealer.isCovered()) await dealer.back()
    await wait(6000)
    stuck = await dealer.blockers()
  }
  if (stuck.length > 0) await dealer.reportError(action, `stuck on ${route}: ${stuck.join(', ')}`)
  const text = await dealer.text()
  const [odd] = /undefined|NaN|1970|\[object|Invalid|null/.exec(text) ?? []
  if (odd) await dealer.reportError(action, `${odd} on ${route}`)
  if (text.trim().length < 3) await dealer.reportError(action, `blank page ${route}`)
  for (const error of dealer.errors.splice(0))
    await dealer.reportError(action, `error on ${route}: ${error.slice(0, 400)}`)
}

/** Forms, and pages that differ at each visit. */
const CHANGES = /chatRoom|tabBar|pages\/main|[Ff]orm|feedback|issue|coinRecharge|withdraw|search/
/**
 * Removes times and distances. Distances depend on the position when the page opened, which the first page may not
 * know yet.
 */
const withoutTimes = (text: string) =>
  text.replace(/[\d.]+km ?|刚刚|\d+天\d+时\d+分\d+秒|\d+(秒|分钟|小时)前|\d\d:\d\d(:\d\d)?/g, '')

async function uncover(dealer: Dealer) {
  for (let layer = 0; layer < 3 && (await dealer.isCovered()); layer++) await dealer.back()
}

/** Checks that a page shows the same after a pull to refresh as after a restart. */
export async function checkFreshness(dealer: Dealer, action: string) {
  const { screen } = dealer
  await uncover(dealer)
  const route = await dealer.route()
  if (!route || CHANGES.test(route) || (await dealer.isCovered())) return
  const chosen = shownPage(screen).locator(':is([aria-selected=true], [aria-checked=true])')
  const tabs = await chosen.allInnerTexts()
  // Data that failed to load waits for a tap.
  if (await dealer.tap('重试', { ms: 300 })) await dealer.waitForIdle()
  await dealer.pullDown()
  // Some pages open a dialog each time they load.
  await uncover(dealer)
  const pulled = withoutTimes(await dealer.text())
  await dealer.restart()
  await dealer.waitForIdle()
  await wait(800)
  await uncover(dealer)
  // A restart may open another page, and resets tabs and sorting.
  const isSame = (await dealer.route()) === route && (await chosen.allInnerTexts()).join() === tabs.join()
  if (!isSame) return
  const restarted = withoutTimes(await dealer.text())
  // One of the texts may include a further page of the list.
  const [short = '', long = ''] = [pulled, restarted].sort((one, other) => one.length - other.length)
  if (long.startsWith(short.slice(0, -12))) return
  let index = 0
  while (pulled[index] === restarted[index]) index++
  const around = (text: string) => `«${text.slice(Math.max(0, index - 20), index + 60)}»`
  await dealer.reportError(action, `${route} pulled down: ${around(pulled)}, after a restart: ${around(restarted)}`)
}

/** Returns the stores whose balance differs from their bills or doesn't cover what is frozen. */
export function moneyErrors(world: World): string[] {
  return world.stores.flatMap((store) => {
    const bills = ledgerOf(world).filter(({ shop_id, status }) => shop_id === store.id && status === DONE)
    const sum = plus(0, ...bills.map(({ finance_type, amount }) => (finance_type === 'income' ? amount : -amount)))
    const isOdd = bills.length > 0 && sum !== store.balance
    const isOverdrawn = store.balance < 0 || frozenOf(world, store.id) > store.balance
    return isOdd || isOverdrawn ? [`${store.name} has ${store.balance}, its bills say ${sum}`] : []
  })
}
