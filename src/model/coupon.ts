import { recordLike } from './rows'

export const [USABLE, USED, EXPIRED] = [1, 2, 3] as const

const blankCoupon = {
  id: 0,
  title: '',
  /** In yuan. */
  amount: 0,
  /** The only store that accepts it; empty if all do. */
  designated_shop: '',
  explain_text: '',
  valid_start_time: 0,
  valid_end_time: 0,
  status: 0,
}

/** A store's coupon, which pays part of a rebate. */
export type Coupon = typeof blankCoupon
export const couponFrom = (sent: unknown): Coupon => recordLike(blankCoupon, sent)

/** Stamps on coupons that can no longer be used. */
export const couponStamps: Record<number, string> = { [USED]: '已使用', [EXPIRED]: '已过期' }

const kinds: Record<string, string> = { discount: '折扣券', full_dec: '满减券' }
const products: Record<string, string> = { all: '所有产品', designated: '指定产品', unspecified: '非指定产品' }

const blankTerms = { title: '', explain_text: '', discount_type: '', commodity_type: '' }

/** A coupon of a store or a customer. Only customers' coupons have a type and a limit to certain products. */
export type CouponDetail = Coupon & { kind: string; products: string }

export const ownCouponFrom = (sent: unknown): CouponDetail => ({ ...couponFrom(sent), kind: '', products: '' })

export function customerCouponFrom(sent: unknown): CouponDetail {
  const { coupon, ...own } = recordLike({ ...blankCoupon, coupon: blankTerms }, sent)
  return {
    ...own,
    title: coupon.title,
    explain_text: coupon.explain_text,
    kind: kinds[coupon.discount_type] ?? '',
    products: products[coupon.commodity_type] ?? '',
  }
}

/** Type in the QR code of a customer's coupon. */
export const CUSTOMER_COUPON = 'user_coupon'
