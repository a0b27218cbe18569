import type { Area } from '../../calls'
import { phoneOf } from '../../people'
import { DAY, HOUR } from '../../sample'
import type { World } from '../../world'
import { customersOf } from '../customer/sample'
import { addApplication } from '../subAccount/applications'
import type { Order } from './records'
import { ordersOf } from './sample'

/** Sample form for an order that a colleague proposes. */
const proposed = ({ contract: _contract, collections: _collections, attachment: _attachment, ...order }: Order) => ({
  ...order,
  channel: 1,
  source: '工作台-订单管理',
  intention_product_id: '',
})

/** Sample requests for orders of colleagues' customers: pending, approved and refused. */
function samples(world: World) {
  const boss = world.requireAccount(phoneOf.boss)
  const seller = world.requireAccount(phoneOf.salesperson)
  const orders = ordersOf(world).filter(({ shop_id }) => shop_id === boss.shop_id)
  const foreign = orders.filter(({ sub_account_id }) => ![seller.id, boss.id].includes(sub_account_id))
  const approved = orders.find(({ sub_account_id }) => sub_account_id === seller.id)
  const requests = [
    { order: foreign.find(({ business_type }) => business_type === 'displace'), status: 0, age: 2 * HOUR },
    { order: approved, status: 1, age: 0 },
    { order: foreign.find(({ business_type }) => business_type === 'new_car'), status: -1, age: 6 * DAY },
  ] as const
  for (const { order, status, age } of requests) {
    const customer = customersOf(world).find(({ id }) => id === order?.customer_id)
    if (!order || !customer) continue
    const create_time = status === 1 ? order.create_time : world.now() - age
    addApplication(world, {
      type: 'user_order_audit',
      shop_id: boss.shop_id,
      sub_account_id: seller.id,
      relation_id: customer.id,
      status,
      param: JSON.stringify(proposed(order)),
      content: `${seller.name}为同事的客户${customer.customer_name}创建了订单，请审核。`,
      refuse_reason: status === -1 ? '客户已和原销售谈好价格' : '',
      user_order_id: status === 1 ? order.id : 0,
      create_time,
    })
  }
}

export const calls: Area = (_app, world) => samples(world)
