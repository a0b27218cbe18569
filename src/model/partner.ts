import { textAs } from '@/utils/times'
import { customerFrom, type Customer } from './customer'
import { recordLike } from './rows'

declare module '@/runtime/bus' {
  interface BusEvents {
    /** The notes about a partner have changed. */
    refreshPartner: undefined
  }
}

const blankPartner = {
  /** Account in the customers' app, also used for chats. */
  id: 0,
  /** Name in the customers' app. */
  username: '',
  avatar_image: '',
  phone: '',
  /** The level and its minimum rebate. */
  level: { id: 0, name: '', min_commission: 0 },
  /** Notes by the staff. */
  honorific_title: '',
  wechat_num: '',
  /** 1 male, 2 female, 0 unknown. */
  gender: 0,
  /** YYYY-MM-DD. */
  birth: '',
  occupation: '',
  /** Unix seconds, like all times. */
  createtime: 0,
  become_partner_time: 0,
  /** The salesperson in charge. */
  subAccount: { name: '', department_name: '' },
  /** Numbers of referred customers and orders, and the time of the last referral; 0 for none in three months. */
  customer_recommend_count: 0,
  order_count: 0,
  last_recommender_time: 0,
}

/** A person who refers customers to the store, for a rebate when they buy. */
export type Partner = typeof blankPartner
export const partnerFrom = (sent: unknown): Partner => recordLike(blankPartner, sent)

/** The salesperson in charge. The boss has no department. */
export const ownerOf = ({ subAccount: { name, department_name } }: Partner) => `${name}(${department_name || '店总'})`

const MINUTE = 60
const DAY = 24 * 60 * MINUTE
const dayAndTime = textAs('MM/DD HH:mm')

/** Time since the last referral; empty for a time in the future. */
export function lastReferralText(time: number, now = Date.now() / 1000): string {
  const ago = now - time
  if (ago < 0) return ''
  if (ago < MINUTE) return '刚刚'
  return ago < DAY ? `${Math.floor(ago / MINUTE)}分钟前` : dayAndTime(time)
}

const blankIntention = { lastIntention: { business_type: '', carxing_id: 0, carxing: { fullname: '' } } }

/** Missing is not 0: 0 means that the customer has no owner. */
const UNKNOWN = -1

/** A lead or customer referred by a partner, with the car they want. */
export type ReferredCustomer = Customer & typeof blankIntention & { isPooled: boolean }
export function referredCustomerFrom(sent: unknown): ReferredCustomer {
  const { lastIntention, sub_account_id } = recordLike({ ...blankIntention, sub_account_id: UNKNOWN }, sent)
  return { ...customerFrom(sent), lastIntention, isPooled: sub_account_id === 0 }
}

/** The staff's notes, as the form sends them. */
export const partnerNotes = ({ honorific_title, wechat_num, gender, birth, occupation }: Partner) => ({
  honorific_title,
  wechat_num,
  gender,
  birth,
  occupation,
})

const gradeColours: Record<number, { background: string; color: string }> = {
  1: { background: '#D6DEFC', color: '#334675' },
  2: { background: '#FFEDB1', color: '#B26104' },
  3: { background: '#E6D8FF', color: '#7854B7' },
  4: { background: '#FFD0DA', color: '#9E1C42' },
}
export const gradeColour = ({ level }: Pick<Partner, 'level'>) => gradeColours[level.id]

export const MALE = 1
const FEMALE = 2
export const genders = [
  { value: MALE, name: '男' },
  { value: FEMALE, name: '女' },
]
export const genderText = (gender: number) => (gender === MALE ? '男' : gender ? '女' : '')
