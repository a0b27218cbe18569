import { EXPIRED, USABLE } from '../../../src/model/coupon'
import { fail, ok, type Area } from '../../calls'
import { phoneOf } from '../../people'
import { DAY, nth } from '../../sample'
import { defineState } from '../../state'
import type { World } from '../../world'
import { couponStatus } from './coupons'

/** A customer's coupon, which a store redeems by its code. */
interface CustomerCoupon {
  id: number
  code: string
  amount: string
  /** The only store that accepts it; 0 for all stores. */
  shop_id: number
  valid_start_time: number
  valid_end_time: number
  isUsed: boolean
  coupon: { title: string; explain_text: string; discount_type: string; commodity_type: string }
}

const rules = '<p>1. 到店购车签订合同时出示。</p><p>2. 每位顾客限用一张，不可叠加。</p><p>3. 不可兑换现金。</p>'

export const customerCouponsOf = defineState((world): CustomerCoupon[] => {
  const now = world.now()
  const { shop_id: here } = world.requireAccount(phoneOf.boss)
  const { shop_id: other } = world.requireAccount(phoneOf.provider)
  const samples = [
    ['到店礼券', '500.00', 0, 'full_dec', 'all', 40],
    ['新春购车折扣券', '800.00', here, 'discount', 'designated', 20],
    ['精品装潢券', '300.00', 0, 'full_dec', 'unspecified', -2],
    ['老客户回馈券', '600.00', other, 'discount', 'all', 30],
  ] as const
  return samples.map(([title, amount, shop_id, discount_type, commodity_type, until], index) => ({
    id: 701 + index,
    code: `${88120001 + index}`,
    amount,
    shop_id,
    valid_start_time: now - 30 * DAY,
    valid_end_time: now + until * DAY,
    isUsed: false,
    coupon: { title, explain_text: rules, discount_type, commodity_type },
  }))
})

const couponRow = (world: World, { isUsed, code: _code, ...coupon }: CustomerCoupon) => ({
  ...coupon,
  designated_shop: world.store(coupon.shop_id)?.name ?? '',
  status: couponStatus(world, { isUsed, valid_end_time: coupon.valid_end_time }),
})

export const calls: Area = (app, world) => {
  app.get('coupon/userCouponID', ({ query }) => {
    const coupon = customerCouponsOf(world).find(({ code }) => code === query.text('code'))
    return coupon ? ok({ id: coupon.id }) : fail('核销码无效')
  })

  app.get('coupon/userCouponInfo', ({ query }) => {
    const coupon = customerCouponsOf(world).find(({ id }) => id === query.number('id'))
    return coupon ? ok(couponRow(world, coupon)) : fail('优惠券不存在')
  })

  app.post('coupon/writeOffUserCoupon', ({ account, body }) => {
    const coupon = customerCouponsOf(world).find(
      ({ id, code }) => id === body.number('id') && code === body.text('code'),
    )
    if (!coupon) return fail('核销码无效')
    const status = couponStatus(world, coupon)
    if (status !== USABLE) return fail(status === EXPIRED ? '该优惠券已过期' : '该优惠券已核销')
    if (coupon.shop_id && coupon.shop_id !== account.shop_id)
      return fail(`该优惠券仅限${world.store(coupon.shop_id)?.name}使用`)
    coupon.isUsed = true
    return ok(null, '核销成功')
  })

  world.simulatedEvents.push({
    name: 'giveCoupon',
    label: '顾客领取优惠券',
    fields: [{ name: 'code', label: '核销码（数字）' }],
    run(input) {
      const all = customerCouponsOf(world)
      const code = input.text('code')
      if (!/^\d+$/.test(code) || all.some((one) => one.code === code)) throw new Error('请填写新的数字核销码')
      all.push({ ...nth(all, 0), id: world.newId(), code, isUsed: false })
    },
  })
}
