import { utf16toEntities } from '@/utils/emoji'
import type { ActivityDraft } from './activity'
import { numberOf, times } from './money'

const TEN_THOUSAND = 10_000

/** What is sent of an activity: its prices in yuan. */
export const activityBody = ({ cars, ...activity }: ActivityDraft) => ({
  title: utf16toEntities(activity.title),
  rule: utf16toEntities(activity.rule),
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
