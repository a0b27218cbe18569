import { fail, ok, type Area } from '../../calls'
import type { Account } from '../../records'
import { STAFF } from '../communication/chats'
import { chatsOf } from '../communication/conversations'
import { ownerInfo, pageWithOwners } from '../shop/owners'
import { registerTransferable } from '../subAccount/transfers'
import { postsOf, type Post } from './posts'

const LONGEST_POST = 3000
const MAX_PICTURES = 9

/** The peer circle: posts by dealers for other dealers. */
export const calls: Area = (app, world) => {
  const chats = chatsOf(world)
  const boardOf = ({ shop_id }: Post) => (world.store(shop_id)?.is_resource ? 0 : 1)
  const nameOf = ({ sub_account_id }: Post) => world.account(sub_account_id)?.name ?? ''

  /** Additional fields for the viewer. */
  const more = (post: Post, { id }: Account) => ({
    type: boardOf(post),
    updatetime: post.createtime,
    images: post.businessGallery.map(({ img_path }) => img_path).join(),
    isFriends: post.sub_account_id === id || chats.follows(id, { id: post.sub_account_id, type: STAFF }),
  })

  app.get('business/getBusinessList', ({ account, query }) => {
    const [store, author] = [query.number('shop_id'), query.number('accountID')]
    const [board, keyword] = [query.text('type'), query.text('keyword').trim()]
    const found = postsOf(world).filter(
      (post) =>
        (!store || post.shop_id === store) &&
        (!author || post.sub_account_id === author) &&
        (!board || boardOf(post) === Number(board)) &&
        (post.content.includes(keyword) || nameOf(post).includes(keyword)),
    )
    return pageWithOwners(world, found, query, (post) => more(post, account))
  })

  app.get('business/personalList', ({ account, query }) => {
    const own = postsOf(world).filter(({ sub_account_id }) => sub_account_id === query.number('accountID'))
    return pageWithOwners(world, own, query, (post) => more(post, account))
  })

  app.get('business/businessInfo', ({ account, query }) => {
    const post = postsOf(world).find(({ id }) => id === query.number('businessID'))
    return post ? ok({ ...post, ...ownerInfo(world, post), ...more(post, account) }) : fail('该同行圈已被删除')
  })

  app.post('business/release', ({ account, body }) => {
    const content = body.text('content')
    const pictures = body.texts('gallery')
    if (!content.trim()) return fail('请输入内容')
    if (content.length > LONGEST_POST) return fail(`内容不能超过${LONGEST_POST}字`)
    if (pictures.length > MAX_PICTURES) return fail(`最多上传${MAX_PICTURES}张图片`)
    postsOf(world).unshift({
      id: world.newId(),
      shop_id: account.shop_id,
      sub_account_id: account.id,
      content: content.replaceAll('&', '&amp;'),
      businessGallery: pictures.map((img_path) => ({ id: world.newId(), img_path })),
      createtime: world.now(),
    })
    return ok(null, '发布成功')
  })

  app.delete('business/delBusiness', ({ account, query }) => {
    const posts = postsOf(world)
    const place = posts.findIndex(({ id }) => id === query.number('businessID'))
    const post = posts[place]
    if (!post) return fail('该同行圈已被删除')
    if (post.shop_id !== account.shop_id) return fail('只能删除本店发布的同行圈')
    posts.splice(place, 1)
    return ok(null, '删除成功')
  })

  registerTransferable(world, { rows: () => postsOf(world), owner: 'sub_account_id' })
}
