import { customersOf } from '../../../../server/areas/customer/sample'
import type { Dealer } from '../dealer'
import { wait } from '../random'
import { retryUntilDone } from '../retry'
import { maybeDoubleTap, newText, randomOf, type Action } from './action'

export const ownCustomers = ({ world, account }: Dealer) =>
  customersOf(world).filter((one) => one.sub_account_id === account.id && !one.is_temporary)

/** Adds a customer or, as the boss, a lead. */
const addRecord =
  (form: string, prefix: string, isForBoss = false): Action =>
  async (dealer) => {
    if (isForBoss && !dealer.isBoss()) return
    const phone = `${prefix}${String(Math.floor(dealer.random() * 1e8)).padStart(8, '0')}`
    await dealer.go(`${form}?type=add`)
    return retryUntilDone(dealer, {
      name: `${form} ${phone}`,
      count: () => customersOf(dealer.world).filter((one) => one.phone === phone).length,
      press: async () =>
        (await dealer.route()) === form &&
        (await dealer.type('手机', phone)) &&
        dealer.tap('保存', maybeDoubleTap(dealer)),
    })
  }

const follow: Action = async (dealer) => {
  const customer = randomOf(dealer, ownCustomers(dealer))
  if (!customer) return
  const text = newText()
  const form = '/pages/management/customerFollowForm/customerFollowForm'
  await dealer.go(`${form}?customerID=${customer.id}`)
  return retryUntilDone(dealer, {
    name: `follow-up ${text}`,
    count: () => customer.follows.filter(({ content }) => content.includes(text)).length,
    press: async () =>
      (await dealer.route()) === form &&
      (await dealer.type('请输入', text)) &&
      dealer.tap('保存', maybeDoubleTap(dealer)),
  })
}

const claim: Action = async (dealer) => {
  await dealer.go('/pages/management/customer/customer')
  await dealer.tap('客户管理')
  await dealer.tap('客户公海')
  const own = () => customersOf(dealer.world).filter((one) => one.sub_account_id === dealer.account.id).length
  const before = own()
  const check = await retryUntilDone(dealer, {
    name: 'claimed customer',
    staysOnPage: true,
    isAny: true,
    count: () => own() - before,
    press: () => dealer.tap('领取', { ms: 9000 }),
  })
  await check()
  await wait(2500)
}

export const customers = {
  customer: addRecord('/pages/management/customerForm/customerForm', '139'),
  lead: addRecord('/pages/management/clueForm/clueForm', '137', true),
  follow,
  claim,
}
