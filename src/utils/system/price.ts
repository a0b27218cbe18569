import { type Amount, fixed, groupThousands, minus, numberOf } from '@/model/money'
import { sizeOf } from '@/model/price'
import { showAlert } from '@/runtime/ui'

const warn = (text: string) => void showAlert(text)

/**
 * Checks an offered price while it is typed. With `strict`, a difference of more than 50 % returns "disable": it
 * can't be published. Returns false without a price, or if the user was asked to check it.
 */
export function priceComparison(guidePrice: Amount, price: Amount, strict = false): false | 'disable' | undefined {
  if (numberOf(price) === 0) return false
  const difference = minus(guidePrice, price)
  const { above30, isHalf, above50 } = sizeOf(difference, guidePrice)
  if (strict && above50) {
    warn(difference > 0 ? '优惠超50%无法发布，请重新输入' : '加价超50%无法发布，请重新输入')
    return 'disable'
  }
  if (!above30 || (strict && isHalf)) return undefined
  warn(difference > 0 ? '优惠价超过指导价的30%，请确定输入是否正确' : '加价超过指导价的30%，请确定输入是否正确')
  return false
}

/** `1234567.891` → `1,234,567.89`. Zero stays the number 0, and an amount below zero has no separators. */
export function priceFormat(amount: Amount, decimals = 2): string | 0 {
  if (Number(amount) === 0) return 0
  if (Number(amount) < 0) return fixed(amount)
  const figure = typeof amount === 'number' ? amount : String(amount ?? '').replace(/[^\d.-]/g, '')
  const places = Number.isInteger(decimals) && decimals >= 1 && decimals <= 20 ? decimals : 2
  return groupThousands(figure, places)
}
