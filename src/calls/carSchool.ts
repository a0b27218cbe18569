import { blankArticle, blankLesson, blankRemark, type Article, type Remark } from '@/model/carSchool'
import { recordLike, rowsLike } from '@/model/rows'
import { blankCategory } from '@/model/settings'
import { allAt, get, post, readAnyCode, readOne, remove, rowsAt, set, type Query } from '@/utils/call'
import { withEntities } from '@/utils/emoji'

export const schoolCategories = () =>
  readAnyCode((sent) => (Array.isArray(sent) ? rowsLike(blankCategory, sent) : undefined), 'carSchool/categoryList')

export const schoolArticles = (query: Query) => rowsAt((sent) => recordLike(blankLesson, sent), 'carSchool', query)

export const schoolArticle = (articleID: number) =>
  readOne((sent) => recordLike(blankArticle, sent), get('carSchool/articleInfo', { articleID }))

export const articleRemarks = (articleID: number) =>
  allAt((sent) => recordLike(blankRemark, sent), 'carSchool/commentList', { articleID })

export const remarkOn = (articleID: number, content: string) =>
  post('carSchool/comment', withEntities({ articleID, content }, 'content'))

export const countShare = (articleID: number) => post('carSchool/share', { articleID }, { quiet: true })

/** Toggles the like. */
export const likeArticle = ({ id: articleID, is_likes }: Article) =>
  is_likes ? remove('carSchool/cancelLikes', { articleID }) : set('carSchool/likes', { articleID })

export const likeRemark = ({ id: commentID, is_likes }: Remark) =>
  is_likes ? remove('carSchool/cancelCommentLikes', { commentID }) : set('carSchool/commentLikes', { commentID })
