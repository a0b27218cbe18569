import dayjs from 'dayjs'
import { momentOfSeconds } from '@/utils/date/moment'

declare module '@/runtime/bus' {
  interface BusEvents {
    /** A post for customers was published. */
    refreshKhq: undefined
    /** A post for customers was deleted. */
    refreshMineCustomerCircle: { id: number }
    /** Current version of a post. */
    readWorkCircle: WorkCircle
  }
}

const VIDEO = 'video'

/** A store's post to its customers: text with pictures, or with one video. */
export const blankWorkCircle = {
  id: 0,
  context: '',
  createtime: 0,
  gallery: [{ img_path: '', attachment_type: '' }],
  likes_count: 0,
  share_num: 0,
  comment_count: 0,
  /** 0 if the store is the author. */
  sub_account_id: 0,
  subAccount: { name: '', head_image: '' },
  shop: { op_name: '', head_image: '' },
}

export type WorkCircle = typeof blankWorkCircle

const blankReply = { content: '', update_time: 0 }

export const blankComment = {
  id: 0,
  /** The author: a customer, or an employee of the store. */
  uid: 0,
  user_name: '',
  user_avatar: '',
  content: '',
  update_time: 0,
  likes_count: 0,
  reply_id: 0,
  reply_list: [blankReply],
  is_reply: false,
}

export type WorkCircleComment = typeof blankComment

export interface NewWorkCircle {
  attachment_type: 'image' | 'video'
  content: string
  images: string[]
}

/** A video or pictures, never both. */
export function attachmentsOf({ gallery }: Pick<WorkCircle, 'gallery'>): { video?: string; pictures: string[] } {
  const [first] = gallery
  if (first?.attachment_type === VIDEO) return { video: first.img_path, pictures: [] }
  return { pictures: gallery.map(({ img_path }) => img_path) }
}

/** The author: an employee, or the store itself. */
export function authorOf({ sub_account_id, subAccount, shop }: WorkCircle) {
  return sub_account_id ? subAccount : { name: shop.op_name, head_image: shop.head_image }
}

/** Heading for a day: 今天, 昨天, or day and month. */
export function dayHead(createtime: number, now: number): { word?: string; day?: string; month?: string } {
  const moment = momentOfSeconds(createtime)
  const midnight = dayjs(now).startOf('day')
  if (moment?.isSame(midnight, 'day')) return { word: '今天' }
  if (moment?.isBefore(midnight) && !moment.isBefore(midnight.subtract(1, 'day'))) return { word: '昨天' }
  return { day: moment?.format('DD'), month: moment?.format('MM') }
}
