// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest'
import { plus } from '@/model/money'
import { DELIVERED } from '@/model/order'
import { startServer, type RunningServer } from '../../index'
import { phoneOf } from '../../people'
import { ordersOf } from '../userOrder/sample'
import { DONE, ledgerOf } from './ledger'

let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

/** Pseudorandom numbers, the same in every run. */
function dice(seed: number) {
  return (sides: number) => {
    seed = (seed * 48271) % 2147483647
    return seed % sides
  }
}

test.each([1, 2, 3])(
  'the balance of a store equals the sum of its bills after random payments (seed %i)',
  async (seed) => {
    const { world, url } = server
    const boss = world.requireAccount(phoneOf.boss)
    const token = world.signIn(boss)
    const send = async (path: string, body?: object) => {
      const headers = { 'content-type': 'application/json' }
      const method = body ? 'POST' : 'GET'
      const answer = await fetch(`${url}/${path}?my_token=${token}`, { method, headers, body: JSON.stringify(body) })
      return answer.headers.get('content-type')?.includes('json') ? answer.json() : undefined
    }
    const order = ordersOf(world).find(({ status, partner_id }) => status === DELIVERED && partner_id)
    if (!order) throw new Error('No order with a partner')
    const numbers: string[] = []
    const roll = dice(seed)
    const yuan = () => ((roll(600_000) + 100) / 100).toFixed(2)
    const any = () => ({ out_trade_no: numbers[roll(numbers.length)] ?? '' })

    const steps = [
      async () => {
        const { data } = await send('apishop/coin/recharge', { money: yuan(), payType: 1 + roll(2) })
        numbers.push(data.finance.out_trade_no)
      },
      () => send('world/paid', any()),
      () => send('apishop/coin/cancelRecharge', any()),
      () => send('apishop/finance/withdrawApply', { withdraw_type: 3, amount: yuan() }),
      () => send('world/payOut', {}),
      () => send('world/refusePayOut', { reason: '账户有误' }),
      () => {
        order.commission_id = 0
        return send('apishop/userOrder/commission', { id: order.id, amount: yuan() })
      },
    ]
    for (let at = 0; at < 120; at++) {
      await steps[roll(steps.length)]?.()
      const own = ledgerOf(world).filter(({ shop_id, status }) => shop_id === boss.shop_id && status === DONE)
      const sum = plus(...own.map(({ finance_type, amount }) => (finance_type === 'income' ? amount : -amount)))
      const { data } = await send('apishop/finance/finance')
      expect(data.balance).toBe(sum.toFixed(2))
      expect(plus(data.canWithDrw, data.freeze).toFixed(2)).toBe(data.balance)
      expect(Number(data.canWithDrw)).toBeGreaterThanOrEqual(0)
    }
    const done = new Set(ledgerOf(world).map(({ action, status }) => `${action} ${status}`))
    expect(done).toContain('合伙人返佣 2')
    expect(done).toContain('提现到银行卡 2')
  },
)
