import { textAs } from '@/utils/times'
import { customerFrom, type Customer } from './customer'
import { recordLike } from './rows'

declare module '@/runtime/bus' {
  interface BusEvents {
    /** What is written down about a partner has changed. */
    refreshPartner: undefined
  }
}

const blankPartner = {
  /** His account in the customers' app, by which he is also written to. */
  id: 0,
  /** What he calls himself there. */
  username: '',
  avatar_image: '',
  phone: '',
  /** The grade, and the smallest rebate that goes with it. */
  level: { id: 0, name: '', min_commission: 0 },
  /** What the staff have written down about him. */
  honorific_title: '',
  wechat_num: '',
  /** 1 male, 2 female, 0 not known. */
  gender: 0,
  /** YYYY-MM-DD. */
  birth: '',
  occupation: '',
  /** Unix seconds, like all times. */
  createtime: 0,
  become_partner_time: 0,
  /** Who looks after him. */
  subAccount: { name: '', department_name: '' },
  /** How many customers and orders he has brought, and when the last one came; 0 for none in three months. */
  customer_recommend_count: 0,
  order_count: 0,
  last_recommender_time: 0,
}

/** Who brings customers to the store and earns a rebate when they buy. */
export type Partner = typeof blankPartner
export const partnerFrom = (sent: unknown): Partner => recordLike(blankPartner, sent)

/** Who looks after him; the boss belongs to no department. */
export const ownerOf = ({ subAccount: { name, department_name } }: Partner) => `${name}(${department_name || '店总'})`

const MINUTE = 60
const DAY = 24 * 60 * MINUTE
const dayAndTime = textAs('MM/DD HH:mm')

/** When a partner brought his last customer; nothing for a time that is still to come. */
export function broughtAgo(time: number, now = Date.now() / 1000): string {
  const ago = now - time
  if (ago < 0) return ''
  if (ago < MINUTE) return '刚刚'
  return ago < DAY ? `${Math.floor(ago / MINUTE)}分钟前` : dayAndTime(time)
}

const blankWish = { lastIntention: { business_type: '', carxing_id: 0, carxing: { fullname: '' } } }

/** The server needn't say who looks after a customer; 0 says that nobody does. */
const UNTOLD = -1

/** Whom a partner has brought, a lead or a customer by now, and the car that he wants. */
export type BroughtCustomer = Customer & typeof blankWish & { isPooled: boolean }
export function broughtFrom(sent: unknown): BroughtCustomer {
  const { lastIntention, sub_account_id } = recordLike({ ...blankWish, sub_account_id: UNTOLD }, sent)
  return { ...customerFrom(sent), lastIntention, isPooled: sub_account_id === 0 }
}

/** What the staff know of a partner themselves, as their form sends it. */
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
