import { ok, type Area } from '../../calls'

/** Tags of all stores. The app refers to the first two groups by name and position. */
const groups: [name: string, color_val: string, tags: string][] = [
  ['客户意向度', '#E0620D', '高意向|中意向|低意向'],
  ['无效客户', '#767676', '空号停机|同行询价|外地客户|拒绝联系'],
  ['购车预算', '#0D70D6', '10万以内|10-15万|15-25万|25万以上'],
  ['关注重点', '#0E8045', '价格优惠|空间大|省油省电|智能配置|品牌口碑'],
  ['购车用途', '#7A5AB8', '家庭用车|上下班代步|商务接待|首次购车'],
]

export const tagGroups = groups.map(([name, color_val, tags], index) => ({
  id: index + 1,
  name,
  color_val,
  tag: tags.split('|').map((tag, place) => ({ id: (index + 1) * 100 + place + 1, name: tag })),
}))

const tags = new Map(tagGroups.flatMap((group) => group.tag.map((tag) => [tag.id, { ...tag, group }] as const)))

export const tagsOf = (ids: number[]) => ids.flatMap((id) => tags.get(id) ?? [])

/** Sort key by interest, from high to low. Unrated customers come last. */
export const interestOf = (ids: number[]) => {
  const place = tagGroups[0]?.tag.findIndex(({ id }) => ids.includes(id)) ?? -1
  return place < 0 ? 0 : 10 - place
}

export const [BY_CARD, STORE_ACTIVITY, BY_PARTNER] = ['5', '6', '9']

export const sources: Record<string, string> = {
  1: '自然到店',
  2: '电话咨询',
  3: '老客户转介绍',
  4: '短视频',
  5: '个人名片',
  6: '门店活动',
  7: '车展',
  8: '网络平台',
  9: '合伙人推荐',
  10: '朋友圈',
}

export const POTENTIAL = 1
export const LOST = 4

export const statuses: Record<string, { value: string; explain: string }> = {
  [POTENTIAL]: { value: '潜在客户', explain: '未到店' },
  2: { value: '忠诚客户', explain: '至少推荐过1人买车' },
  3: { value: '成交客户', explain: '至少成交一单' },
  [LOST]: { value: '战败客户', explain: '无购车意向，也不愿成为合伙人' },
}

export const INVALID = 7

export const stages: Record<string, string> = { 0: '待联系', 5: '明确意向', 6: '加微信', [INVALID]: '无效线索' }

export const calls: Area = (app) => {
  app.get('customer/tagList', () => ok(tagGroups))
  app.get('customer/sourceList', () => ok(sources))
  app.get('customer/statusList', () => ok(statuses))
}
