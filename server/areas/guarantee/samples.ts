import { groupThousands } from '../../../src/model/money'
import { phoneOf } from '../../people'
import { MINUTE } from '../../sample'
import type { World } from '../../world'
import { modelOf } from '../car/models'
import { addApplication } from '../subAccount/applications'
import { isBoss } from '../subAccount/rules'
import { ordersOf } from './orders'

/** Two employees' requests to pay a deposit: one pending, one refused. */
export function samples(world: World) {
  const boss = world.requireAccount(phoneOf.boss)
  const unpaid = ordersOf(world).filter(({ status, buyer_shop_id, buyer_account_id }) => {
    const buyer = world.account(buyer_account_id)
    return status === '0' && buyer_shop_id === boss.shop_id && buyer && !isBoss(buyer)
  })
  for (const [index, order] of unpaid.slice(0, 2).entries()) {
    const isRefused = index === 1
    addApplication(world, {
      type: 'guarantee_pay',
      shop_id: boss.shop_id,
      relation_id: order.id,
      sub_account_id: order.buyer_account_id,
      status: isRefused ? -1 : 0,
      content: `${world.account(order.buyer_account_id)?.name}申请支付${modelOf(order.carxing_id)?.fullname}的定金${groupThousands(order.pay_money)}元`,
      refuse_reason: isRefused ? '店里已有同款现车' : '',
      create_time: order.createtime + MINUTE,
    })
    if (isRefused) order.sub_account_apply_status = '-1'
  }
}
