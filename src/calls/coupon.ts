import { couponFrom, customerCouponFrom, ownCouponFrom, type Coupon } from '@/model/coupon'
import { recordLike } from '@/model/rows'
import { unlessRefused } from '@/runtime/answer'
import type { Rows } from '@/runtime/ui'
import { allAt, get, read, readOne, rowsAt, set, type Query } from '@/utils/call'

export const usableCoupons = () => allAt(couponFrom, 'coupon/canUselist')
export const unusableCoupons = () => allAt(couponFrom, 'coupon/disabledList')

/** All coupons of the store with one status. If the server refuses, there are none. */
export const coupons = (query: Query & { status: number }): Promise<Rows<Coupon>> =>
  unlessRefused(rowsAt(couponFrom, 'coupon/list', query), [])

export const ownCoupon = (id: string) => readOne(ownCouponFrom, get('coupon/info', { id }))

/** Id of the customer's coupon with this code; 0 if there is none. */
export const customerCouponId = (code: string) =>
  unlessRefused(
    read((sent) => recordLike({ id: 0 }, sent).id, get('coupon/userCouponID', { code })),
    0,
  )

export const customerCoupon = (id: number) => readOne(customerCouponFrom, get('coupon/userCouponInfo', { id }))

export const writeOffCoupon = (code: string, id: number) =>
  set('coupon/writeOffUserCoupon', { code, id }, { query: { code } })
