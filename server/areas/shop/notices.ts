import { ok, paged, type Area } from '../../calls'
import { chatsOf } from '../communication/conversations'

/** Notices of the platform, which stand among the chats. */
export const calls: Area = (app, world) => {
  app.get('shop/getMessageList', ({ account, query }) => {
    const kind = query.text('msgType')
    const told = chatsOf(world)
      .list(account.id)
      .find(({ notice }) => notice === kind)
    const { data, total } = paged([...(told?.messages ?? [])].reverse(), query)
    const rows = data.map(({ id, content, create_time, ext }) => ({
      id,
      createtime: create_time,
      title: /bookLookcar|appointmentToStore/.test(ext ?? '') ? '到店提醒' : '系统通知',
      context: content,
      pushParam: ext ?? '',
    }))
    return ok({ data: rows, total })
  })

  app.put('shop/readMessage', ({ account, body }) => {
    const kind = body.text('msgType')
    chatsOf(world).readAll(account.id, ({ notice }) => (kind ? notice === kind : notice !== ''))
    return ok()
  })
}
