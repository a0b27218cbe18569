/** The newest post of the sample store, and the comment under it that waits for an answer. */
export const FIRST_CIRCLE = 8200
export const FIRST_COMMENT = 83000

/** Where somebody is led who is told of a comment. */
export const replyPage = (circle: number, comment: number) =>
  `/pages/management/replyComment/replyComment?gzqID=${circle}&commentID=${comment}`
