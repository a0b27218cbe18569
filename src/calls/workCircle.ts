import { recordLike } from '@/model/rows'
import { blankComment, blankWorkCircle, type NewWorkCircle } from '@/model/workCircle'
import { allAt, get, post, readOne, remove, rowsAt, type Query } from '@/utils/call'
import { withEntities } from '@/utils/emoji'

/** A store's posts to its customers, in the server's order. */
export const workCircles = (query: Query & { shopID: number; accountID: number }) =>
  rowsAt((sent) => recordLike(blankWorkCircle, sent), 'workCircle/getList', query)
export const workCircle = (id: string) =>
  readOne((sent) => recordLike(blankWorkCircle, sent), get('workCircle/info', { id }))
export const publishWorkCircle = (circle: NewWorkCircle) => post('workCircle/release', withEntities(circle, 'content'))
export const deleteWorkCircle = (id: string) => remove('workCircle/delete', { id })

/** All comments on a post, in the server's order. */
export const comments = (gzqID: string) =>
  allAt((sent) => recordLike(blankComment, sent), 'workCircle/commentList', { gzqID })
export const comment = (gzqID: string, content: string) =>
  post('workCircle/comment', withEntities({ gzqID, content }, 'content'))
export const deleteComment = (commentID: number) => remove('workCircle/delComment', { commentID })

interface Reply {
  commentID: number | string
  content: string
  replyID: number
}

export const replyToComment = (reply: Reply) => post('workCircle/replyComment', withEntities(reply, 'content'))
/** Replies from a notice's task are sent without encoding emoji. */
export const replyFromTask = (reply: Reply) => post('workCircle/replyComment', reply)
