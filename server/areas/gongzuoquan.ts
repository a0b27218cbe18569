import { ok, paged, type Area } from '../calls'
import { circlesOf } from './workCircle/sample'

/** A store's posts for its customers, as shown in the store preview. Here, code 1 means success. */
export const calls: Area = (app, world) => {
  app.post('gongzuoquan/thelist', ({ body }) => {
    const own = circlesOf(world).filter(({ shop_id }) => shop_id === body.number('shop_id'))
    const list = paged(own, body).data.map(({ id, context, createtime, gallery }) => ({
      ...{ id, context, createtime },
      images: gallery.flatMap(({ img_path, attachment_type }) => (attachment_type === 'image' ? img_path : [])).join(),
    }))
    return { ...ok({ list }), code: 1 }
  })
}
