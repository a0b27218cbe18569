import { ok, paged, fail, type Envelope, type Area } from '../../calls'
import type { Account } from '../../records'
import { articlesOf, categories, type Article } from './articles'

const neighbour = (article?: Article) => (article ? { id: article.id, article_name: article.article_name } : null)

export const calls: Area = (app, world) => {
  const articles = articlesOf(world)

  const row = ({ id, article_name, article_name_icon, article_fengmian, article_yinyan, is_recommend }: Article) => ({
    id,
    article_name,
    article_name_icon,
    article_fengmian,
    article_yinyan,
    is_recommend,
  })

  const whole = ({ likes, likes_before, comments, ...article }: Article, account: Account) => {
    const at = articles.findIndex(({ id }) => id === article.id)
    return {
      ...article,
      previous: neighbour(articles[at - 1]),
      next: neighbour(articles[at + 1]),
      is_likes: likes.has(account.id) ? 1 : 0,
      likes_count: likes.size + likes_before,
      comment_count: comments.length,
    }
  }

  const withArticle = (id: number, act: (article: Article) => unknown): Envelope => {
    const article = articles.find((article) => article.id === id)
    return article ? ok(act(article) ?? null) : fail('文章不存在或已下架')
  }
  const withComment = (id: number, act: (likes: Set<number>) => unknown): Envelope => {
    const comment = articles.flatMap(({ comments }) => comments).find((comment) => comment.id === id)
    if (!comment) return fail('评论不存在')
    act(comment.likes)
    return ok()
  }

  app.get('carSchool/categoryList', () => ok(categories))

  app.get('carSchool', ({ query }) => {
    const [category, keyword] = [query.number('categoryID'), query.text('keyword').trim()]
    const found = articles.filter(
      ({ categoryID, article_name, article_yinyan }) =>
        (!category || categoryID === category) && `${article_name} ${article_yinyan}`.includes(keyword),
    )
    return ok(paged(found.map(row), query))
  })

  app.get('carSchool/articleInfo', ({ account, query }) =>
    withArticle(query.number('articleID'), (article) => whole(article, account)),
  )

  app.get('carSchool/commentList', ({ account, query }) =>
    withArticle(query.number('articleID'), ({ comments }) => {
      const data = comments.map(({ account_id, likes, ...comment }) => {
        const { name = '', head_image = '' } = world.account(account_id) ?? {}
        return {
          ...comment,
          likes_num: likes.size,
          is_likes: likes.has(account.id) ? 1 : 0,
          subAccount: { name, head_image },
        }
      })
      return { data, total: data.length }
    }),
  )

  app.post('carSchool/comment', ({ account, body }) => {
    const content = body.text('content').trim()
    if (!content) return fail('请输入内容')
    return withArticle(body.number('articleID'), ({ comments }) => {
      comments.unshift({
        id: world.newId(),
        account_id: account.id,
        content: content.replaceAll('&', '&amp;'),
        create_time: world.now(),
        likes: new Set(),
      })
    })
  })

  app.post('carSchool/likes', ({ account, body }) =>
    withArticle(body.number('articleID'), ({ likes }) => void likes.add(account.id)),
  )
  app.delete('carSchool/cancelLikes', ({ account, query }) =>
    withArticle(query.number('articleID'), ({ likes }) => void likes.delete(account.id)),
  )
  app.post('carSchool/commentLikes', ({ account, body }) =>
    withComment(body.number('commentID'), (likes) => likes.add(account.id)),
  )
  app.delete('carSchool/cancelCommentLikes', ({ account, query }) =>
    withComment(query.number('commentID'), (likes) => likes.delete(account.id)),
  )
  app.post('carSchool/share', ({ body }) =>
    withArticle(body.number('articleID'), (article) => void article.share_num++),
  )
}
