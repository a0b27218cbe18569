import { ok, type Area } from '../calls'

/** Marks, notices and adverts around the app's main tabs. */
export const tabs: Area = (app, world) => {
  app.get('/apishop/workbench/unreadTotal', ({ account }) => {
    const { sum, sign } = world.unread.get(account.id) ?? { sum: 0, sign: 0 }
    return ok({ sum: `${sum}`, sign })
  })

  app.post('/apishop/riskManagement/readTip', ({ account }) => {
    account.scoreTip = null
    return ok()
  })

  app.get('/apishop/carousel', ({ query }) => ok(world.adverts[query.text('name')] ?? []))
}
