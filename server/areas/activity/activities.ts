import { ENDED, NOT_BEGUN, RUNNING } from '../../../src/model/activity'
import { activityTexts } from '../../materials'
import { phoneOf } from '../../people'
import type { Account } from '../../records'
import { DAY, HOUR, nth } from '../../sample'
import { defineState } from '../../state'
import type { World } from '../../world'
import { carxing } from '../car/looks'
import { modelAt, modelOf } from '../car/models'
import { ownerInfo, type OwnerIds } from '../shop/owners'

/** A time-limited promotion for a store's customers. */
export interface Activity extends OwnerIds {
  id: number
  title: string
  rule: string
  show_picture: string
  gallery: { id: number; img_path: string }[]
  /** The store's price, and its discount from the guide price, in yuan. The discount can be negative. */
  carModel: { id: number; carxing_id: number; marketing_price: number; margin_price: number }[]
  start_time: number
  end_time: number
  create_time: number
  /** Ended early by the store. */
  isStopped: boolean
  expose_count: number
  click_count: number
  view_count: number
  share_count: number
}

export const statusOf = (world: World, { isStopped, start_time, end_time }: Activity) => {
  const now = world.now()
  if (isStopped || now >= end_time) return ENDED
  return now < start_time ? NOT_BEGUN : RUNNING
}

/** Id of the activity in the sample chats. */
const FIRST_ACTIVITY = 1

const rules = [
  [
    '活动期间到店试驾，每组客户可领洗车券一张。',
    '当天订车的客户，赠送全车贴膜，价值 1980 元。',
    '活动车型以展厅现车为准，售完即止。',
    '本活动最终解释权归本店所有。',
  ],
  [
    '旧车到店评估，十五分钟出价，当天打款。',
    '置换新车另享补贴，最高 10000 元。&#127873;',
    '请带好行驶证、登记证书和身份证。',
  ],
]

export const ruleText = (lines: string[]) => lines.map((line, index) => `<p>${index + 1}、${line}</p>`).join('')

/** Newest first: two upcoming, three running, the others over. */
export const activitiesOf = defineState((world): Activity[] => {
  const now = world.now()
  const { shop_id } = world.requireAccount(phoneOf.boss)
  const staff = world.accounts.filter((account) => account.shop_id === shop_id)
  return activityTexts.map(({ title, line, file }, index) => {
    const start_time = now - (now % HOUR) + (index < 2 ? (9 - index * 4) * DAY : (1 - index * (index - 1)) * DAY)
    const count = index === 5 ? 0 : 1 + (index % 4)
    const share_count = index < 2 ? 0 : 12 + ((index * 37) % 60)
    return {
      id: FIRST_ACTIVITY + index,
      shop_id,
      sub_account_id: nth(staff, index * 3).id,
      title: index === 2 ? `${title}，到店有礼&#128663;` : title,
      rule: `<p>${line}</p>${ruleText(nth(rules, index))}`,
      show_picture: `/static/sample/covers/${file}`,
      gallery: [index, index + 1, index + 2]
        .slice(0, 1 + (index % 3))
        .map((at) => ({ id: index * 10 + at, img_path: `/static/sample/details/${nth(activityTexts, at).file}` })),
      carModel: Array.from({ length: count }, (_, at) => {
        const { id, price } = modelAt(index * 5 + at)
        const margin_price = at === 3 ? -2000 : 4000 + ((index + at) % 7) * 1500
        return { id: index * 10 + at, carxing_id: id, marketing_price: price - margin_price, margin_price }
      }),
      start_time,
      end_time: start_time + (index < 5 ? 14 + index * 8 : 6) * DAY,
      create_time: Math.min(now - 2 * HOUR, start_time - 2 * DAY),
      isStopped: false,
      expose_count: share_count * 41,
      click_count: share_count * 17,
      view_count: share_count * 11,
      share_count,
    }
  })
})

export const activityFor = (world: World, { shop_id }: Account, id: number) =>
  activitiesOf(world).find((activity) => activity.id === id && activity.shop_id === shop_id)

export const activityRow = (world: World, activity: Activity) => ({
  ...activity,
  isStopped: undefined,
  status: statusOf(world, activity),
  subAccount: ownerInfo(world, activity).subAccount,
  carModel: activity.carModel.flatMap((one) => {
    const model = modelOf(one.carxing_id)
    return model ? [{ ...one, carxing: { ...carxing(model, 'silver'), price: model.price } }] : []
  }),
})
