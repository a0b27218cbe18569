import { recordLike } from './rows'
import type { Stage } from './stage'

/**
 * A store's participation in a campaign of the platform: customers bargain for a lower price, with the help of friends.
 */
const blankPlatformActivity = {
  /** `id` is the store's entry, `activity_id` the campaign. */
  id: 0,
  activity_id: 0,
  title: '',
  status: 0,
  /** Unix seconds. */
  create_time: 0,
  start_time: 0,
  stop_time: 0,
  share_poster_image: '',
}
export type PlatformActivity = typeof blankPlatformActivity
export const platformActivityOf = (sent: unknown): PlatformActivity => recordLike(blankPlatformActivity, sent)

const platformStates = ['未开始', '进行中', '已结束']
export const platformStateText = (status: number) => platformStates[status] ?? ''

/** A customer's participation. */
const blankSignup = {
  id: 0,
  user: { username: '', phone: '' },
  /** `margin_price` is shown unchanged, as its unit varies. */
  bargainCar: { carxing: { fullname: '' }, margin_price: '' },
  status: 0,
  /** Number of helpers, and how many are needed. */
  record_count: 0,
  assist_num: 0,
  /** Above 0 if there is a prize to collect in the store, with a code. */
  write_off_id: 0,
  writeOff: { code: '', status: '' },
  create_time: 0,
}
export type Signup = typeof blankSignup
export const signupOf = (sent: unknown): Signup => recordLike(blankSignup, sent)

const blankHelper = {
  id: 0,
  user: { username: '', phone: '' },
  /** In yuan, in the server's format. */
  available_price: '',
}
export type Helper = typeof blankHelper

export const signupDetailOf = (sent: unknown) => recordLike({ signup: blankSignup, helpList: [blankHelper] }, sent)

const writeOffStates: Record<string, string> = { '-1': '已过期', 1: '待核销', 2: '已核销' }
const writeOffStages: Record<string, Stage> = { '-1': 'over', 1: 'mine', 2: 'done' }
export const hasWriteOff = ({ write_off_id }: Signup) => write_off_id > 0
export const writeOffText = ({ writeOff }: Signup) => writeOffStates[writeOff.status] ?? ''
export const writeOffStage = ({ writeOff }: Signup) => writeOffStages[writeOff.status]
export const isWrittenOff = ({ writeOff }: Signup) => writeOff.status === '2'
export const canWriteOff = (signup: Signup) => hasWriteOff(signup) && signup.writeOff.status === '1'

/** Codes are case-insensitive. An empty code matches nothing. */
export const hasCode =
  (code: string) =>
  ({ writeOff }: Signup) =>
    code !== '' && writeOff.code.toLowerCase() === code.toLowerCase()

declare module '@/runtime/bus' {
  interface BusEvents {
    /** A customer has collected a prize. */
    refreshSignups: undefined
  }
}
