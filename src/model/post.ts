import { entitiesToUtf16, utf16toEntities, withoutEscapes } from '@/utils/emoji'
import { formatDateAgo } from '@/utils/filters'
import { dayText } from '@/utils/times'
import { isProvider, type AccountRecord } from './account'
import { recordLike } from './rows'

/** A post in the circle of dealers. */
export const blankPost = {
  id: 0,
  /** The staff account that wrote it; 0 when the store itself did. */
  sub_account_id: 0,
  subAccount: { name: '', head_image: '' },
  shop: {
    id: 0,
    /** Who runs the store. */
    op_name: '',
    head_image: '',
    addr_city: '',
    /** 1 a car-source provider, 0 a dealer, -1 unknown. */
    is_resource: -1,
  },
  /** An emoji may stand in it as an entity whose & was written as "&amp;": `postText` reads it. */
  content: '',
  businessGallery: [{ img_path: '' }],
  createtime: 0,
  /** The signed-in account follows the author already. */
  isFriends: false,
}

export type Post = typeof blankPost & {
  /** Long enough to be folded; `isEllipsis` tells whether it is. */
  isShowMoreBtn?: boolean
  isEllipsis?: boolean
}

/** From when on a post is folded: above so many signs, or typed lines. */
interface Fold {
  signs: number
  lines?: number
}
export const HOME_FOLD: Fold = { signs: 300 }
/** A list of cars with a line for each can be short in signs, and as high as a screen all the same. */
export const CIRCLE_FOLD: Fold = { signs: 100, lines: 10 }

/** Folds what is longer than a reader wants to scroll past. An emoji counts as the entity that it travels as. */
export const foldPosts = <Of extends { content: string }>(posts: Of[], { signs, lines = Infinity }: Fold) =>
  posts.map((post) => {
    const text = post.content.trim()
    const isLong = utf16toEntities(text).length > signs || text.split('\n').length > lines
    return post.content ? { ...post, isShowMoreBtn: isLong, isEllipsis: isLong } : post
  })

/** The words of a post, as they were typed. */
export const postText = ({ content }: Pick<Post, 'content'>) => entitiesToUtf16(withoutEscapes(content)) ?? ''

export function postFrom(sent: unknown): Post {
  const post = recordLike(blankPost, sent)
  return { ...post, content: withoutEscapes(post.content) }
}

/** Posts of one day stand together; the day is that of this phone. */
export const postDay = ({ createtime }: Pick<Post, 'createtime'>) => dayText(createtime)

export const postDayStart = (day: string) => Date.parse(`${day}T00:00`)

/** The posts of today are hours and minutes old, whatever the day's own age. */
export const dayAge = (day: string) => (day === dayText(Date.now() / 1000) ? '今天' : formatDateAgo(postDayStart(day)))

/** The board on which an account writes: 0 for new cars, which providers have, 1 for used ones. */
export const boardOf = (account: AccountRecord | null) => (isProvider(account) ? 0 : 1)

/** What the form sends; pictures by their addresses, in the order chosen. */
export interface PostBody {
  content: string
  type: number
  gallery: string[]
}

declare module '@/runtime/bus' {
  interface BusEvents {
    /** A post was deleted: whoever shows it drops it. */
    refreshMineMoment: { id: number }
    /** The signed-in account has told the circle something. */
    postPublished: object
  }
}
