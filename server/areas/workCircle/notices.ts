/** The newest post of the sample store, and the comment under it that waits for an answer. */
export const FIRST_CIRCLE = 8200
export const FIRST_COMMENT = 83000

/** Where somebody is led who is told of a comment. */
export const replyPage = (circle: number, comment: number) =>
  `/pages/management/replyComment/replyComment?gzqID=${circle}&commentID=${comment}`

/** Where somebody is led who is told of anything else. */
export const circlePage = (circle: number) => `/pages/marketing/customerCircleDetail/customerCircleDetail?id=${circle}`

/** What the sample boss has read already, but not looked after. */
export const readNotices: [words: string, page: string][] = [
  ['客户分享了您的客户圈动态', circlePage(FIRST_CIRCLE - 1)],
  ['客户评论了您的客户圈：周六下午还能试驾吗？', replyPage(FIRST_CIRCLE, FIRST_COMMENT)],
]
