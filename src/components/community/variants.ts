import type { Post } from '@/model/post'
import { timelineFormat } from '@/utils/filters'
import { agoText } from '@/utils/times'

type Home = 'sourceStaffCentre' | 'dealerStaffCentre' | undefined

interface Signature {
  name: string
  picture: string
  /** Name whose first character replaces a missing picture, if not `name`. */
  face?: string
  city?: string
}

/** How a post looks on a page, and where it leads. */
interface Variant {
  /** Undefined for posts shown without a name. */
  signed: (post: Post) => Signature | undefined
  /** The author's page, opened by a tap on the picture. */
  home: (post: Post) => Home
  /** A tap on the name opens that page too, in place of the post. */
  nameLeadsHome?: boolean
  age: (createtime: number) => string | undefined
  /** Label of the chat button. An empty label leaves only the icon, undefined hides the button. */
  ask?: string
  /** A tap anywhere in the last line opens the chat. */
  asksWide?: boolean
  /** Shows a button to follow the author, unless the viewer already does. */
  follows?: boolean
  /** Number of lines of a collapsed text; 10 by default. */
  lines?: number
  /** Separates posts by a gap instead of a line. */
  band?: boolean
  /** The author's picture is square instead of round. */
  square?: boolean
  /** Loads photos in full size instead of thumbnails. */
  plain?: boolean
  /** Shows the whole text, on the post's own page. */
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

export const variants = {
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
  /** Search results, under the store's name. */
  found: {
    signed: ({ shop, subAccount }) => ({
      name: shop.op_name,
      picture: subAccount.head_image,
      face: subAccount.name,
    }),
    home: byStore,
    age: agoText,
  },
  /** Posts about a car model. */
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
  /** The post's page when opened from a provider's own pages. */
  storeDetail: {
    signed: ({ shop }) => ({ name: shop.op_name, picture: shop.head_image, city: shop.addr_city }),
    home: () => 'sourceStaffCentre',
    age: agoText,
    ask: '',
    band: true,
    plain: true,
    whole: true,
  },
} satisfies Record<string, Variant>

export type PostVariant = keyof typeof variants
export const variantOf = (name: PostVariant): Variant => variants[name]
