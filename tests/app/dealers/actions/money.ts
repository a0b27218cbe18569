import { DONE, ledgerOf } from '../../../../server/areas/finance/ledger'
import type { Dealer } from '../dealer'
import { retryUntilDone } from '../retry'
import { answerSheet, maybeDoubleTap, type Action } from './action'

/** Types an amount on the app's own keypad, unless it is already entered. */
async function enter({ text, tap }: Dealer, amount: number) {
  if ((await text()).replace(/,/g, '').includes(`${amount}`)) return
  for (const key of `${amount}`) await tap(key, { ms: 1000 })
}

const entriesOf = ({ world, account }: Dealer, amount: number, action: string) =>
  ledgerOf(world).filter(
    (entry) => entry.shop_id === account.shop_id && entry.amount === amount && entry.action.startsWith(action),
  )

const recharge: Action = async (dealer) => {
  if (!dealer.isBoss()) return
  const amount = 100 + Math.floor(dealer.random() * 90_000)
  await dealer.go('/pages/mine/coinRecharge/coinRecharge')
  return retryUntilDone(dealer, {
    name: `recharge ${amount}`,
    staysOnPage: true,
    count: () => entriesOf(dealer, amount, '充值').filter(({ status }) => status === DONE).length,
    async press() {
      if (!(await dealer.sees('确认充值', 3000))) return false
      await enter(dealer, amount)
      if (!(await dealer.tap('确认充值', maybeDoubleTap(dealer)))) return false
      await answerSheet(dealer, '成功')
      return true
    },
  })
}

const withdraw: Action = async (dealer) => {
  if (!dealer.isBoss()) return
  const amount = 10 + Math.floor(dealer.random() * 900)
  await dealer.go('/pages/management/withdrawDeposit/withdrawDeposit?canWithDrw=5000')
  return retryUntilDone(dealer, {
    name: `withdrawal ${amount}`,
    count: () => entriesOf(dealer, amount, '提现到').length,
    async press() {
      if (!(await dealer.sees('立即提现', 3000))) return false
      await enter(dealer, amount)
      await dealer.tap(/^银行卡/, { ms: 1000 })
      return dealer.tap('立即提现', maybeDoubleTap(dealer))
    },
  })
}

export const money = { recharge, withdraw }
