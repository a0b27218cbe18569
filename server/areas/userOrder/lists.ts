import { fixed } from '../../../src/model/money'
import { ok, paged, fail, type Envelope, type Area, type SignedCall } from '../../calls'
import type { Account } from '../../records'
import type { World } from '../../world'
import { subordinatesOf } from '../customer/staff'
import { partnerWith } from '../partner/partners'
import { ordersBy } from '../partner/referrals'
import { contractOf, matches, recordOf, type Order } from './records'
import { ordersOf } from './sample'

/** Finds an order of the account's store. */
export const orderWith = (world: World, { shop_id }: Account, id: number) =>
  ordersOf(world).find((order) => order.id === id && order.shop_id === shop_id)

export const NOT_FOUND = '没有找到该订单'

function orderList(world: World, { account, body }: SignedCall, whose: (order: Order) => boolean): Envelope {
  const isWanted = matches(body.record('search'))
  const found = ordersOf(world).filter((order) => order.shop_id === account.shop_id && whose(order) && isWanted(order))
  // The server sends an empty array instead of an empty page.
  if (found.length === 0) return ok([])
  const [key, direction] = body.list('order')
  const sign = direction === 'asc' ? 1 : -1
  const sorted =
    key === 'create_time' ? found.toSorted((a, b) => sign * (a.create_time - b.create_time || a.id - b.id)) : found
  const { data, total } = paged(sorted, body)
  return ok({ data: data.map((order) => recordOf(world, order)), total })
}

export const calls: Area = (app, world) => {
  app.post('userOrder/list', (call) =>
    orderList(world, call, ({ sub_account_id }) => sub_account_id === call.account.id),
  )

  app.post('userOrder/subordinateList', (call) => {
    const below = subordinatesOf(world, call.account)
    return orderList(world, call, ({ sub_account_id }) => below.has(sub_account_id))
  })

  app.post('userOrder/userOrderList', (call) => {
    const user = call.body.record('search').number('userID')
    // User 0 means no account: without this check, it would match all such customers.
    return orderList(world, call, ({ user_id }) => user !== 0 && user_id === user)
  })

  app.get('userOrder/partnerRecommendList', ({ account, query }) => {
    const partner = partnerWith(world, account, query.number('user_id'))
    if (!partner) return fail('没有找到该合伙人')
    const keyword = query.text('keyword').trim()
    const found = ordersBy(world, partner).filter(
      ({ username, phone }) => username.includes(keyword) || phone.includes(keyword),
    )
    const { data, total } = paged(found, query)
    return ok({ data: data.map((order) => recordOf(world, order)), total })
  })

  const orderHandler = (read: (order: Order) => unknown) => (call: SignedCall) => {
    const order = orderWith(world, call.account, call.query.number('id'))
    return order ? ok(read(order)) : fail(NOT_FOUND)
  }
  app.get(
    'userOrder/info',
    orderHandler((order) => recordOf(world, order)),
  )
  app.get(
    'userOrder/collectionList',
    orderHandler(({ collections }) =>
      collections.map((row) => ({ ...row, pay_amount: fixed(row.pay_amount) })).toReversed(),
    ),
  )
  app.get(
    'userOrder/attachmentList',
    orderHandler(({ attachment }) => ({ data: attachment, total: attachment.length })),
  )

  app.get('userOrder/contractInfo', ({ account, query }) => {
    const order = ordersOf(world).find(
      ({ contract, shop_id }) => contract?.id === query.number('id') && shop_id === account.shop_id,
    )
    return order?.contract ? ok(contractOf(order, order.contract)) : fail('没有找到该合同')
  })
}
