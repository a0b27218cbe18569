import { ok, paged, type Area } from '../../calls'
import { chatsOf } from '../communication/conversations'

/** Titles of notices, by the page that they open. */
const titles: [page: RegExp, title: string][] = [
  [/bookLookcar|appointmentToStore/, '到店提醒'],
  [/workBacklog|pushHandle/, '待办事项'],
  [/orderDetail/, '订单进展'],
  [/[dD]anbao/, '担保交易'],
  [/management\/(customer|clue)/, '客户跟进'],
  [/customerCircle|replyComment/, '客户圈'],
  [/storeActivity/, '门店活动'],
  [/dealDetail/, '钱包'],
  [/XuncheDetail/, '寻车报价'],
  [/carZiyuan/, '车源'],
  [/collectSingle/, '总部订车'],
]

/** Notices from the platform, which are stored as a chat. */
export const calls: Area = (app, world) => {
  app.get('shop/getMessageList', ({ account, query }) => {
    const kind = query.text('msgType')
    const conversation = chatsOf(world)
      .list(account.id)
      .find(({ notice }) => notice === kind)
    const { data, total } = paged([...(conversation?.messages ?? [])].reverse(), query)
    const rows = data.map(({ id, content, create_time, ext }) => ({
      id,
      createtime: create_time,
      title: titles.find(([page]) => page.test(ext ?? ''))?.[1] ?? '系统通知',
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
