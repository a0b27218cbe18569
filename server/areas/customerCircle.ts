import { fail, ok, type Area } from '../calls'
import { circleFor, circleRow, commentFor, commentRow } from './workCircle/circles'

/** Posts and comments of `workCircle`, for the page where they are answered. */
export const calls: Area = (app, world) => {
  app.get('customerCircle/info', ({ account, query }) => {
    const circle = circleFor(world, account, query.number('gzqID'))
    return circle ? ok(circleRow(world, circle)) : fail('动态不存在或已被删除')
  })

  app.get('customerCircle/commentInfo', ({ account, query }) => {
    const comment = commentFor(world, account, query.number('commentID'))
    return comment ? ok(commentRow(comment)) : fail('评论已被删除')
  })
}
