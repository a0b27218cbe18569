import { couponFrom, customerCouponFrom, ownCouponFrom, type Coupon } from '@/model/coupon'
import { recordLike } from '@/model/rows'
import type { Answer } from '@/runtime/answer'
import type { Rows } from '@/runtime/ui'
import { allAt, get, read, readOne, rowsAt, set, type Query } from '@/utils/call'

/** The store's coupons for rebates, those that can be used now and the others. */
export const usableCoupons = () => allAt(couponFrom, 'coupon/canUselist')
export const unusableCoupons = () => allAt(couponFrom, 'coupon/disabledList')

/** All coupons of the store in one state. Whom the server refuses them has none. */
export async function coupons(query: Query & { status: number }): Promise<Rows<Coupon>> {
  const answer = await rowsAt(couponFrom, 'coupon/list', query)
  return 'failed' in answer && !answer.lost ? { data: [], total: 0 } : answer
}

export const ownCoupon = (id: string) => readOne(ownCouponFrom, get('coupon/info', { id }))

/** Which customer's coupon has this code; 0 when none has. */
export async function customerCouponId(code: string): Promise<Answer<number>> {
  const answer = await read((sent) => recordLike({ id: 0 }, sent).id, get('coupon/userCouponID', { code }))
  return 'failed' in answer && !answer.lost ? { data: 0 } : answer
}

export const customerCoupon = (id: number) => readOne(customerCouponFrom, get('coupon/userCouponInfo', { id }))

export const writeOffCoupon = (code: string, id: number) =>
  set('coupon/writeOffUserCoupon', { code, id }, { query: { code } })
