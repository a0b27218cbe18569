import type { Coupon } from './coupon'
import { minus, numberOf, type Amount } from './money'

export const rebatePresets = [500, 550, 600, 700, 1000]

/** What a rebate is held against: what the store has, what the partner's grade asks for, and what a coupon pays. */
export interface RebateTerms {
  balance: Amount
  least: number
  coupon: number
}

export type RebateRole = 'pays' | 'agrees' | 'asks'

/** The boss pays a rebate, or agrees to the one that a salesman asks for; everybody else asks him. */
export function roleOf(account: { JisShopBoss: boolean }, application?: { id: number }): RebateRole {
  if (!account.JisShopBoss) return 'asks'
  return application?.id ? 'agrees' : 'pays'
}

const leastRebate = (least: number) => `当前等级最低金额为${least}`

/** Why an amount can't be chosen. */
export function presetFault(yuan: number, { balance, least }: RebateTerms): string | undefined {
  if (yuan > numberOf(balance)) return '余额不足请充值'
  if (yuan < least) return leastRebate(least)
}

/** What is wrong with an amount while it is being typed. */
export function typedFault(yuan: Amount, { balance, least }: RebateTerms): string | undefined {
  if (numberOf(yuan) > numberOf(balance)) return '余额不足请修改金额'
  if (numberOf(yuan) < least) return `${leastRebate(least)}，请修改金额`
}

/** What the store itself pays. */
export const cashPart = (yuan: Amount, coupon: number) => (numberOf(yuan) === 0 ? 0 : minus(yuan, coupon))

/** Why a rebate can't be paid: only the cash must be there, but all of it must reach the grade's least. */
export function rebateFault(yuan: Amount, terms: RebateTerms): string | undefined {
  const cash = cashPart(yuan, terms.coupon)
  if (cash <= 0) return '请选择金额或输入金额'
  if (cash > numberOf(terms.balance)) return '余额不足请修改金额'
  if (numberOf(yuan) < terms.least) return `${leastRebate(terms.least)}，请修改金额`
}

/** On equal amounts the later one. */
export const bestCoupon = (coupons: Coupon[]): Coupon | undefined =>
  coupons.reduce<Coupon | undefined>((best, one) => (best && best.amount > one.amount ? best : one), undefined)

export const quarterOf = (month: number) => `第${'一二三四'[Math.floor(month / 3)]}季度`
