import type { Post } from '@/model/post'
import { timelineFormat } from '@/utils/filters'
import { agoText } from '@/utils/times'

type AuthorPage = 'sourceStaffCentre' | 'dealerStaffCentre' | undefined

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
  signature: (post: Post) => Signature | undefined
  /** The author's page, opened by a tap on the picture. */
  authorPage: (post: Post) => AuthorPage
  /** A tap on the name opens that page too, in place of the post. */
  nameOpensAuthor?: boolean
  time: (createtime: number) => string | undefined
  /** Label of the chat button. An empty label leaves only the icon, undefined hides the button. */
  chatLabel?: string
  /** A tap anywhere in the last line opens the chat. */
  wideChatButton?: boolean
  /** Shows a button to follow the author, unless the viewer already does. */
  canFollow?: boolean
  /** Number of lines of a collapsed text; 10 by default. */
  lines?: number
  /** Separates posts by a gap instead of a line. */
  band?: boolean
  /** The author's picture is square instead of round. */
  square?: boolean
  fullSizePhotos?: boolean
  /** Shows the whole text, on the post's own page. */
  fullText?: boolean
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

const byStore = ({ shop }: Post): AuthorPage =>
  shop.is_resource === 1 ? 'sourceStaffCentre' : shop.is_resource === 0 ? 'dealerStaffCentre' : undefined

const feed = {
  signature: (post: Post) => (post.sub_account_id ? author(post) : undefined),
  time: agoText,
  chatLabel: '免费咨询',
  band: true,
}

export const variants = {
  /** The circle on the main tabs. */
  tab: {
    signature: author,
    authorPage: byStore,
    time: timelineFormat,
    chatLabel: '',
    wideChatButton: true,
    canFollow: true,
    square: true,
    lines: 9,
  },
  /** Search results, under the store's name. */
  found: {
    signature: ({ shop, subAccount }) => ({
      name: shop.op_name,
      picture: subAccount.head_image,
      face: subAccount.name,
    }),
    authorPage: byStore,
    time: agoText,
  },
  /** Posts about a car model. */
  about: {
    signature: author,
    authorPage: (post) => byStore(post) ?? 'sourceStaffCentre',
    nameOpensAuthor: true,
    time: agoText,
    chatLabel: '免费咨询',
  },
  /** The two boards of the circle. */
  新车: { ...feed, authorPage: () => 'sourceStaffCentre' },
  二手车: { ...feed, authorPage: () => 'dealerStaffCentre' },
  own: { signature: authorOrStore, authorPage: byStore, time: agoText, band: true, fullSizePhotos: true },
  detail: {
    signature: authorOrStore,
    authorPage: byStore,
    time: agoText,
    chatLabel: '',
    band: true,
    fullSizePhotos: true,
    fullText: true,
  },
  /** The post's page when opened from a provider's own pages. */
  storeDetail: {
    signature: ({ shop }) => ({ name: shop.op_name, picture: shop.head_image, city: shop.addr_city }),
    authorPage: () => 'sourceStaffCentre',
    time: agoText,
    chatLabel: '',
    band: true,
    fullSizePhotos: true,
    fullText: true,
  },
} satisfies Record<string, Variant>

export type PostVariant = keyof typeof variants
export const variantOf = (name: PostVariant): Variant => variants[name]
