import { recordLike } from '@/model/rows'
import { blankComment, blankWorkCircle } from '@/model/workCircle'
import { get, readOne } from '@/utils/call'

/** A comment to be answered, and its post. */
export const askedComment = (commentID: string) =>
  readOne((sent) => recordLike(blankComment, sent), get('customerCircle/commentInfo', { commentID }))
export const askedCircle = (gzqID: string) =>
  readOne((sent) => recordLike(blankWorkCircle, sent), get('customerCircle/info', { gzqID }))
