import { recordLike } from './rows'
import type { Stage } from './stage'

/** A store's part in a campaign of the platform: customers bargain a car's price down, and their friends help them. */
const blankPlatformActivity = {
  /** The store's entry; `activity_id` is the campaign itself. */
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

/** A customer who bargains for a car. */
const blankSignup = {
  id: 0,
  user: { username: '', phone: '' },
  /** The discount is shown as it was sent, whatever its unit. */
  bargainCar: { carxing: { fullname: '' }, margin_price: '' },
  status: 0,
  /** How many have helped, of how many it takes. */
  record_count: 0,
  assist_num: 0,
  /** Above 0 once there is something to hand out in the store, for a code. */
  write_off_id: 0,
  writeOff: { code: '', status: '' },
  create_time: 0,
}
export type Signup = typeof blankSignup
export const signupOf = (sent: unknown): Signup => recordLike(blankSignup, sent)

const blankHelper = {
  id: 0,
  user: { username: '', phone: '' },
  /** In yuan, as it was sent. */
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

/** Letters count alike, however they were typed. An empty code names nobody. */
export const hasCode =
  (code: string) =>
  ({ writeOff }: Signup) =>
    code !== '' && writeOff.code.toLowerCase() === code.toLowerCase()

declare module '@/runtime/bus' {
  interface BusEvents {
    /** A customer has got what he bargained for. */
    refreshSignups: undefined
  }
}
