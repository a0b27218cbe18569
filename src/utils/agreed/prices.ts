import { type Amount, numberOf } from '@/model/money'
import { discountError } from '@/model/price'
import { showAlert } from '@/runtime/ui'
import { priceComparison } from '../system/price'

export const priceComparison2 = (guidePrice: Amount, price: Amount, strict = false): false | undefined =>
  priceComparison(guidePrice, price, strict) === undefined ? undefined : false

/** Checks a discount; false when there is none or when it is too large to publish. */
export function priceComparison3(guidePrice: Amount, discount: Amount): boolean {
  if (numberOf(discount) === 0) return false
  const error = discountError(guidePrice, discount)
  if (error) void showAlert(error.message)
  return !error?.blocks
}
