import { recordLike } from './rows'

export const [USABLE, USED, EXPIRED] = [1, 2, 3] as const

const blankCoupon = {
  id: 0,
  title: '',
  /** In yuan. */
  amount: 0,
  /** The one store that takes it; empty when all do. */
  designated_shop: '',
  explain_text: '',
  valid_start_time: 0,
  valid_end_time: 0,
  status: 0,
}

/** What a store holds: it pays a part of a rebate in the store's place. */
export type Coupon = typeof blankCoupon
export const couponFrom = (sent: unknown): Coupon => recordLike(blankCoupon, sent)

/** What is stamped on a coupon that can't be used any more. */
export const couponStamps: Record<number, string> = { [USED]: '已使用', [EXPIRED]: '已过期' }

const kinds: Record<string, string> = { discount: '折扣券', full_dec: '满减券' }
const products: Record<string, string> = { all: '所有产品', designated: '指定产品', unspecified: '非指定产品' }

const blankTerms = { title: '', explain_text: '', discount_type: '', commodity_type: '' }

/** A store's own coupon and a customer's read alike; only the customer's is of a kind and for some products. */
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

/** What the code on a customer's phone says. */
export const CUSTOMER_COUPON = 'user_coupon'
