import { type Amount, minus, numberOf, plus, times } from './money'

/** How a price is entered: as a discount, as a percentage off the guide price, as a surcharge, or directly. */
export type PriceMode = 0 | 1 | 2 | 3

export type PriceUnit = '万' | '元'

interface ModeRow {
  name: string
  /** Text before and after the input. */
  before?: string
  unit: string
  placeholder: string
}

/** Texts of the four price modes, and yuan per typed unit. */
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

/** A price in yuan; empty if not entered, null if the guide price it depends on is unknown. */
export type Price = number | '' | null

const whole = (amount: Amount) => Math.trunc(numberOf(amount))

/**
 * The typed price in whole yuan. An empty field counts as 0 in 万, which leaves the guide price, but as no price in 元.
 */
export function priceFrom(typed: string, mode: PriceMode, guide: Amount, unit: PriceUnit): Price {
  if (unit === '元' && typed.trim() === '') return ''
  const { yuan } = priceUnits[unit]
  if (mode === 3) return whole(times(typed, yuan))
  if (guide === '' || guide === null || guide === undefined) return null
  if (mode === 2) return plus(whole(guide), whole(times(typed, yuan)))
  return minus(whole(guide), whole(mode === 1 ? times(times(typed, '0.01'), guide) : times(typed, yuan)))
}

/** Compares a difference with the guide price. Exactly 30 % or 50 % are still within the limit. */
export function sizeOf(difference: Amount, guidePrice: Amount) {
  const size = Math.abs(numberOf(difference))
  const half = times(guidePrice, 0.5)
  return { above30: size > times(guidePrice, 0.3), isHalf: size === half, above50: size > half }
}

/** A guide price and the asking price, in yuan. */
export interface AskingPrice {
  guide: Amount
  price: Amount
}

/**
 * Whether a price is too far from the guide price to be published. Without a guide price, only negative ones are
 * refused. Published prices stay valid.
 */
export function isRefused({ guide, price }: AskingPrice, published?: AskingPrice) {
  if (published && guide === published.guide && price === published.price) return false
  if (numberOf(guide) === 0 || numberOf(price) === 0) return numberOf(price) < 0
  return sizeOf(minus(guide, price), guide).above50
}

/** Warning or error for a large discount or surcharge. */
export function discountError(guidePrice: Amount, discount: Amount) {
  const { above30, isHalf, above50 } = sizeOf(discount, guidePrice)
  if (above50) return { message: '优惠超50%无法发布，请重新输入', blocks: true }
  if (above30 && !isHalf) return { message: '优惠价超过指导价的30%，请确定输入是否正确', blocks: false }
}
