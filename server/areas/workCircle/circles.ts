import { utf16toEntities } from '../../../src/utils/emoji'
import { fail, ok, paged, type Area } from '../../calls'
import { accountField } from '../../common-events'
import { notify, ownerOf } from '../../notify'
import type { Account } from '../../records'
import type { World } from '../../world'
import { ownerInfo } from '../shop/owners'
import { isBoss } from '../subAccount/rules'
import { registerTransferable } from '../subAccount/transfers'
import { addBadge } from '../workbench/menu'
import { circlePage, replyPage } from './notices'
import { circlesOf, commentsOf, readersOf, type Circle, type Comment } from './sample'

const MAX_PICTURES = 9
const NOT_FOUND = '动态不存在或已被删除'

/** Escapes text as the server stores it. */
const escaped = (text: string) => text.replaceAll('&', '&amp;')

const commentsUnder = (world: World, { id }: Circle) => commentsOf(world).filter(({ circle_id }) => circle_id === id)

export const circleRow = (world: World, circle: Circle) => ({
  ...circle,
  ...ownerInfo(world, circle),
  comment_count: commentsUnder(world, circle).length,
})

export const commentRow = (comment: Comment) => ({ ...comment, is_reply: comment.reply_list.length > 0 ? 1 : 0 })

export const circleFor = (world: World, { shop_id }: Account, wanted: number) =>
  circlesOf(world).find((circle) => circle.id === wanted && circle.shop_id === shop_id)

export function commentFor(world: World, account: Account, wanted: number) {
  const comment = commentsOf(world).find(({ id }) => id === wanted)
  return comment && circleFor(world, account, comment.circle_id) && comment
}

export const calls: Area = (app, world) => {
  const circles = circlesOf(world)
  const comments = commentsOf(world)
  registerTransferable(world, { rows: () => circles, owner: 'sub_account_id' })

  app.post('workCircle/release', ({ account, body }) => {
    const content = body.text('content').trim()
    const attachment_type = body.text('attachment_type') === 'video' ? 'video' : 'image'
    const images = body.texts('images')
    if (!content) return fail('请输入内容')
    if (images.length > (attachment_type === 'video' ? 1 : MAX_PICTURES)) return fail('附件数量超出限制')
    circles.unshift({
      id: world.newId(),
      shop_id: account.shop_id,
      sub_account_id: account.id,
      context: escaped(content),
      createtime: world.now(),
      gallery: images.map((img_path) => ({ img_path, attachment_type })),
      likes_count: 0,
      share_num: 0,
    })
    return ok(null, '发布成功')
  })

  app.get('workCircle/getList', ({ account, query }) => {
    const [store, author] = [query.number('shopID', account.shop_id), query.number('accountID')]
    const own = circles.filter(
      ({ shop_id, sub_account_id }) =>
        shop_id === account.shop_id && shop_id === store && (!author || sub_account_id === author),
    )
    const { data, total } = paged(own, query)
    return ok({ data: data.map((circle) => circleRow(world, circle)), total })
  })

  app.get('workCircle/info', ({ account, query }) => {
    const circle = circleFor(world, account, query.number('id'))
    return circle ? ok(circleRow(world, circle)) : fail(NOT_FOUND)
  })

  app.delete('workCircle/delete', ({ account, query }) => {
    const circle = circleFor(world, account, query.number('id'))
    if (!circle) return fail(NOT_FOUND)
    if (circle.sub_account_id !== account.id && !isBoss(account)) return fail('只能删除自己发布的动态')
    circles.splice(circles.indexOf(circle), 1)
    return ok(null, '删除成功')
  })

  app.get('workCircle/commentList', ({ account, query }) => {
    const circle = circleFor(world, account, query.number('gzqID'))
    if (!circle) return fail(NOT_FOUND)
    const rows = commentsUnder(world, circle).sort(
      (one, other) => other.update_time - one.update_time || other.id - one.id,
    )
    return ok({ data: rows.map(commentRow), total: rows.length })
  })

  const addComment = (circle: Circle, by: Pick<Comment, 'uid' | 'user_name' | 'user_avatar'>, content: string) => {
    const id = world.newId()
    const [update_time, circle_id] = [world.now(), circle.id]
    comments.push({ id, circle_id, ...by, content, update_time, likes_count: 0, reply_id: id, reply_list: [] })
    return id
  }

  app.post('workCircle/comment', ({ account, body }) => {
    const circle = circleFor(world, account, body.number('gzqID'))
    if (!circle) return fail(NOT_FOUND)
    const content = body.text('content').trim()
    if (!content) return fail('请输入评论')
    addComment(circle, { uid: account.id, user_name: account.name, user_avatar: account.head_image }, content)
    return ok(null, '评论成功')
  })

  app.post('workCircle/replyComment', ({ account, body }) => {
    const comment = commentFor(world, account, body.number('commentID'))
    if (!comment) return fail('评论已被删除')
    const content = body.text('content').trim()
    if (!content) return fail('请输入回复内容')
    comment.reply_list.push({ content: escaped(content), update_time: world.now() })
    return ok(null, '回复成功')
  })

  app.delete('workCircle/delComment', ({ account, query }) => {
    const comment = commentFor(world, account, query.number('commentID'))
    if (!comment) return fail('评论已被删除')
    comments.splice(comments.indexOf(comment), 1)
    return ok(null, '删除成功')
  })

  const latestCircle = (who: string) => {
    const { id } = world.requireAccount(who)
    const circle = circles.find(({ sub_account_id }) => sub_account_id === id)
    if (!circle) throw new Error('该账号没有发布过客户圈')
    return circle
  }
  function notifyAuthor(circle: Circle, message: string, location: string) {
    notify(world, circle, message, location)
    addBadge(world, ownerOf(world, circle), 'customerCircle')
  }

  const readerField = { name: 'customer', label: '客户姓名' }
  world.simulatedEvents.push(
    {
      name: 'commentCircle',
      label: '客户评论最新的客户圈动态',
      fields: [accountField, readerField, { name: 'text', label: '评论' }],
      run(input) {
        const circle = latestCircle(input.text('account'))
        const name = input.text('customer') || '何文舟'
        const known = readersOf(world, circle.shop_id).find(({ user_name }) => user_name === name)
        const text = input.text('text') || '这台车还有现车吗？'
        const reader = known ?? { uid: world.newId(), user_name: name, user_avatar: '' }
        const comment = addComment(circle, reader, utf16toEntities(text))
        notifyAuthor(circle, `${name}评论了您的客户圈：${text}`, replyPage(circle.id, comment))
      },
    },
    {
      name: 'likeCircle',
      label: '客户点赞或分享最新的客户圈动态',
      fields: [accountField, readerField, { name: 'what', label: '动作', choices: { like: '点赞', share: '分享' } }],
      run(input) {
        const circle = latestCircle(input.text('account'))
        const isShared = input.text('what') === 'share'
        if (isShared) circle.share_num++
        else circle.likes_count++
        const message = `${input.text('customer') || '何文舟'}${isShared ? '分享' : '点赞'}了您的客户圈动态`
        notifyAuthor(circle, message, circlePage(circle.id))
      },
    },
  )
}
