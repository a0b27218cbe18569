import type { TradeStep } from '../../../src/model/guarantee'
import { isTooLow } from '../../../src/model/guaranteeForm'
import { fixed, groupThousands } from '../../../src/model/money'
import { fail, ok, type Area, type SignedCall } from '../../calls'
import { Fields } from '../../fields'
import { tradePage } from '../../pages'
import { billFor } from '../../payments'
import type { World } from '../../world'
import { modelOf } from '../car/models'
import { settings } from '../index/settings'
import { isOnSale, sourcesOf } from '../resource/sources'
import { applicationRules, decide, pendingRequest } from '../subAccount/applications'
import { isBoss } from '../subAccount/rules'
import { registerTransferable } from '../subAccount/transfers'
import { wantedCarWith } from '../xunche/wantedCars'
import { quotesOf, stateOf } from '../xuncheOffer/quotes'
import {
  applyStep,
  createOrder,
  isInTrade,
  offerFrom,
  orderRecord,
  ordersOf,
  orderWith,
  type GuaranteeOrder,
} from './orders'
import { samples } from './samples'

/** Returns the car of a trade, or an error message if it isn't available. */
function findOffer(
  world: World,
  { shop_id, xunche_offer_id, shop_resource_id }: Record<'shop_id' | 'xunche_offer_id' | 'shop_resource_id', number>,
) {
  const quote = quotesOf(world).find(({ id }) => id === xunche_offer_id)
  const wantedCar = quote && wantedCarWith(world, quote.xunche_id)
  if (wantedCar) {
    if (wantedCar.shop_id !== shop_id) return '只能购买给本店的报价'
    if (isInTrade(world, quote.id)) return '该报价已在交易中'
    if (stateOf(world, quote) !== 0) return '该报价已失效'
    const { offer_price: purchase_price, shop_id: seller, sub_account_id } = quote
    return { carxing_id: wantedCar.carxing_id, purchase_price, shop_id: seller, sub_account_id, xunche_offer_id }
  }
  const source = sourcesOf(world).find(({ id }) => id === shop_resource_id)
  if (!source) return '请选择车源'
  if (source.shop_id === shop_id) return '不能购买自己的车源'
  if (source.status !== 1) return '该车源已下架'
  return isOnSale(world, source) ? offerFrom(source) : '该车源已失效'
}

const paymentRequest = (world: World, { id }: GuaranteeOrder) => pendingRequest(world, 'guarantee_pay', id)

/** Handles a paid deposit: notifies the seller, and approves the request of the buyer's employee, if there is one. */
export function depositPaid(world: World, order: GuaranteeOrder) {
  const isTaken = order.xunche_offer_id > 0 && isInTrade(world, order.xunche_offer_id)
  const error = applyStep(world, order, 'payment')
  // Two payments for the same quote were in progress: the later one is refunded.
  if (!error && isTaken) return applyStep(world, order, 'sellerRefuse', { seller_remark: '该报价已在交易中' })
  const request = paymentRequest(world, order)
  if (!error && request) decide(world, request, 'agree', new Fields({}))
  return error
}

export const calls: Area = (app, world) => {
  const side = { buyer: 'buyer_shop_id', seller: 'seller_shop_id' } as const

  app.get('guarantee/guaranteeDetail', ({ account, query }) => {
    const order = orderWith(world, query.number('id'))
    const isOwn = order && [order.buyer_shop_id, order.seller_shop_id].includes(account.shop_id)
    return isOwn ? ok(orderRecord(world, order)) : fail('订单不存在')
  })

  app.post('guarantee/create', ({ account, body }) => {
    const missing = body.missing({ com_name: '请输入联系人', buy_phone: '请输入联系电话' })
    if (missing) return fail(missing)
    const car = findOffer(world, {
      shop_id: account.shop_id,
      xunche_offer_id: body.number('xunche_offer_id'),
      shop_resource_id: body.number('shop_resource_id'),
    })
    if (typeof car === 'string') return fail(car)
    // The form only warns about a low deposit, and sends it with the previous total.
    if (isTooLow(body.text('deposit'), settings.guaranteeDeposit))
      return fail(`价格不能低于${settings.guaranteeDeposit}元`)
    const texts = ['com_name', 'buy_phone', 'remark', 'outside_color', 'inside_color', 'deposit'] as const
    const { id } = createOrder(world, account, car, {
      ...body.textFields(texts),
      pay_money: fixed(body.text('pay_money')),
      big_area_id: body.number('big_area_id'),
      ticket_type: body.text('ticket_type'),
      to_store: body.text('to_store'),
      appoint_submittime: body.number('appoint_submittime'),
      buy_number: Math.max(1, Math.floor(body.number('buy_number', 1))),
    })
    return ok({ id }, '提交成功')
  })

  app.post('guarantee/payment', ({ account, body }) => {
    const order = orderWith(world, body.number('orderID'))
    if (!order || order.buyer_shop_id !== account.shop_id) return fail('订单不存在')
    if (!isBoss(account)) return fail('只有店总可以支付定金')
    if (order.status !== '0') return fail('该订单已支付')
    if (body.number('applyID') && !paymentRequest(world, order)) return fail('该申请已处理')
    const car = findOffer(world, { ...order, shop_id: order.buyer_shop_id })
    if (typeof car === 'string') return fail(car)
    if (body.number('payMoney') !== Number(order.pay_money)) return fail('支付金额不正确，请刷新后重试')
    const { number, pay_money: amount } = order
    const paid = () => void depositPaid(world, order)
    return ok(billFor(world, body.number('payType'), { number, subject: '担保交易定金', amount, paid }))
  })

  /** Returns the handler for a step by one side. `key` is the name of the order id in the request. */
  const stepHandler =
    (by: keyof typeof side, name: TradeStep, key: string, more: (body: Fields) => Partial<GuaranteeOrder> | string) =>
    ({ account, body }: SignedCall) => {
      const order = orderWith(world, body.number(key))
      if (!order || order[side[by]] !== account.shop_id) return fail('订单不存在')
      const change = more(body)
      const error = typeof change === 'string' ? change : applyStep(world, order, name, change)
      return error ? fail(error) : ok(null, '操作成功')
    }
  const nothing = () => ({})

  app.post('guarantee/buyerCancel', stepHandler('buyer', 'buyerCancel', 'orderID', nothing))
  app.post('guarantee/confirmPickupCar', stepHandler('buyer', 'confirmPickupCar', 'id', nothing))
  app.post(
    'guarantee/sign',
    stepHandler('seller', 'sign', 'order_danbao_id', (body) => ({ seller_remark: body.text('seller_remark') })),
  )
  app.post(
    'guarantee/sellerRefuse',
    stepHandler('seller', 'sellerRefuse', 'orderID', (body) => ({ seller_remark: body.text('remark') })),
  )
  app.post(
    'guarantee/buyerApplyRefund',
    stepHandler('buyer', 'buyerApplyRefund', 'orderID', (body) => {
      const [user_reason, user_remark] = [body.text('reason'), body.text('remark')]
      if (!user_reason) return '请选择终止原因'
      return { orderRefund: { id: world.newId(), user_reason, user_remark, createtime: world.now() } }
    }),
  )
  app.post('guarantee/comment', (call) => {
    if (orderWith(world, call.body.number('id'))?.comment_time) return fail('您已评价过该订单')
    return stepHandler('buyer', 'comment', 'id', (body) => {
      const comment_grade = body.number('grade')
      if (comment_grade < 1 || comment_grade > 5) return '请选择评分'
      return { comment_grade, comment_content: body.text('content').slice(0, 500), comment_time: world.now() }
    })(call)
  })

  const isOpen = ({ status }: GuaranteeOrder) => ['0', '1', '2'].includes(status)
  const rows = () => ordersOf(world)
  const shared = { rows, counts: 'orderNum', open: isOpen } as const
  for (const side of ['buyer', 'seller'] as const)
    registerTransferable(world, {
      ...shared,
      type: `car_order_shop_danbao_${side}`,
      owner: `${side}_account_id`,
      describe: ({ id }) => ['一笔担保交易', tradePage[side](id)],
    })

  applicationRules(world).set('guarantee_pay', {
    describe({ account, relation_id }) {
      const order = orderWith(world, relation_id)
      if (!order || order.buyer_shop_id !== account.shop_id) return '订单不存在'
      if (order.status !== '0') return '该订单已支付'
      if (paymentRequest(world, order)) return '您已提交过申请，请等待店总支付'
      return {
        content: `${account.name}申请支付${modelOf(order.carxing_id)?.fullname}的定金${groupThousands(order.pay_money)}元`,
      }
    },
    agree: ({ relation_id }) => (orderWith(world, relation_id)?.status === '0' ? '请在订单中支付定金' : undefined),
    refuse({ relation_id }) {
      const order = orderWith(world, relation_id)
      if (order) order.sub_account_apply_status = '-1'
    },
  })
  samples(world)
}
