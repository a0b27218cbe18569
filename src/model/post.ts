import { entitiesToUtf16, utf16toEntities, withoutEscapes } from '@/utils/emoji'
import { formatDateAgo } from '@/utils/filters'
import { dayText } from '@/utils/times'
import { isProvider, type AccountRecord } from './account'
import { recordLike } from './rows'

/** A post in the dealers' circle. */
export const blankPost = {
  id: 0,
  /** The author's account; 0 if the store is the author. */
  sub_account_id: 0,
  subAccount: { name: '', head_image: '' },
  shop: {
    id: 0,
    /** The store's manager. */
    op_name: '',
    head_image: '',
    addr_city: '',
    /** 1 a car-source provider, 0 a dealer, -1 unknown. */
    is_resource: -1,
  },
  /** May contain emoji as doubly encoded entities: use `postText`. */
  content: '',
  businessGallery: [{ img_path: '' }],
  createtime: 0,
  /** The signed-in account follows the author. */
  isFriends: false,
}

export type Post = typeof blankPost & {
  /** Whether the post can be collapsed, and whether it is. */
  isShowMoreBtn?: boolean
  isEllipsis?: boolean
}

/** Limits above which a post is collapsed. */
interface Fold {
  maxCharacters: number
  maxLines?: number
}
export const HOME_FOLD: Fold = { maxCharacters: 300 }
/** Lists of cars have few characters but many lines. */
export const CIRCLE_FOLD: Fold = { maxCharacters: 100, maxLines: 10 }

/** Collapses long posts. An emoji counts as the characters of its entity. */
export const foldPosts = <Of extends { content: string }>(posts: Of[], { maxCharacters, maxLines = Infinity }: Fold) =>
  posts.map((post) => {
    const text = post.content.trim()
    const isLong = utf16toEntities(text).length > maxCharacters || text.split('\n').length > maxLines
    return post.content ? { ...post, isShowMoreBtn: isLong, isEllipsis: isLong } : post
  })

/** Text of a post, with emoji decoded. */
export const postText = ({ content }: Pick<Post, 'content'>) => entitiesToUtf16(withoutEscapes(content)) ?? ''

export function postFrom(sent: unknown): Post {
  const post = recordLike(blankPost, sent)
  return { ...post, content: withoutEscapes(post.content) }
}

/** Day of a post in the phone's time zone, for grouping. */
export const postDay = ({ createtime }: Pick<Post, 'createtime'>) => dayText(createtime)

export const postDayStart = (day: string) => Date.parse(`${day}T00:00`)

/** Today's posts show hours and minutes, so the day itself is just 今天. */
export const dayAge = (day: string, now: number) =>
  day === dayText(now / 1000) ? '今天' : formatDateAgo(postDayStart(day))

/** The board that an account posts to: 0 new cars (providers), 1 used cars. */
export const boardOf = (account: AccountRecord | null) => (isProvider(account) ? 0 : 1)

/** Request body of a post. `gallery`: URLs of the pictures, in the order chosen. */
export interface PostBody {
  content: string
  type: number
  gallery: string[]
}

declare module '@/runtime/bus' {
  interface BusEvents {
    /** A post was deleted: remove it from lists. */
    refreshMineMoment: { id: number }
    /** The signed-in account has published a post. */
    postPublished: object
  }
}
