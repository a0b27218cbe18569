import { entitiesToUtf16, withoutEscapes } from '@/utils/emoji'
import type { CarModel } from './carChoice'
import { fixed, times, wanOf } from './money'
import type { Asked } from './price'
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

const reasonOf = ({ reason }: RecommendCar) => entitiesToUtf16(withoutEscapes(reason)) ?? ''

export function recommendCarOf(sent: unknown): RecommendCar {
  const car = recordLike(blankRecommendCar, sent)
  return { ...car, reason: reasonOf(car) }
}

/** What the platform's dealers ask for a model; all blank where nobody offers it. */
const blankCarSource = { fengmian_image: '', purchase_price: 0, overtime: 0 }

export type CarSource = typeof blankCarSource

export const carSourceOf = (sent: unknown): CarSource => recordLike(blankCarSource, sent)

/** A recommendation as its form needs it, with what the platform asks for the model. */
export function recommendInfoOf(sent: unknown) {
  const car = recordLike({ ...blankRecommendCar, resource: blankCarSource }, sent)
  return { ...car, reason: reasonOf(car) }
}

export type RecommendInfo = ReturnType<typeof recommendInfoOf>

export const blankRecommendForm = () => ({
  /** The model's. */
  id: '' as number | '',
  full_name: '',
  /** Its guide price in yuan. */
  price: '' as number | '',
  carSource: { ...blankCarSource },
  /** In 万元, as typed. */
  recommendPrice: '',
  reason: '',
})

export type RecommendForm = ReturnType<typeof blankRecommendForm>

/** The recommendation as its form shows it: the price is rounded there. */
export const recommendFormOf = ({ carxing, resource, recommend_price, reason }: RecommendInfo): RecommendForm => ({
  id: carxing.id,
  full_name: carxing.fullname,
  price: carxing.price,
  carSource: { ...resource, fengmian_image: carxing.fengmian_image },
  recommendPrice: fixed(wanOf(recommend_price)),
  reason,
})

/** Another model costs the platform's dealers something else. */
export const withModel = (form: RecommendForm, model: Partial<CarModel>): Partial<RecommendForm> => ({
  id: model.id ?? '',
  full_name: model.full_name ?? '',
  price: model.price ?? '',
  ...(model.id !== form.id && { carSource: { ...blankCarSource } }),
})

export const yuanOf = ({ recommendPrice }: Pick<RecommendForm, 'recommendPrice'>) => times(recommendPrice, 10_000)

/** The store's price against that of the model. */
export const askedOf = (form: RecommendForm): Asked => ({ guide: form.price, price: yuanOf(form) })

/** What is sent. A price that nobody touched goes back as it came, to the yuan. */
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
    /** A model was recommended, or its recommendation has changed. */
    refreshRecommendList: undefined
  }
}
