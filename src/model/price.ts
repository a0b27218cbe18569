import { type Amount, minus, numberOf, plus, times } from './money'

/** How a dealer names a price: off the guide price, in percent of it, on top of it, or the price itself. */
export type PriceMode = 0 | 1 | 2 | 3

export type PriceUnit = '万' | '元'

interface ModeRow {
  name: string
  /** Before and behind the typed figure. */
  before?: string
  unit: string
  placeholder: string
}

/** The words of each form for its four ways to a price, and how many yuan one typed unit is. */
export const priceUnits: Record<PriceUnit, { yuan: number; sum: string; modes: [ModeRow, ModeRow, ModeRow, ModeRow] }> =
  {
    万: {
      yuan: 10000,
      sum: '万元',
      modes: [
        { name: '优惠万元', before: '下', unit: '万', placeholder: '请输入优惠金额' },
        { name: '优惠点数', before: '下', unit: '点', placeholder: '请输入优惠点数' },
        { name: '加价万元', before: '加', unit: '万', placeholder: '请输入加价' },
        { name: '直接报价', unit: '万', placeholder: '请输入报价' },
      ],
    },
    元: {
      yuan: 1,
      sum: '万',
      modes: [
        { name: '降价调整', before: '下', unit: '元', placeholder: '请输入' },
        { name: '优惠点数', before: '下', unit: '点', placeholder: '请输入' },
        { name: '加价调整', before: '加', unit: '元', placeholder: '请输入' },
        { name: '直接报价', unit: '元', placeholder: '请输入' },
      ],
    },
  }

/** A price in yuan; empty while nobody has named one, null where it hangs on a guide price that isn't known yet. */
export type Price = number | '' | null

const whole = (amount: Amount) => Math.trunc(numberOf(amount))

/**
 * The price in whole yuan that a typed figure stands for. In 万 a field that was emptied counts as 0, so that the guide
 * price remains; in 元 it is no price.
 */
export function priceFrom(typed: string, mode: PriceMode, guide: Amount, unit: PriceUnit): Price {
  if (unit === '元' && typed.trim() === '') return ''
  const { yuan } = priceUnits[unit]
  if (mode === 3) return whole(times(typed, yuan))
  if (guide === '' || guide === null || guide === undefined) return null
  if (mode === 2) return plus(whole(guide), whole(times(typed, yuan)))
  return minus(whole(guide), whole(mode === 1 ? times(times(typed, '0.01'), guide) : times(typed, yuan)))
}

/** How large a difference is beside the guide price; exactly 30 % or 50 % is not above it. */
export function sizeOf(difference: Amount, guidePrice: Amount) {
  const size = Math.abs(numberOf(difference))
  const half = times(guidePrice, 0.5)
  return { above30: size > times(guidePrice, 0.3), isHalf: size === half, above50: size > half }
}

/** A guide price and what somebody asks beside it, both in yuan. */
export interface Asked {
  guide: Amount
  price: Amount
}

/**
 * The price lies so far off the guide price, as both stand now, that it can't go out. Without a guide price only one
 * below zero can't, and nobody has to mend what is published already.
 */
export function isRefused({ guide, price }: Asked, published?: Asked) {
  if (published && guide === published.guide && price === published.price) return false
  if (numberOf(guide) === 0 || numberOf(price) === 0) return numberOf(price) < 0
  return sizeOf(minus(guide, price), guide).above50
}

/** What is to be said of a large discount, or one on top of the price; some can't be published. */
export function discountFault(guidePrice: Amount, discount: Amount) {
  const { above30, isHalf, above50 } = sizeOf(discount, guidePrice)
  if (above50) return { words: '优惠超50%无法发布，请重新输入', blocks: true }
  if (above30 && !isHalf) return { words: '优惠价超过指导价的30%，请确定输入是否正确', blocks: false }
}
