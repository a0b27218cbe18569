import { PENDING, REFUSED, type Application } from './application'
import type { Choice } from './choices'

/**
 * A guaranteed trade: the buyer pays a deposit to the platform, the seller signs or refuses, and the buyer picks up the
 * car. The pages of both stores, their lists and the back end share these tables.
 */
export type Side = 'buyer' | 'seller'

/** State of a trade and of its deposit. */
interface TradeState {
  status: string
  is_pay: string
}

export const stages = {
  unpaid: { status: '0', is_pay: '0' },
  paid: { status: '1', is_pay: '1' },
  signed: { status: '2', is_pay: '1' },
  /** The buyer has asked for a refund; the platform decides. */
  refundRequested: { status: '2', is_pay: '2' },
  done: { status: '3', is_pay: '1' },
  /** Ended by either side before the seller signed. */
  refused: { status: '4', is_pay: '3' },
  /** Ended by the platform. */
  ended: { status: '5', is_pay: '3' },
} as const satisfies Record<string, TradeState>

export type TradeStage = keyof typeof stages

const all = Object.keys(stages) as TradeStage[]

/** `is_pay` matters only where two stages share a status, or where the buyer might be asked to pay twice. */
export const stageOf = ({ status, is_pay }: TradeState): TradeStage | undefined =>
  all.find((stage) => stages[stage].status === status && (stages[stage].is_pay === is_pay || !'02'.includes(status)))

interface Step {
  by: Side | 'platform'
  from: TradeStage
  to: TradeStage
}

/** Transitions between stages, by the server's names. */
export const steps = {
  payment: { by: 'buyer', from: 'unpaid', to: 'paid' },
  buyerCancel: { by: 'buyer', from: 'paid', to: 'refused' },
  sign: { by: 'seller', from: 'paid', to: 'signed' },
  sellerRefuse: { by: 'seller', from: 'paid', to: 'refused' },
  buyerApplyRefund: { by: 'buyer', from: 'signed', to: 'refundRequested' },
  confirmPickupCar: { by: 'buyer', from: 'signed', to: 'done' },
  comment: { by: 'buyer', from: 'done', to: 'done' },
  endTrade: { by: 'platform', from: 'refundRequested', to: 'ended' },
  keepTrade: { by: 'platform', from: 'refundRequested', to: 'signed' },
} as const satisfies Record<string, Step>

export type TradeStep = keyof typeof steps

/** An employee's request that the boss pays the deposit. */
type DepositRequest = Pick<Application, 'status'>

/** Actions at the bottom of the buyer's page. */
export type BuyerAction = 'payAgain' | 'decide' | 'askAgain' | 'cancel' | 'pickUp' | 'refundRequested' | 'rate'

interface Viewed {
  order: TradeState & { comment_time: number }
  isBoss: boolean
  request?: DepositRequest
  /** There is a request, even if it failed to load. */
  isAsked?: boolean
}

export function buyerAction({
  order,
  isBoss,
  request,
  isAsked = request !== undefined,
}: Viewed): BuyerAction | undefined {
  const stage = stageOf(order)
  const isRefused = request?.status === REFUSED
  if (stage === 'unpaid' && isBoss) return isAsked ? (isRefused ? undefined : 'decide') : 'payAgain'
  if (stage === 'unpaid') return isRefused ? 'askAgain' : undefined
  if (stage === 'paid') return 'cancel'
  if (stage === 'signed') return 'pickUp'
  if (stage === 'refundRequested') return 'refundRequested'
  return stage === 'done' && !order.comment_time ? 'rate' : undefined
}

interface NoticeDetails extends TradeState {
  is_platform_apply: number
  pinpai_name: string
  chexi_name: string
  buyerSubAccount: { id: number; name: string }
}

export function buyerNotices(
  order: NoticeDetails,
  isBoss: boolean,
  request?: DepositRequest & { refuse_reason: string },
): string[] {
  const car = order.pinpai_name + order.chexi_name
  const asker = order.buyerSubAccount
  const refusal = isBoss
    ? asker.id > 0 && `已拒绝${asker.name}申请发起${car}的担保交易`
    : `您申请发起${car}的担保交易被拒绝：${request?.refuse_reason}`
  return [
    order.is_pay === '2' && order.is_platform_apply === 1 && '终止交易处理中...',
    order.is_pay === '3' && '交易已中止，订金将原路退回。如有问题，请联系客服',
    request?.status === PENDING && '店总处理支付中...',
    request?.status === REFUSED && refusal,
  ].filter((notice) => typeof notice === 'string')
}

interface Times {
  createtime: number
  sign_time: number
  submittime: number
}

const bars = {
  buyer: {
    names: { 提交信息: 'createtime', 卖方确认: 'sign_time', 确认提车: 'submittime', 交易成功: 'submittime' },
    at: { '0': 0, '1': 1, '4': 1, '2': 2, '5': 2, '3': 3 },
  },
  seller: {
    names: { 待我确认: 'sign_time', 待商家提车: 'submittime', 交易成功: 'submittime' },
    at: { '1': 0, '4': 0, '2': 1, '5': 1, '3': 2 },
  },
} as const satisfies Record<Side, { names: Record<string, keyof Times>; at: Record<string, number> }>

/** Progress bar of one side, with times in Unix seconds. */
export function progress(order: TradeState & Times, side: Side) {
  const { names, at }: { names: Record<string, keyof Times>; at: Record<string, number> } = bars[side]
  const list = Object.entries(names).map(([name, time]) => ({ name, time: order[time] }))
  return { steps: list, current: at[order.status] ?? 0 }
}

/** Position of the failure stamp, as a fraction of the bar's width. */
export function failedAt({ status, is_pay }: TradeState, side: Side): number | undefined {
  if (is_pay !== '3') return undefined
  return side === 'buyer' ? 1 / 2 : { '4': 1 / 6, '5': 1 / 2 }[status]
}

interface Stamp {
  text: string
  picture: string
  /** The trade has ended. Before that, the stamp is small. */
  isOver: boolean
}
const mark = (text: string, picture: string): Stamp => ({ text, picture, isOver: false })
const failed: Stamp = { text: '交易失败', picture: '/static/my/jiaoyifail.png', isOver: true }

const stamps: Record<TradeStage, Stamp> = {
  unpaid: mark('待支付', '/static/pages/mine/order-daizhifu.png'),
  paid: mark('待确认', '/static/pages/mine/order-daiqueren.png'),
  signed: mark('待确认提车', '/static/pages/mine/order-daiquerentiche.png'),
  refundRequested: mark('退款中', '/static/pages/mine/order-tuikuang.png'),
  done: { text: '交易成功', picture: '/static/my/jiaoyisuccess.png', isOver: true },
  refused: failed,
  ended: failed,
}
const waitsForMe = mark('待我确认', '/static/pages/mine/order-daiwoqueren.png')

/** Stamp in a list. Sellers have their own for trades that they have to confirm. */
export function stampOf(order: TradeState, side: Side): Stamp | undefined {
  const stage = order.status === '0' ? 'unpaid' : stageOf(order)
  return stage === 'paid' && side === 'seller' ? waitsForMe : stage && stamps[stage]
}

/** Filter options for lists. */
export const states = [
  { name: '不限', value: '' },
  { name: '待支付定金', value: 0 },
  { name: '待卖方确认', value: 1 },
  { name: '待确认提车', value: 2 },
  { name: '已完成', value: 3 },
  { name: '已终止', value: 4 },
]

/** Invoice types that the buyer can ask for. */
export const tickets = [
  { name: '不限', value: '0' },
  { name: '店车店票', value: '1' },
  { name: '汽贸车店票', value: '2' },
  { name: '汽贸车汽票', value: '3' },
]

/** Whether the buyer's customer comes to the store. */
export const visits = [
  { name: '客人到店', value: '0' },
  { name: '客人不到店', value: '1' },
]

/** Label of a code. Labels are returned unchanged. */
export const labelOf = (codes: Choice<string>[], sent: string) =>
  codes.find(({ value }) => value === sent)?.name ?? sent

export const reasons = [
  '客户退单',
  '物流费太贵',
  '下错单了',
  '没按时交车',
  '价格变动',
  '服务态度差',
  '车况不好',
  '其他',
]

/** The selected reasons for the server, in display order. */
export const reasonsText = (chosen: string[]) => reasons.filter((reason) => chosen.includes(reason)).join(',')
