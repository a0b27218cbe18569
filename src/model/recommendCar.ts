import { entitiesToUtf16, withoutEscapes } from '@/utils/emoji'
import type { CarModel } from './carChoice'
import { fixed, times, wanOf } from './money'
import type { AskingPrice } from './price'
import { recordLike } from './rows'

export const MAX_RECOMMENDED = 5

/** A model that a store recommends, with its own price. Amounts in yuan, times in Unix seconds. */
const blankRecommendCar = {
  id: 0,
  carxing: { id: 0, fullname: '', price: 0, fengmian_image: '' },
  /** Empty for any colour. */
  appearance_color: '',
  interior_color: '',
  recommend_price: 0,
  /** Difference from the guide price; positive if more expensive. */
  discount: 0,
  reason: '',
  update_time: 0,
}

export type RecommendCar = typeof blankRecommendCar

const reasonOf = ({ reason }: RecommendCar) => entitiesToUtf16(withoutEscapes(reason)) ?? ''

export function recommendCarOf(sent: unknown): RecommendCar {
  const car = recordLike(blankRecommendCar, sent)
  return { ...car, reason: reasonOf(car) }
}

/** The lowest offer for a model on the platform; blank if there is none. */
const blankCarSource = { fengmian_image: '', purchase_price: 0, overtime: 0 }

export type CarSource = typeof blankCarSource

export const carSourceOf = (sent: unknown): CarSource => recordLike(blankCarSource, sent)

/** A recommendation for its form, with the lowest offer for the model. */
export function recommendInfoOf(sent: unknown) {
  const car = recordLike({ ...blankRecommendCar, resource: blankCarSource }, sent)
  return { ...car, reason: reasonOf(car) }
}

export type RecommendInfo = ReturnType<typeof recommendInfoOf>

export const blankRecommendForm = () => ({
  /** Id of the model. */
  id: '' as number | '',
  full_name: '',
  /** Guide price in yuan. */
  price: '' as number | '',
  carSource: { ...blankCarSource },
  /** In 万元, as typed. */
  recommendPrice: '',
  reason: '',
})

export type RecommendForm = ReturnType<typeof blankRecommendForm>

/** Form values of a recommendation, with a rounded price. */
export const recommendFormOf = ({ carxing, resource, recommend_price, reason }: RecommendInfo): RecommendForm => ({
  id: carxing.id,
  full_name: carxing.fullname,
  price: carxing.price,
  carSource: { ...resource, fengmian_image: carxing.fengmian_image },
  recommendPrice: fixed(wanOf(recommend_price)),
  reason,
})

/** Form values for another model, whose lowest offer isn't known yet. */
export const withModel = (form: RecommendForm, model: Partial<CarModel>): Partial<RecommendForm> => ({
  id: model.id ?? '',
  full_name: model.full_name ?? '',
  price: model.price ?? '',
  ...(model.id !== form.id && { carSource: { ...blankCarSource } }),
})

export const yuanOf = ({ recommendPrice }: Pick<RecommendForm, 'recommendPrice'>) => times(recommendPrice, 10_000)

/** The store's price and the guide price. */
export const askingPriceOf = (form: RecommendForm): AskingPrice => ({ guide: form.price, price: yuanOf(form) })

/** Request body. An unchanged price is sent as it was, not rounded. */
export function recommendBody(form: RecommendForm, before?: RecommendInfo) {
  const isKept = before && recommendFormOf(before).recommendPrice === form.recommendPrice
  return {
    recommendPrice: isKept ? before.recommend_price : yuanOf(form),
    reason: form.reason,
    ...(before ? { recommendID: before.id } : { carxingID: form.id }),
  }
}

export type RecommendBody = ReturnType<typeof recommendBody>

declare module '@/runtime/bus' {
  interface BusEvents {
    /** A recommendation was added or changed. */
    refreshRecommendList: undefined
  }
}
