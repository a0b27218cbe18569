import { couponFrom, customerCouponFrom, ownCouponFrom, type Coupon } from '@/model/coupon'
import { recordLike } from '@/model/rows'
import type { Answer } from '@/runtime/answer'
import type { Rows } from '@/runtime/ui'
import { allAt, get, read, readOne, rowsAt, set, type Query } from '@/utils/call'

export const usableCoupons = () => allAt(couponFrom, 'coupon/canUselist')
export const unusableCoupons = () => allAt(couponFrom, 'coupon/disabledList')

/** All coupons of the store with one status. If the server refuses, there are none. */
export async function coupons(query: Query & { status: number }): Promise<Rows<Coupon>> {
  const answer = await rowsAt(couponFrom, 'coupon/list', query)
  return 'failed' in answer && !answer.unconfirmed ? { data: [], total: 0 } : answer
}

export const ownCoupon = (id: string) => readOne(ownCouponFrom, get('coupon/info', { id }))

/** Id of the customer's coupon with this code; 0 if there is none. */
export async function customerCouponId(code: string): Promise<Answer<number>> {
  const answer = await read((sent) => recordLike({ id: 0 }, sent).id, get('coupon/userCouponID', { code }))
  return 'failed' in answer && !answer.unconfirmed ? { data: 0 } : answer
}

export const customerCoupon = (id: number) => readOne(customerCouponFrom, get('coupon/userCouponInfo', { id }))

export const writeOffCoupon = (code: string, id: number) =>
  set('coupon/writeOffUserCoupon', { code, id }, { query: { code } })
