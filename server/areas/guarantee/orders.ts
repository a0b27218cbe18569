import { steps, stageOf, stages, tickets, labelOf, type TradeStage, type TradeStep } from '../../../src/model/guarantee'
import { fixed, times } from '../../../src/model/money'
import { notify, ownerOf } from '../../notify'
import { tradePage } from '../../pages'
import { phoneOf } from '../../people'
import type { Account } from '../../records'
import { DAY, HOUR, nth } from '../../sample'
import { defineState } from '../../state'
import { dayOf } from '../../times'
import type { World } from '../../world'
import { modelOf } from '../car/models'
import { regionAt, sourcesOf, type CarSource } from '../resource/sources'
import type { OwnerIds } from '../shop/owners'
import { markUnread } from '../shop/unread'
import { departmentOf } from '../subAccount/departments'
import { positionOf } from '../subAccount/positions'
import { acceptQuote, quotesOf, reopenQuote } from '../xuncheOffer/quotes'

/** A purchase between two stores, with a deposit that the platform holds. */
export interface GuaranteeOrder {
  id: number
  number: string
  status: string
  is_pay: string
  is_platform_apply: 0 | 1
  sub_account_apply_status: '' | '-1'
  buyer_shop_id: number
  /** The employee in charge on each side; 0 for the store itself. */
  buyer_account_id: number
  seller_shop_id: number
  seller_account_id: number
  /** Contact for the seller; empty for the buyer's employee in charge. */
  com_name: string
  buy_phone: string
  remark: string
  seller_remark: string
  carxing_id: number
  outside_color: string
  inside_color: string
  big_area_id: number
  ticket_type: string
  to_store: string
  appoint_submittime: number
  purchase_price: number
  buy_number: number
  deposit: string
  pay_money: string
  shop_resource_id: number
  xunche_offer_id: number
  createtime: number
  sign_time: number
  submittime: number
  theupdatetime: number
  comment_time: number
  comment_grade: number
  comment_content: string
  orderRefund: { id: number; user_reason: string; user_remark: string; createtime: number } | null
}

/** The buyer's choices in the order form. */
type BuyerChoices = Pick<
  GuaranteeOrder,
  | 'com_name'
  | 'buy_phone'
  | 'remark'
  | 'outside_color'
  | 'inside_color'
  | 'big_area_id'
  | 'ticket_type'
  | 'to_store'
  | 'appoint_submittime'
  | 'buy_number'
  | 'deposit'
  | 'pay_money'
>

/** The seller's offer. */
interface Offer extends OwnerIds {
  carxing_id: number
  purchase_price: number
  shop_resource_id?: number
  xunche_offer_id?: number
}

const orderNumber = (time: number, id: number) =>
  `DB${dayOf(time).slice(2).replaceAll('-', '')}${`${id}`.padStart(4, '0').slice(-4)}`

function newOrder(id: number, time: number, buyer: OwnerIds, offer: Offer, choices: BuyerChoices): GuaranteeOrder {
  const { shop_id, sub_account_id, shop_resource_id = 0, xunche_offer_id = 0, ...car } = offer
  return {
    id,
    number: orderNumber(time, id),
    ...stages.unpaid,
    is_platform_apply: 0,
    sub_account_apply_status: '',
    buyer_shop_id: buyer.shop_id,
    buyer_account_id: buyer.sub_account_id,
    seller_shop_id: shop_id,
    seller_account_id: sub_account_id,
    seller_remark: '',
    ...choices,
    ...car,
    shop_resource_id,
    xunche_offer_id,
    createtime: time,
    sign_time: 0,
    submittime: 0,
    theupdatetime: time,
    comment_time: 0,
    comment_grade: 0,
    comment_content: '',
    orderRefund: null,
  }
}

export function createOrder(world: World, account: Account, offer: Offer, choices: BuyerChoices): GuaranteeOrder {
  const buyer = { shop_id: account.shop_id, sub_account_id: account.id }
  // The buyer's own name and number aren't stored: the number may change, and the trade may pass to a colleague.
  const isOwnContact = choices.com_name === account.name && choices.buy_phone === account.phone
  const order = newOrder(
    world.newId(),
    world.now(),
    buyer,
    { ...offer, sub_account_id: ownerOf(world, offer) },
    isOwnContact ? { ...choices, com_name: '', buy_phone: '' } : choices,
  )
  ordersOf(world).unshift(order)
  return order
}

export const offerFrom = ({ id, carxing_id, purchase_price, shop_id, sub_account_id }: CarSource): Offer => ({
  shop_resource_id: id,
  carxing_id,
  purchase_price,
  shop_id,
  sub_account_id,
})

/** Stages of the sample trades: `fresh` for the newest, `past` for the others. */
const fresh: TradeStage[] = ['unpaid', 'paid', 'signed', 'refundRequested', 'unpaid', 'paid']
const past: TradeStage[] = [
  'done',
  'signed',
  'done',
  'refused',
  'done',
  'done',
  'ended',
  'done',
  'unpaid',
  'refundRequested',
  'done',
]
const remarks = ['', '周五前要手续', '', '请确认随车配件', '', '', '车到了先联系']
const ratings = ['手续齐，交车快', '', '车况和说的一样', '沟通及时，下次再合作']

/** Newest first: purchases and sales of the sample store. */
export const ordersOf = defineState((world): GuaranteeOrder[] => {
  const ownStore = world.requireAccount(phoneOf.boss).shop_id
  const people = (phones: string[]) =>
    phones
      .map((phone) => world.requireAccount(phone))
      .map(({ id, shop_id }): OwnerIds => ({ shop_id, sub_account_id: id }))
  const own = people([phoneOf.boss, phoneOf.manager, phoneOf.salesperson, '13800000101', '13800000102'])
  const others = people([phoneOf.dealer, phoneOf.otherDealer, '13800000044'])
  const sources = sourcesOf(world)
  const sold = sources.filter(({ shop_id }) => shop_id === ownStore)
  const hasStaff = ({ shop_id }: OwnerIds) => (world.store(shop_id)?.manager_id ?? 0) > 0
  const bought = sources.filter((source) => source.shop_id !== ownStore && hasStaff(source))

  return Array.from({ length: 120 }, (_, index) => {
    const isSale = index % 3 === 2
    const source = isSale ? nth(sold, index) : nth(bought, index * 5 + 3)
    const buyer = nth(isSale ? others : own, isSale ? Math.floor(index / 3) : index)
    const time = world.now() - HOUR / 2 - index * 17 * HOUR
    const buy_number = index % 7 === 4 ? 2 : 1
    const order = newOrder(
      8000 - index,
      time,
      buyer,
      { ...offerFrom(source), sub_account_id: ownerOf(world, source) },
      {
        com_name: '',
        buy_phone: '',
        remark: nth(remarks, index),
        outside_color: source.color_name,
        inside_color: source.interior_color_name,
        big_area_id: source.salesLocation[0]?.big_area_id ?? 0,
        ticket_type: `${index % 4}`,
        to_store: `${index % 2}`,
        appoint_submittime: index % 5 === 1 ? 0 : time - (time % DAY) + 6 * DAY,
        buy_number,
        deposit: '2000',
        pay_money: fixed(times(2000, buy_number)),
      },
    )
    const stage = fresh[index] ?? nth(past, index + Math.floor(index / past.length))
    Object.assign(order, stages[stage])
    if (['signed', 'refundRequested', 'done', 'ended'].includes(stage)) order.sign_time = time + 3 * HOUR
    if (stage === 'done') order.submittime = time + 2 * DAY
    if (stage === 'done' && index % 8 !== 0) {
      const rating = { comment_grade: 5 - (index % 3 === 1 ? 1 : 0), comment_content: nth(ratings, index) }
      Object.assign(order, rating, { comment_time: order.submittime + HOUR / 2 })
    }
    if (stage === 'refundRequested' || stage === 'ended') {
      const createtime = time + DAY
      order.orderRefund = { id: 600 + index, user_reason: '没按时交车,价格变动', user_remark: '', createtime }
      order.is_platform_apply = stage === 'refundRequested' ? 1 : 0
    }
    order.theupdatetime = Math.max(order.createtime, order.sign_time, order.submittime)
    return order
  })
})

/** The deposit is paid, and the trade isn't over. */
const isRunning = ({ status }: GuaranteeOrder) => status === '1' || status === '2'

/** A quote can be used in one trade at a time. */
export const isInTrade = (world: World, quoteID: number) =>
  ordersOf(world).some((order) => order.xunche_offer_id === quoteID && isRunning(order))

export const orderWith = (world: World, id: number) => ordersOf(world).find((order) => order.id === id)

/** Notices for the other side of a trade, or for both after a decision by the platform. */
const stepMessages: Record<TradeStep, string> = {
  payment: '买方已支付定金，请确认签约',
  buyerCancel: '买方已终止交易',
  sign: '卖方已签约，请按约提车',
  sellerRefuse: '卖方已拒绝交易，定金将原路退回',
  buyerApplyRefund: '买方申请终止交易并退款',
  confirmPickupCar: '买方已确认提车，交易成功',
  comment: '买方评价了这笔交易',
  endTrade: '交易已终止，定金将原路退回',
  keepTrade: '退款申请被驳回，交易继续',
}

/** Applies a step to a trade and notifies the other side. Returns an error message if the step isn't possible. */
export function applyStep(world: World, order: GuaranteeOrder, name: TradeStep, more: Partial<GuaranteeOrder> = {}) {
  const { from, to, by } = steps[name]
  if (stageOf(order) !== from) return '订单状态已变化'
  const now = world.now()
  Object.assign(order, more, stages[to], { theupdatetime: now, is_platform_apply: to === 'refundRequested' ? 1 : 0 })
  const quote = quotesOf(world).find(({ id }) => id === order.xunche_offer_id)
  if (name === 'sign') order.sign_time = now
  if (name === 'sign' && quote) acceptQuote(world, quote)
  if (name === 'endTrade' && quote) reopenQuote(world, quote)
  if (name === 'confirmPickupCar') {
    order.submittime = now
    const seller = world.store(order.seller_shop_id)
    if (seller) seller.guarantee_order_count += 1
  }
  const message = `${stepMessages[name]}：${modelOf(order.carxing_id)?.fullname}`
  if (by !== 'seller') {
    markUnread(world, { shop_id: order.seller_shop_id }, 'myPage_resource_carOrder')
    notify(world, order.seller_account_id, message, tradePage.seller(order.id))
  }
  if (by !== 'buyer') {
    markUnread(world, { shop_id: order.buyer_shop_id }, 'myPage_xunche_carOrder')
    notify(world, order.buyer_account_id, message, tradePage.buyer(order.id))
  }
}

function staffOf(world: World, id: number) {
  const account = world.account(id)
  if (!account) return null
  const { name, phone, position_id } = account
  return {
    id,
    name,
    phone,
    position_id,
    relation: [{ position: positionOf(account), department: departmentOf(world, account) }],
  }
}

export function orderRecord(world: World, order: GuaranteeOrder) {
  const model = modelOf(order.carxing_id)
  const [buying, selling] = [world.store(order.buyer_shop_id), world.store(order.seller_shop_id)]
  const buyerSubAccount = staffOf(world, order.buyer_account_id)
  const sellerSubAccount = staffOf(world, order.seller_account_id)
  return {
    ...order,
    com_name: order.com_name || buyerSubAccount?.name,
    buy_phone: order.buy_phone || buyerSubAccount?.phone,
    shop_name: buying?.name ?? '',
    seller_shop_name: selling?.name ?? '',
    seller_name: sellerSubAccount?.name ?? selling?.name ?? '',
    seller_phone: sellerSubAccount?.phone ?? selling?.phone ?? '',
    buyerSubAccount,
    sellerSubAccount,
    pinpai_id: model?.brand.id,
    pinpai_name: model?.brand.name ?? '',
    chexi_name: model?.chexi ?? '',
    carxing_name: model?.name ?? '',
    carxing: { fullname: model?.fullname ?? '', price: model?.price ?? 0 },
    price: model?.price ?? 0,
    guige: '中规',
    big_area_text: regionAt(order.big_area_id).big_area_name,
    ticket_type: labelOf(tickets, order.ticket_type),
  }
}
