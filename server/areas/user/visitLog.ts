import { ok, paged, type Area } from '../../calls'
import { HOUR, nth } from '../../sample'
import { modelAt } from '../car/models'
import { visitsTo } from '../card/visits'
import { appUsersOf } from '../user'

const visits: [title: string, content: (car: string) => string][] = [
  ['浏览车型', (car) => `查看了 ${car}`],
  ['计算报价', (car) => `计算了 ${car} 的落地价`],
  ['浏览门店', () => '查看了门店介绍和地址'],
  ['分享车型', (car) => `把 ${car} 分享给了好友`],
]

/** A user's activity in the customers' app, including visits to the viewer's business card. */
export const calls: Area = (app, world) => {
  // Without `page`, returns everything.
  app.get('user/visitLogList', ({ account, query }) => {
    const user = query.number('userID')
    if (!appUsersOf(world).some(({ id }) => id === user)) return ok([])
    const appVisits = Array.from({ length: 4 + (user % 23) }, (_, index) => {
      const [title, content] = nth(visits, user + index)
      const time = world.now() - (index * index + index + 1) * HOUR
      return { id: user * 100 + index, title, content: content(modelAt(user + index).fullname), time }
    })
    const cards = visitsTo(world, account)
      .filter(({ user_id }) => user_id === user)
      .map(({ id, create_time }) => ({ id, title: '浏览名片', content: '打开了您的个人名片', time: create_time }))
    const log = [...appVisits, ...cards]
      .sort((a, b) => b.time - a.time)
      .map(({ time, ...visit }) => ({ ...visit, create_time: time, action_time: time }))
    return ok(query.has('page') ? paged(log, query) : { data: log, total: log.length })
  })
}
