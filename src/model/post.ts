import { entitiesToUtf16 } from '@/utils/emoji'

/** A post in the circle of dealers. */
export const blankPost = {
  id: 0,
  /** The staff account that wrote it. */
  sub_account_id: 0,
  subAccount: { name: '', head_image: '' },
  shop: {
    op_name: '',
    addr_city: '',
    /** 1 a car-source provider, 0 a dealer, -1 unknown. */
    is_resource: -1,
  },
  /** Emoji stand in it as decimal entities. */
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

export const HOME_FOLDS_AT = 300

/** Folds what is longer than a reader wants to scroll past. An emoji counts as the entity that it travels as. */
export const foldPosts = <Of extends { content: string }>(posts: Of[], limit: number) =>
  posts.map((post) => {
    const isLong = post.content.trim().length > limit
    return post.content ? { ...post, isShowMoreBtn: isLong, isEllipsis: isLong } : post
  })

/** The words of a post: the server writes an & as "&amp;", also the one that begins an emoji's entity. */
export const postText = ({ content }: Pick<Post, 'content'>) => entitiesToUtf16(content.replaceAll('amp;', '')) ?? ''
