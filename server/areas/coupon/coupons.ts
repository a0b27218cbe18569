import { EXPIRED, USABLE, USED } from '../../../src/model/coupon'
import { fail, ok, paged, type Area } from '../../calls'
import { phoneOf } from '../../people'
import type { Account } from '../../records'
import { DAY } from '../../sample'
import { defineState } from '../../state'
import type { World } from '../../world'

/** A coupon from the platform that covers part of a partner's rebate. */
interface Coupon {
  id: number
  shop_id: number
  title: string
  amount: number
  designated_shop: string
  explain_text: string
  valid_start_time: number
  valid_end_time: number
  isUsed: boolean
}

const rules =
  '<p>1. 仅用于抵扣合伙人返佣的现金部分。</p><p>2. 每笔订单限用一张，不可叠加。</p><p>3. 过期自动失效，不予补发。</p>'

const couponsOf = defineState((world: World): Coupon[] => {
  const { shop_id } = world.requireAccount(phoneOf.boss)
  const now = world.now()
  const samples: [title: string, amount: number, from: number, until: number, isUsed?: true][] = [
    ['新春返佣红包', 50, -10, 50],
    ['合伙人返佣现金红包', 80, -20, 70],
    ['季度达标奖励', 100, -5, 25],
    ['门店周年红包', 60, -90, -3],
    ['首单返佣红包', 50, -60, 30, true],
  ]
  return samples.map(([title, amount, from, until, isUsed = false], index) => ({
    id: 501 + index,
    shop_id,
    title,
    amount,
    designated_shop: '',
    explain_text: rules,
    valid_start_time: now + from * DAY,
    valid_end_time: now + until * DAY,
    isUsed,
  }))
})

export const couponStatus = (world: World, { isUsed, valid_end_time }: Pick<Coupon, 'isUsed' | 'valid_end_time'>) =>
  isUsed ? USED : valid_end_time < world.now() ? EXPIRED : USABLE

export const usableCoupon = (world: World, { shop_id }: Account, id: number) =>
  couponsOf(world).find((one) => one.id === id && one.shop_id === shop_id && couponStatus(world, one) === USABLE)

export const calls: Area = (app, world) => {
  const couponsFor = ({ shop_id }: Account) =>
    couponsOf(world)
      .filter((one) => one.shop_id === shop_id)
      .map(({ isUsed, ...coupon }) => ({
        ...coupon,
        status: couponStatus(world, { isUsed, valid_end_time: coupon.valid_end_time }),
      }))

  app.get('coupon/canUselist', ({ account }) => ok(couponsFor(account).filter(({ status }) => status === USABLE)))
  app.get('coupon/disabledList', ({ account }) => ok(couponsFor(account).filter(({ status }) => status !== USABLE)))

  app.get('coupon/list', ({ account, query }) =>
    ok(
      paged(
        couponsFor(account).filter(({ status }) => status === query.number('status')),
        query,
      ),
    ),
  )

  app.get('coupon/info', ({ account, query }) => {
    const coupon = couponsFor(account).find(({ id }) => id === query.number('id'))
    return coupon ? ok(coupon) : fail('优惠券不存在')
  })
}
