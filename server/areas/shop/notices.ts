import { ok, type Area } from '../../calls'
import { chatsOf } from '../communication/conversations'

/** Notices of the platform, which stand among the chats. */
export const calls: Area = (app, world) => {
  app.put('shop/readMessage', ({ account, body }) => {
    const kind = body.text('msgType')
    chatsOf(world).readAll(account.id, ({ notice }) => (kind ? notice === kind : notice !== ''))
    return ok()
  })
}
