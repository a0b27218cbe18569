import { blankPost } from '@/model/post'
import { pageLike, recordLike } from '@/model/rows'
import { readAnyway, rowsAt, type Query } from '@/utils/call'

const LIST = 'business/getBusinessList'

/** What dealers tell each other, in the server's order. */
export const posts = (query: Query) => rowsAt((sent) => recordLike(blankPost, sent), LIST, query, { quiet: true })

export const somePosts = (query: Query) => readAnyway((sent) => pageLike(blankPost, sent), LIST, query)
