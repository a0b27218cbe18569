import { groupThousands, minus, numberOf } from '../../../src/model/money'
import { DELIVERED } from '../../../src/model/order'
import { fail, ok, type Area } from '../../calls'
import { notify } from '../../notify'
import { orderPage } from '../../pages'
import type { Account } from '../../records'
import type { World } from '../../world'
import { usableCoupon } from '../coupon/coupons'
import { book, freeOf } from '../finance/ledger'
import { levelOf, partnersOf } from '../partner/partners'
import { applicationRules, pendingRequest, withdraw } from '../subAccount/applications'
import { isBoss } from '../subAccount/rules'
import { NOT_FOUND, orderWith } from './lists'
import { isOwner, type Order } from './records'

const rebateError = (order: Order | undefined) => {
  if (!order) return NOT_FOUND
  if (order.commission_id) return '该订单已返佣'
  if (order.status !== DELIVERED || !order.partner_id) return '该订单无需返佣'
}

/** Pays a rebate with the store's balance, minus the coupon. */
function pay(world: World, account: Account, order: Order, amount: number, couponID: number): string | undefined {
  const store = world.store(account.shop_id)
  const partner = partnersOf(world).find(({ id }) => id === order.partner_id)
  const coupon = couponID ? usableCoupon(world, account, couponID) : undefined
  if (!store || !partner) return '没有找到该合伙人'
  if (couponID && !coupon) return '该优惠券已不可用'
  const least = levelOf(partner)?.min_commission ?? 0
  const cash = minus(amount, coupon?.amount ?? 0)
  if (amount < least) return `当前等级最低金额为${least}，请修改金额`
  if (cash <= 0) return '返佣金额必须大于优惠券金额'
  if (cash > freeOf(world, store)) return '余额不足请充值'
  const movement = { action: '合伙人返佣', finance_type: 'pay', amount: cash, amount_source: 'balance' } as const
  book(world, { shop_id: store.id, ...movement, remark: `${partner.username}，订单${order.out_trade_no}` })
  if (coupon) coupon.isUsed = true
  order.commission_id = world.newId()
}

const SETTLED = '返佣成功'

export const calls: Area = (app, world) => {
  app.post('userOrder/commission', ({ account, body }) => {
    const order = orderWith(world, account, body.number('id'))
    const orderError = rebateError(order)
    if (!order || orderError) return fail(orderError ?? NOT_FOUND)
    if (!isBoss(account)) return fail('请向店总申请返佣')
    const error = pay(world, account, order, numberOf(body.text('amount')), body.number('couponRecordID'))
    if (error) return fail(error)
    withdraw(world, 'user_order_commission', order.id)
    if (!isOwner(order, account)) notify(world, order, `店总已为订单${order.out_trade_no}返佣`, orderPage(order.id))
    return ok(null, SETTLED)
  })

  applicationRules(world).set('user_order_commission', {
    describe({ account, relation_id, param }) {
      const order = orderWith(world, account, relation_id)
      const orderError = rebateError(order)
      if (!order || orderError) return orderError ?? NOT_FOUND
      if (!isOwner(order, account)) return '只有订单负责人可以申请'
      if (pendingRequest(world, 'user_order_commission', order.id)) return '该订单的返佣申请正在审核中'
      const partner = partnersOf(world).find(({ id }) => id === order.partner_id)?.username ?? ''
      return {
        content: `${account.name}申请为订单${order.out_trade_no}向合伙人${partner}返佣${groupThousands(param.text('commission'))}元。`,
      }
    },
    agree({ relation_id, shop_id }, param) {
      const boss = world.accounts.find((account) => account.shop_id === shop_id && isBoss(account))
      const order = boss && orderWith(world, boss, relation_id)
      const orderError = rebateError(order)
      if (!order || orderError) return orderError ?? NOT_FOUND
      return pay(world, boss, order, numberOf(param.text('commission')), param.number('couponRecordID'))
    },
  })
}
