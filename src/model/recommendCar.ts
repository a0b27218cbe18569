import { entitiesToUtf16 } from '@/utils/emoji'
import { recordLike } from './rows'

/** More models would only hide the good ones. */
export const MOST_RECOMMENDED = 5

/** A model that a store recommends at its own price. Amounts are in yuan, times in Unix seconds. */
const blankRecommendCar = {
  id: 0,
  carxing: { id: 0, fullname: '', price: 0, fengmian_image: '' },
  /** Empty for any colour. */
  appearance_color: '',
  interior_color: '',
  recommend_price: 0,
  /** Against the guide price: above 0 it costs more. */
  discount: 0,
  reason: '',
  update_time: 0,
}

export type RecommendCar = typeof blankRecommendCar

/** Some reasons come escaped twice. */
const reasonOf = (sent: string) => entitiesToUtf16(sent.replaceAll('amp;', '')) ?? ''

export function recommendCarOf(sent: unknown): RecommendCar {
  const car = recordLike(blankRecommendCar, sent)
  return { ...car, reason: reasonOf(car.reason) }
}
