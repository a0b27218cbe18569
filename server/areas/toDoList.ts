import { fail, type Area } from '../calls'
import { toDoPage } from './subAccount/applications'
import { isBoss } from './subAccount/rules'

export const calls: Area = (app, world) => {
  app.get('toDoList/managerList', ({ account, query }) =>
    isBoss(account) ? toDoPage(world, account, query, 'store') : fail('只有店总可以查看'),
  )
  app.get('toDoList/myList', ({ account, query }) => toDoPage(world, account, query, 'own'))
}
