import type { Coupon } from './coupon'
import { minus, numberOf, type Amount } from './money'

export const rebatePresets = [500, 550, 600, 700, 1000]

/** Limits for a rebate: the store's balance, the minimum for the partner's level, and the coupon's value. */
export interface RebateTerms {
  balance: Amount
  min: number
  coupon: number
}

export type RebateRole = 'pays' | 'agrees' | 'asks'

/** The boss pays a rebate, or approves an employee's request. Others send a request. */
export function roleOf(account: { JisShopBoss: boolean }, application?: { id: number }): RebateRole {
  if (!account.JisShopBoss) return 'asks'
  return application?.id ? 'agrees' : 'pays'
}

const minimumError = (min: number) => `当前等级最低金额为${min}`

export function presetError(yuan: number, { balance, min }: RebateTerms): string | undefined {
  if (yuan > numberOf(balance)) return '余额不足请充值'
  if (yuan < min) return minimumError(min)
}

export function typedError(yuan: Amount, { balance, min }: RebateTerms): string | undefined {
  if (numberOf(yuan) > numberOf(balance)) return '余额不足请修改金额'
  if (numberOf(yuan) < min) return `${minimumError(min)}，请修改金额`
}

/** The part that the store pays itself. */
export const cashPart = (yuan: Amount, coupon: number) => (numberOf(yuan) === 0 ? 0 : minus(yuan, coupon))

/**
 * Error for a rebate. The balance must cover the cash part, but the whole amount counts towards the level's minimum.
 */
export function rebateError(yuan: Amount, terms: RebateTerms): string | undefined {
  const cash = cashPart(yuan, terms.coupon)
  if (cash <= 0) return '请选择金额或输入金额'
  if (cash > numberOf(terms.balance)) return '余额不足请修改金额'
  if (numberOf(yuan) < terms.min) return `${minimumError(terms.min)}，请修改金额`
}

/** The later one of equal amounts. */
export const bestCoupon = (coupons: Coupon[]): Coupon | undefined =>
  coupons.reduce<Coupon | undefined>((best, one) => (best && best.amount > one.amount ? best : one), undefined)

export const quarterOf = (month: number) => `第${'一二三四'[Math.floor(month / 3)]}季度`
