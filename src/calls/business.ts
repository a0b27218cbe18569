import { blankPost, postFrom, type PostBody } from '@/model/post'
import { pageLike, recordLike } from '@/model/rows'
import { get, post, readAnyCode, readOne, remove, rowsAt, type Query } from '@/utils/call'
import { withEntities } from '@/utils/emoji'

const LIST = 'business/getBusinessList'

/** Posts of all dealers, in the server's order. */
export const posts = (query: Query) => rowsAt((sent) => recordLike(blankPost, sent), LIST, query, { quiet: true })

export const somePosts = (query: Query) => readAnyCode((sent) => pageLike(blankPost, sent), LIST, query)

interface PostQuery extends Query {
  keyword?: string
  type?: number
  shop_id?: number | string
  accountID?: number | string
}

export const circlePosts = (query: PostQuery) => rowsAt(postFrom, LIST, query)

/** The account's own posts. Those without a store are invalid. */
export async function ownPosts(query: PostQuery) {
  const answer = await circlePosts(query)
  return 'failed' in answer ? answer : { ...answer, data: answer.data.filter(({ shop }) => shop.id !== 0) }
}

export const postsBy = (query: Query & { accountID: number | string }) =>
  rowsAt(postFrom, 'business/personalList', query)

export const postDetail = (businessID: number | string) =>
  readOne(postFrom, get('business/businessInfo', { businessID }))

export const publishPost = (body: PostBody) => post('business/release', withEntities(body, 'content'))

export const deletePost = (businessID: number) => remove('business/delBusiness', { businessID })
