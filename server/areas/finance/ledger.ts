import { fixed, minus, numberOf, plus } from '../../../src/model/money'
import type { Store } from '../../records'
import { DAY, HOUR, nth } from '../../sample'
import { defineState } from '../../state'
import type { World } from '../../world'

export const [WAITING, DONE, REFUSED] = [1, 2, 3] as const

/** A transaction of a store. Completed ones add up to its balance. */
export interface Entry {
  id: number
  shop_id: number
  /** Display text. */
  action: string
  create_time: number
  status: typeof WAITING | typeof DONE | typeof REFUSED
  finance_type: 'income' | 'pay'
  /** In yuan. */
  amount: number
  amount_source: 'wechat' | 'alipay' | 'balance' | 'platform'
  out_trade_no: string
  withdraw_reason: string
  remark: string
}

const past = [
  ['充值', 'income', 'wechat', 2000, ''],
  ['合伙人返佣', 'pay', 'balance', 600, '订单成交返佣'],
  ['平台活动奖励', 'income', 'platform', 188, '门店活动报名奖励'],
  ['充值', 'income', 'alipay', 5000, ''],
  ['合伙人返佣', 'pay', 'balance', 1200, '订单成交返佣'],
  ['提现', 'pay', 'alipay', 1000, ''],
] as const

const signed = ({ finance_type, amount }: Entry) => (finance_type === 'income' ? amount : -amount)

/** All transactions, newest first. The oldest one makes up the difference to the store's balance. */
export const ledgerOf = defineState((world): Entry[] =>
  world.stores
    .filter(({ balance }) => balance > 0)
    .flatMap((store) => {
      const rows = Array.from({ length: 26 }, (_, index): Entry => {
        const [action, finance_type, amount_source, amount, remark] = nth(past, index * 5)
        const create_time = world.now() - index * 9 * DAY - 5 * HOUR
        const isRefused = action === '提现' && index % 4 === 1
        return {
          id: store.id * 1000 + 900 - index,
          shop_id: store.id,
          action,
          create_time,
          status: isRefused ? REFUSED : DONE,
          finance_type,
          amount: amount + (index % 4) * 100,
          amount_source,
          out_trade_no: `${create_time}${store.id}${10 + index}`,
          withdraw_reason: isRefused ? '收款账户姓名与店总不一致' : '',
          remark,
        }
      })
      const sum = plus(...rows.filter(({ status }) => status === DONE).map(signed))
      const rest = minus(store.balance, sum)
      const create_time = world.now() - 27 * 9 * DAY
      const first: Entry = {
        id: store.id * 1000 + 1,
        shop_id: store.id,
        action: rest < 0 ? '合伙人返佣' : '充值',
        create_time,
        status: DONE,
        finance_type: rest < 0 ? 'pay' : 'income',
        amount: Math.abs(rest),
        amount_source: rest < 0 ? 'balance' : 'wechat',
        out_trade_no: `${create_time}${store.id}01`,
        withdraw_reason: '',
        remark: '',
      }
      return rest ? [...rows, first] : rows
    }),
)

type Movement = Pick<Entry, 'shop_id' | 'action' | 'finance_type' | 'amount' | 'amount_source'> & Partial<Entry>

/** Adds a transaction. If it is completed, the balance changes, too. */
export function book(world: World, movement: Movement): Entry {
  const id = world.newId()
  const entry: Entry = {
    id,
    create_time: world.now(),
    status: DONE,
    out_trade_no: `${world.now()}${id}`,
    withdraw_reason: '',
    remark: '',
    ...movement,
  }
  ledgerOf(world).unshift(entry)
  if (entry.status === DONE) settle(world, entry)
  return entry
}

export function settle(world: World, entry: Entry) {
  entry.status = DONE
  const store = world.store(entry.shop_id)
  if (store) store.balance = plus(store.balance, signed(entry))
}

/** Sum of pending withdrawals. */
export const frozenOf = (world: World, shop_id: number) =>
  plus(
    ...ledgerOf(world)
      .filter((entry) => entry.shop_id === shop_id && entry.status === WAITING && entry.finance_type === 'pay')
      .map(({ amount }) => amount),
  )

/** Whether an amount has at most two decimals. */
export const isInCents = (yuan: number) => numberOf(fixed(yuan)) === yuan

export const freeOf = (world: World, { id, balance }: Store) => minus(balance, frozenOf(world, id))
