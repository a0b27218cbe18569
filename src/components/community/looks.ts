import type { Post } from '@/model/post'
import { timelineFormat } from '@/utils/filters'
import { agoText } from '@/utils/times'

type Home = 'sourceStaffCentre' | 'dealerStaffCentre' | undefined

interface Signature {
  name: string
  picture: string
  /** Whose first character stands for a missing picture, where that is somebody else. */
  face?: string
  /** Where the author is at home, in brackets. */
  city?: string
}

/** How a post looks in one place, and where it leads from there. */
interface Look {
  /** Nobody: the post stands without a name. */
  signed: (post: Post) => Signature | undefined
  /** The page of its author, which a tap on the picture opens. */
  home: (post: Post) => Home
  /** A tap on the name opens that page too, in place of the post. */
  nameLeadsHome?: boolean
  age: (createtime: number) => string | undefined
  /** What the chat with the author is called, which may be a sign alone; without it there is none. */
  ask?: string
  /** A tap anywhere in the last line asks. */
  asksWide?: boolean
  /** The reader can follow the author here, unless he does already. */
  follows?: boolean
  /** A folded text keeps so many lines, in place of ten. */
  lines?: number
  /** Posts stand apart from each other; else a line parts them. */
  band?: boolean
  /** The author's picture is no circle. */
  square?: boolean
  /** Photos as they were uploaded; else as small ones. */
  plain?: boolean
  /** It is read, not passed by: the text stands there in full. */
  whole?: boolean
}

const author = ({ subAccount: { name, head_image }, shop }: Post): Signature => ({
  name,
  picture: head_image,
  city: shop.addr_city,
})
/** A post without a staff account was written by the store. */
const authorOrStore = (post: Post): Signature =>
  post.sub_account_id
    ? { name: post.subAccount.name, picture: post.subAccount.head_image }
    : { name: post.shop.op_name, picture: post.shop.head_image }

const byStore = ({ shop }: Post): Home =>
  shop.is_resource === 1 ? 'sourceStaffCentre' : shop.is_resource === 0 ? 'dealerStaffCentre' : undefined

const feed = {
  signed: (post: Post) => (post.sub_account_id ? author(post) : undefined),
  age: agoText,
  ask: '免费咨询',
  band: true,
}

export const looks = {
  /** The circle on the main tabs. */
  tab: {
    signed: author,
    home: byStore,
    age: timelineFormat,
    ask: '',
    asksWide: true,
    follows: true,
    square: true,
    lines: 9,
  },
  /** What a search found, under the store's name. */
  found: {
    signed: ({ shop, subAccount }) => ({
      name: shop.op_name,
      picture: subAccount.head_image,
      face: subAccount.name,
    }),
    home: byStore,
    age: agoText,
  },
  /** What somebody wrote about a model. */
  about: {
    signed: author,
    home: (post) => byStore(post) ?? 'sourceStaffCentre',
    nameLeadsHome: true,
    age: agoText,
    ask: '免费咨询',
  },
  /** The two boards of the circle. */
  新车: { ...feed, home: () => 'sourceStaffCentre' },
  二手车: { ...feed, home: () => 'dealerStaffCentre' },
  own: { signed: authorOrStore, home: byStore, age: agoText, band: true, plain: true },
  detail: { signed: authorOrStore, home: byStore, age: agoText, ask: '', band: true, plain: true, whole: true },
  /** The same page as a provider's own store opens it. */
  storeDetail: {
    signed: ({ shop }) => ({ name: shop.op_name, picture: shop.head_image, city: shop.addr_city }),
    home: () => 'sourceStaffCentre',
    age: agoText,
    ask: '',
    band: true,
    plain: true,
    whole: true,
  },
} satisfies Record<string, Look>

export type PostLook = keyof typeof looks
export const lookOf = (name: PostLook): Look => looks[name]
