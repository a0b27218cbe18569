/** The sample store's newest post, and an unanswered comment on it. */
export const FIRST_CIRCLE = 8200
export const FIRST_COMMENT = 83000

/** Page for notices about comments. */
export const replyPage = (circle: number, comment: number) =>
  `/pages/management/replyComment/replyComment?gzqID=${circle}&commentID=${comment}`

/** Page for all other notices about a post. */
export const circlePage = (circle: number) => `/pages/marketing/customerCircleDetail/customerCircleDetail?id=${circle}`

/** Notices that the sample boss has read, but not acted on. */
export const readNotices: [message: string, page: string][] = [
  ['客户分享了您的客户圈动态', circlePage(FIRST_CIRCLE - 1)],
  ['客户评论了您的客户圈：周六下午还能试驾吗？', replyPage(FIRST_CIRCLE, FIRST_COMMENT)],
]
