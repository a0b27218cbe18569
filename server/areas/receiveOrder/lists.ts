import { plus } from '../../../src/model/money'
import { AWAITS_CONFIRMATION, FINISHED } from '../../../src/model/receiveOrder'
import { fail, ok, paged, type Area } from '../../calls'
import type { Fields } from '../../fields'
import type { Account } from '../../records'
import { headOrdersOf, yuan, type HeadOrder } from './orders'

/** Credit limits by account, in yuan. */
const limits = { control: 480000, self: 800000 }

function matches(order: HeadOrder, search: Fields) {
  const contains = (name: string, text: string) => text.includes(search.text(name).trim())
  const [from = '', until = ''] = search.text('createTime').split(',')
  return (
    contains('customerName', order.customer_name) &&
    contains('pinpaiName', order.pinpai_name) &&
    contains('chexiName', order.chexi_name) &&
    (!search.text('status') || order.status === search.number('status')) &&
    (!until || (order.create_time >= Number(from) && order.create_time <= Number(until)))
  )
}

export const calls: Area = (app, world) => {
  const ofStore = ({ shop_id }: Account) => headOrdersOf(world).filter((order) => order.shop_id === shop_id)

  const record = ({ log: _log, ...order }: HeadOrder) => {
    const { name = '', head_image = '' } = world.account(order.sub_account_id) ?? {}
    return { ...order, subAccount: { name, head_image }, shop: { name: world.store(order.shop_id)?.name ?? '' } }
  }
  const row = (order: HeadOrder) => {
    const { sub_account_id: _by, receive_time: _day, attachment: _pictures, ...known } = record(order)
    return known
  }
  const requestedOrder = (account: Account, query: Fields) =>
    ofStore(account).find(({ id }) => id === query.number('orderID'))

  app.post('receiveOrder/list', ({ account, body }) => {
    const rows = ofStore(account).filter((order) => matches(order, body.record('search')))
    return ok(paged(rows.map(row), body))
  })

  app.get('receiveOrder/confirmList', ({ account }) =>
    ok(
      ofStore(account).flatMap(({ id, status, customer_name }) =>
        status === AWAITS_CONFIRMATION ? { id, customer_name } : [],
      ),
    ),
  )

  app.get('receiveOrder/info', ({ account, query }) => {
    const order = requestedOrder(account, query)
    return order ? ok(record(order)) : fail('该收单不存在')
  })

  app.get('receiveOrder/logsList', ({ account, query }) => {
    const order = requestedOrder(account, query)
    return order ? ok(order.log) : fail('该收单不存在')
  })

  app.get('receiveOrder/advanceAvailableQuota', ({ account }) => {
    const left = (type: 'control' | 'self') => {
      const granted = ofStore(account).filter((order) => order.status === FINISHED && order.advance_type === type)
      return yuan(limits[type] - plus(...granted.map(({ advance_amount }) => advance_amount)))
    }
    return ok({ control_available_quota: left('control'), self_available_quota: left('self') })
  })
}
