import { customersOf } from '../../../../server/areas/customer/sample'
import type { Dealer } from '../dealer'
import { wait } from '../chance'
import { insist } from '../insist'
import { anyOf, hasty, newWords, type Deed } from './deed'

export const ownCustomers = ({ world, account }: Dealer) =>
  customersOf(world).filter((one) => one.sub_account_id === account.id && !one.is_temporary)

/** Adds a customer or, as the boss, a lead. */
const somebodyNew =
  (form: string, prefix: string, isForBoss = false): Deed =>
  async (dealer) => {
    if (isForBoss && !dealer.isBoss()) return
    const phone = `${prefix}${String(Math.floor(dealer.roll() * 1e8)).padStart(8, '0')}`
    await dealer.go(`${form}?type=add`)
    return insist(dealer, {
      name: `${form} ${phone}`,
      count: () => customersOf(dealer.world).filter((one) => one.phone === phone).length,
      press: async () =>
        (await dealer.route()) === form && (await dealer.type('手机', phone)) && dealer.tap('保存', hasty(dealer)),
    })
  }

const follow: Deed = async (dealer) => {
  const customer = anyOf(dealer, ownCustomers(dealer))
  if (!customer) return
  const words = newWords()
  const form = '/pages/management/customerFollowForm/customerFollowForm'
  await dealer.go(`${form}?customerID=${customer.id}`)
  return insist(dealer, {
    name: `follow-up ${words}`,
    count: () => customer.follows.filter(({ content }) => content.includes(words)).length,
    press: async () =>
      (await dealer.route()) === form && (await dealer.type('请输入', words)) && dealer.tap('保存', hasty(dealer)),
  })
}

const claim: Deed = async (dealer) => {
  await dealer.go('/pages/management/customer/customer')
  await dealer.tap('客户管理')
  await dealer.tap('客户公海')
  const own = () => customersOf(dealer.world).filter((one) => one.sub_account_id === dealer.account.id).length
  const before = own()
  const check = await insist(dealer, {
    name: 'claimed customer',
    isCalm: true,
    isAny: true,
    count: () => own() - before,
    press: () => dealer.tap('领取', { ms: 9000 }),
  })
  await check()
  await wait(2500)
}

export const customers = {
  customer: somebodyNew('/pages/management/customerForm/customerForm', '139'),
  lead: somebodyNew('/pages/management/clueForm/clueForm', '137', true),
  follow,
  claim,
}
