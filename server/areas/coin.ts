import { numberOf } from '../../src/model/money'
import { fail, ok, type Area } from '../calls'
import { billFor } from '../payments'
import { book, isInCents, ledgerOf, REFUSED, settle, WAITING } from './finance/ledger'

const ALIPAY = 2
const MAX_AMOUNT = 100_000

/** Payments into a store's wallet. */
export const calls: Area = (app, world) => {
  app.post('coin/recharge', ({ account, body }) => {
    const money = numberOf(body.text('money'))
    const payType = body.number('payType')
    if (!world.store(account.shop_id)) return fail('请先加入门店')
    if (money < 1 || money > MAX_AMOUNT) return fail(`充值金额为1至${MAX_AMOUNT}元`)
    if (!isInCents(money)) return fail('金额最多两位小数')
    const entry = book(world, {
      shop_id: account.shop_id,
      action: '充值',
      status: WAITING,
      finance_type: 'income',
      amount: money,
      amount_source: payType === ALIPAY ? 'alipay' : 'wechat',
    })
    const { out_trade_no } = entry
    const bill = {
      number: out_trade_no,
      subject: '钱包充值',
      amount: money.toFixed(2),
      paid: () => settle(world, entry),
    }
    return ok({ finance: { out_trade_no }, ...billFor(world, payType, bill) })
  })

  app.post('coin/cancelRecharge', ({ account, body }) => {
    const entry = ledgerOf(world).find(
      ({ shop_id, out_trade_no }) => shop_id === account.shop_id && out_trade_no === body.text('out_trade_no'),
    )
    // A payment that has arrived can't be cancelled.
    if (entry?.status === WAITING) entry.status = REFUSED
    return ok()
  })
}
