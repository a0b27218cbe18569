import type { ActivityDraft, ActivityModel } from './activity'
import type { CarModel } from './carChoice'
import { fixed, minus, numberOf, times, wanOf } from './money'
import { discountError } from './price'

const TEN_THOUSAND = 10_000

/** Request body of an activity, with prices in yuan. */
export const activityBody = ({ cars, ...activity }: ActivityDraft) => ({
  title: activity.title,
  rule: activity.rule,
  show_picture: activity.show_picture,
  detail_picture: activity.detail_picture,
  start_time: activity.start_time,
  end_time: activity.end_time,
  cars: cars.map(({ id, marketing_price, margin_price }) => ({
    carxing_id: id,
    marketing_price: times(marketing_price, TEN_THOUSAND),
    margin_price: numberOf(margin_price),
  })),
})

export type ActivityBody = ReturnType<typeof activityBody>

/** A newly selected model, without a price. */
export const unpriced = ({ id, full_name, fengmian_image = '', price, lowResource }: CarModel): ActivityModel => ({
  id,
  full_name,
  fengmian_image,
  price,
  lowResource,
  marketing_price: '',
  margin_price: '',
  checkPrice: true,
})

export type ActivityPrice = 'margin_price' | 'marketing_price'

/** Two decimals, or more if rounding would change the price. */
function inWan(yuan: number) {
  const wan = wanOf(yuan)
  const short = fixed(wan)
  return numberOf(short) === wan ? short : `${wan}`
}

/**
 * Derives the discount from the price, or the other way round. `message`: warning for an unusual discount, or error if
 * there are no `prices`.
 */
export function priced(
  model: ActivityModel,
  typed: ActivityPrice,
): { prices?: Partial<ActivityModel>; message?: string } {
  if (!/\d/.test(`${model[typed]}`)) return {}
  const isDiscount = typed === 'margin_price'
  const discount = isDiscount
    ? numberOf(model.margin_price)
    : minus(model.price, times(model.marketing_price, TEN_THOUSAND))
  const error = discountError(model.price, discount)
  if (error?.blocks) return error
  const other = isDiscount ? { marketing_price: inWan(minus(model.price, discount)) } : { margin_price: `${discount}` }
  return { prices: { ...other, checkPrice: false }, message: error?.message }
}

/** Another activity's period if it is still ahead, otherwise nothing. */
export const timesAhead = (period: Pick<ActivityDraft, 'start_time' | 'end_time'>) =>
  Object.values(period).every((time) => Number(time) * 1000 > Date.now()) ? period : {}

const LONGEST_TITLE = 20

export const titleError = ({ title }: ActivityDraft) =>
  title.length > LONGEST_TITLE && { name: 'title', message: '活动标题长度不能超出20' }
