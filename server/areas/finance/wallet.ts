import { groupThousands, minus, numberOf } from '../../../src/model/money'
import { fail, ok, paged, type Area } from '../../calls'
import { reasonField } from '../../common-events'
import { bossOf, notify } from '../../notify'
import { book, freeOf, frozenOf, isInCents, ledgerOf, REFUSED, settle, WAITING, type Entry } from './ledger'

const [TO_ALIPAY, TO_BANK] = [2, 3]

const entryRow = ({ amount, ...entry }: Entry) => ({ ...entry, amount: amount.toFixed(2) })

export const calls: Area = (app, world) => {
  app.get('finance/finance', ({ account }) => {
    const balance = world.store(account.shop_id)?.balance ?? 0
    const freeze = frozenOf(world, account.shop_id)
    const [total, free, frozen] = [balance, minus(balance, freeze), freeze].map((yuan) => yuan.toFixed(2))
    return ok({ balance: total, canWithDrw: free, freeze: frozen })
  })

  app.post('finance/list', ({ account, body }) => {
    const [from = 0, to = Infinity] = body.record('search').list('createTime').map(Number)
    const own = ledgerOf(world).filter(
      ({ shop_id, create_time }) => shop_id === account.shop_id && create_time >= from && create_time <= to,
    )
    return ok(paged(own.map(entryRow), body))
  })

  app.get('finance/info', ({ account, query }) => {
    const entry = ledgerOf(world).find(({ id, shop_id }) => id === query.number('id') && shop_id === account.shop_id)
    return entry ? ok(entryRow(entry)) : fail('账单不存在')
  })

  app.post('finance/withdrawApply', ({ account, body }) => {
    const store = world.ownStore(account)
    if (!store) return fail('只有店总可以提现')
    const type = body.number('withdraw_type')
    const amount = numberOf(body.text('amount'))
    if (type !== TO_ALIPAY && type !== TO_BANK) return fail('请选择提现方式')
    if (type === TO_ALIPAY && !store.alipay) return fail('请先绑定支付宝')
    if (type === TO_BANK && !store.gongzhang_bank_name) return fail('请先绑定银行卡')
    if (amount < 1) return fail('最低金额为1元')
    if (!isInCents(amount)) return fail('金额最多两位小数')
    if (amount > freeOf(world, store)) return fail('输入金额超过可提现金额')
    book(world, {
      shop_id: store.id,
      action: type === TO_ALIPAY ? '提现到支付宝' : '提现到银行卡',
      status: WAITING,
      finance_type: 'pay',
      amount,
      amount_source: type === TO_ALIPAY ? 'alipay' : 'platform',
    })
    return ok(null, '提现申请已提交')
  })

  const oldestWithdrawal = () => {
    const entry = ledgerOf(world).findLast(({ status, finance_type }) => status === WAITING && finance_type === 'pay')
    if (!entry) throw new Error('没有待处理的提现')
    return entry
  }
  /** Notifies the boss, who alone can withdraw money. */
  const notifyBoss = ({ id, shop_id, amount }: Entry, message: string) =>
    notify(
      world,
      bossOf(world, shop_id),
      `${message}：${groupThousands(amount)}元`,
      `/pages/mine/dealDetail/dealDetail?id=${id}`,
    )
  world.simulatedEvents.push(
    {
      name: 'payOut',
      label: '提现到账（最早一笔）',
      fields: [],
      run() {
        const entry = oldestWithdrawal()
        settle(world, entry)
        notifyBoss(entry, '提现已到账')
      },
    },
    {
      name: 'refusePayOut',
      label: '提现失败（最早一笔）',
      fields: [reasonField],
      run(input) {
        const entry = oldestWithdrawal()
        Object.assign(entry, { status: REFUSED, withdraw_reason: input.text('reason') })
        notifyBoss(entry, '提现失败，金额已退回余额')
      },
    },
  )
}
