import { ok, paged, type Area } from '../../calls'
import type { Fields } from '../../fields'
import { dayOf } from '../../times'
import { orderRecord, ordersOf } from './orders'

/** `days` contains the first and last day, each as midnight UTC. Both are whole days in China. */
function isWithin(createtime: number, days: string) {
  if (!days) return true
  const [from = '', until = ''] = days.split(',').map((day) => new Date(Number(day) * 1000).toISOString().slice(0, 10))
  return dayOf(createtime) >= from && dayOf(createtime) <= until
}

export const calls: Area = (app, world) => {
  const list = (own: 'buyer_shop_id' | 'seller_shop_id', shop: number, query: Fields) => {
    const has = (text: string, key: string) => text.includes(query.text(key).trim())
    const found = ordersOf(world)
      .filter(
        (order) =>
          order[own] === shop &&
          (!query.text('status') || order.status === query.text('status')) &&
          isWithin(order.createtime, query.text('createTime')),
      )
      .map((order) => orderRecord(world, order))
      .filter(
        (order) =>
          (!query.text('pinpai_id') || `${order.pinpai_id}` === query.text('pinpai_id')) &&
          has(order.number, 'out_trade_no') &&
          has(order.seller_shop_name, 'seller_shop_name') &&
          has(order.seller_name, 'seller_name') &&
          has(order.seller_phone, 'seller_phone'),
      )
    return ok(paged(found, query))
  }
  app.get('guarantee/getBuyCarList', ({ account, query }) => list('buyer_shop_id', account.shop_id, query))
  app.get('guarantee/sellCarList', ({ account, query }) => list('seller_shop_id', account.shop_id, query))
}
