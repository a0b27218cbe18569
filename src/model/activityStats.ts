import { activityOf } from './activity'
import { recordLike } from './rows'

/** Number of people at each stage of the funnel. */
const blankCounts = { expose_count: 0, click_count: 0, view_count: 0, share_count: 0, signup_count: 0 }
type Counts = typeof blankCounts

const names: [keyof Counts, string][] = [
  ['expose_count', '曝光量'],
  ['click_count', '点击总数'],
  ['view_count', '详情浏览量'],
  ['share_count', '转发总数'],
  ['signup_count', '报名人数'],
]
export const countsOf = (counts: Counts) => names.map(([key, name]) => ({ name, value: counts[key] }))

const blankTrend = { bottom: [''], series: [{ name: '', data: [0] }] }

/** An activity with its counters and their trend. */
export function activityStatsOf(sent: unknown) {
  const { detail, chartData } = recordLike({ detail: blankCounts, chartData: { list: blankTrend } }, sent)
  return { ...detail, ...activityOf(detail), trend: chartData.list }
}

/** A customer's sign-up for an activity, usually for one of its models. */
const blankActivitySignup = {
  id: 0,
  /** Id in the customers' app, for chats. */
  user_id: 0,
  username: '',
  user: { avatar_image: '', phone: '' },
  create_time: 0,
  /** Empty if no model was chosen. */
  carxing: { fullname: '', price: 0 },
  marketing_price: 0,
  /** The customer's salesperson. */
  subAccount: { name: '' },
}
export type ActivitySignup = typeof blankActivitySignup
export const activitySignupOf = (sent: unknown): ActivitySignup => recordLike(blankActivitySignup, sent)
