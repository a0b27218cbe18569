import type { TradeStep } from '../../../src/model/guarantee'
import type { Area } from '../../calls'
import { accountField } from '../../common-events'
import { sourcesOnSale } from '../resource/sources'
import { peersOf } from '../shop/owners'
import { applyStep, createOrder, offerFrom, ordersOf, type GuaranteeOrder } from './orders'
import { depositPaid } from './trading'

const stepLabels = {
  payment: '买方店总支付定金',
  buyerCancel: '买方终止交易',
  sign: '卖方签约',
  sellerRefuse: '卖方拒绝并退还定金',
  buyerApplyRefund: '买方申请终止并退款',
  confirmPickupCar: '买方确认提车',
  comment: '买方评价',
  endTrade: '平台同意退款',
  keepTrade: '平台驳回退款申请',
} satisfies Record<TradeStep, string>

export const calls: Area = (_app, world) => {
  const more: Partial<Record<TradeStep, () => Partial<GuaranteeOrder>>> = {
    buyerApplyRefund: () => ({
      orderRefund: { id: world.newId(), user_reason: '客户退单', user_remark: '', createtime: world.now() },
    }),
    comment: () => ({ comment_grade: 5, comment_content: '', comment_time: world.now() }),
  }

  world.simulatedEvents.push(
    {
      name: 'guarantee',
      label: '担保交易的对方或平台处理订单',
      fields: [
        { name: 'number', label: '订单编号（留空为最新一单）' },
        { name: 'step', label: '事件', choices: stepLabels },
      ],
      run(input) {
        const number = input.text('number')
        const order = ordersOf(world).find((one) => !number || one.number === number)
        if (!order) throw new Error('没有这个订单')
        const step = input.choice('step', Object.keys(stepLabels) as TradeStep[])
        const error = step === 'payment' ? depositPaid(world, order) : applyStep(world, order, step, more[step]?.())
        if (error) throw new Error(error)
      },
    },
    {
      name: 'buyGuaranteed',
      label: '同行担保购买本店车源（已付定金）',
      fields: [{ ...accountField, label: '卖方账号' }],
      run(input) {
        const seller = world.requireAccount(input.text('account'))
        const source = sourcesOnSale(world).find(({ shop_id }) => shop_id === seller.shop_id)
        if (!source) throw new Error('该门店没有在售车源')
        const buyer = peersOf(world, seller).find(({ shop_id }) => !world.store(shop_id)?.is_resource)
        if (!buyer) throw new Error('没有其他车商')
        const order = createOrder(world, buyer, offerFrom(source), {
          com_name: buyer.name,
          buy_phone: buyer.phone,
          remark: '',
          outside_color: source.color_name,
          inside_color: source.interior_color_name,
          big_area_id: 0,
          ticket_type: '0',
          to_store: '0',
          appoint_submittime: 0,
          buy_number: 1,
          deposit: '2000',
          pay_money: '2000',
        })
        depositPaid(world, order)
      },
    },
  )
}
