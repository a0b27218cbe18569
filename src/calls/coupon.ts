import { rebateCouponFrom } from '@/model/rebate'
import { allAt } from '@/utils/call'

/** The store's coupons for rebates, those that can be used now and the others. */
export const usableCoupons = () => allAt(rebateCouponFrom, 'coupon/canUselist')
export const unusableCoupons = () => allAt(rebateCouponFrom, 'coupon/disabledList')
