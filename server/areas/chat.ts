import { ok, type Area } from '../calls'
import { conversations } from '../sample/conversations'

/** Conversations with customers and other dealers. */
export const chat: Area = (app, world) => {
  app.get('/apishop/communication/getChatList', ({ account }) =>
    ok({ list: conversations(world).get(account.id) ?? [] }),
  )

  // A device without an open connection has nothing to release.
  app.post('/apishop/communication/deleteFd', () => ok())
}
