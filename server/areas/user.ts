import { ok, paged, refuse, type Area } from '../calls'
import { part } from '../part'
import { HOUR, nth } from '../sample'
import type { World } from '../world'
import { modelAt } from './car/models'
import { customersOf } from './customer/sample'

const regions = ['浙江省 杭州市', '浙江省 嘉兴市', '江苏省 苏州市', '上海市 上海市', '浙江省 绍兴市']
const newcomers = '叶初晴 程一舟 夏书意 陆清越 江小满 白予安'.split(' ')

/** People who have the customers' app. Some of them are in no list of the store yet. */
export const appUsersOf = part((world: World) => {
  const known = customersOf(world).filter(({ user_id }) => user_id > 0)
  const people = [
    ...known.map(({ user_id, customer_name, phone }) => ({ id: user_id, username: customer_name, phone })),
    ...newcomers.map((username, index) => ({ id: 71001 + index, username, phone: `1390000${2001 + index}` })),
  ]
  return people.map((person, index) => ({ ...person, avatar_image: '', reg_region: nth(regions, index) }))
})

const visits: [title: string, content: (car: string) => string][] = [
  ['浏览车型', (car) => `查看了 ${car}`],
  ['浏览名片', () => '打开了您的个人名片'],
  ['计算报价', (car) => `计算了 ${car} 的落地价`],
  ['浏览门店', () => '查看了门店介绍和地址'],
  ['分享车型', (car) => `把 ${car} 分享给了好友`],
]

export const calls: Area = (app, world) => {
  app.get('user/info', ({ query }) => {
    const user = appUsersOf(world).find(({ id }) => id === query.number('userID'))
    return user ? ok(user) : refuse('没有找到该用户')
  })

  // Without a page all of it comes.
  app.get('user/visitLogList', ({ query }) => {
    const id = query.number('userID')
    if (!appUsersOf(world).some((user) => user.id === id)) return ok([])
    const log = Array.from({ length: 4 + (id % 23) }, (_, index) => {
      const [title, content] = nth(visits, id + index)
      const time = world.now() - (index * index + index + 1) * HOUR
      return {
        id: id * 100 + index,
        title,
        content: content(modelAt(id + index).fullname),
        create_time: time,
        action_time: time,
      }
    })
    return ok(query.has('page') ? paged(log, query) : { data: log, total: log.length })
  })
}
