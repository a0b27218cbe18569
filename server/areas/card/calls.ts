import { ok, paged, type Area } from '../../calls'
import { codePicture } from '../../codes'
import { accountField } from '../../common-events'
import { dayOf } from '../../times'
import { appUsersOf } from '../user'
import { cardVisitsOf, visitsTo, shareChannels } from './visits'

export const calls: Area = (app, world) => {
  app.get('card/getCardQrcode', ({ account: { id, shop_id } }) =>
    ok({ url: codePicture(world, `card-${id}`, `沐弗车商名片：shopID=${shop_id}&subAccountID=${id}`) }),
  )

  app.get('card/statistic', ({ account }) => {
    const visits = visitsTo(world, account)
    const today = visits.filter(({ create_time }) => dayOf(create_time) === dayOf(world.now()))
    const people = (some: typeof visits) => new Set(some.map(({ user_id }) => user_id)).size
    return ok({ PV: visits.length, todayPV: today.length, visitors: people(visits), todayVisitors: people(today) })
  })

  app.get('card/cardVisitLog', ({ account, query }) => {
    const { data, total } = paged(visitsTo(world, account), query)
    const rows = data.map(({ account_id: _account, shop_id: _shop, ...visit }) => {
      const { username = '', avatar_image = '' } = appUsersOf(world).find(({ id }) => id === visit.user_id) ?? {}
      return { ...visit, username, avatar_image }
    })
    return ok({ data: rows, total })
  })

  world.simulatedEvents.push({
    name: 'visitCard',
    label: '客户打开名片',
    fields: [accountField, { name: 'user', label: '客户姓名（留空为任意客户）' }],
    run(input) {
      const name = input.text('user')
      const user = appUsersOf(world).find(({ username }) => !name || username === name)
      if (!user) throw new Error('没有这个客户')
      const create_time = world.now()
      const { id: account_id, shop_id } = world.requireAccount(input.text('account'))
      cardVisitsOf(world).unshift({
        id: world.newId(),
        account_id,
        shop_id,
        user_id: user.id,
        create_time,
        sourceText: shareChannels[0] ?? '',
        share_date: dayOf(create_time),
      })
    },
  })
}
