import { ok, type Area } from '../calls'

/** Marks, notices and adverts around the app's main tabs. */
export const tabs: Area = (app, world) => {
  app.get('/apishop/workbench/statistic', ({ account }) => {
    const { clue = 0, customer = 0, toDo = 0 } = world.unread.get(account.id) ?? {}
    return ok({ follow_clue: clue, follow_customer: customer, manager_toDoList: toDo, personal_toDoList: toDo })
  })

  app.post('/apishop/riskManagement/readTip', ({ account }) => {
    account.scoreTip = null
    return ok()
  })

  app.get('/apishop/carousel', ({ query }) => ok(world.adverts[query.text('name')] ?? []))
}
