import type { LogStep } from '../../../src/model/approvalLog'
import {
  AWAITS_CONFIRMATION,
  AWAITS_STORE,
  FINISHED,
  REVIEWED_BY_HEADQUARTERS,
  VOIDED,
  type AttachmentKind,
} from '../../../src/model/receiveOrder'
import { phoneOf } from '../../people'
import { DAY, HOUR, nth } from '../../sample'
import { defineState } from '../../state'
import { dayOf } from '../../times'
import type { World } from '../../world'
import { interiors, paints } from '../car/looks'
import { modelAt } from '../car/models'
import { displacementOf, seatsOf } from '../car/parameters'
import { papers } from '../userOrder/papers'

export interface HeadOrder {
  id: number
  out_trade_no: string
  status: number
  shop_id: number
  sub_account_id: number
  create_time: number
  update_time: number
  receive_time: number
  customer_name: string
  pinpai_id: number
  pinpai_name: string
  chexi_id: number
  chexi_name: string
  carxing_id: number | ''
  carxing_name: string
  carxing_appearance: string
  carxing_interior: string
  carxing_guide_price: string
  carxing_seats_num: string
  carxing_displacement: string
  is_advance: number
  advance_type: string
  advance_amount: string
  is_loan: number
  loan_approved_quota: string
  is_manufacturer_finance: number
  invoice_price: string
  quotation_amount: string
  freight: string
  attachment: { id: number; type: AttachmentKind; file_path: string }[]
  log: LogStep[]
}

export const tradeNumber = (time: number, id: number) =>
  `SD${dayOf(time).slice(2).replaceAll('-', '')}${String(id).padStart(4, '0').slice(-4)}`

export const yuan = (amount: number) => amount.toFixed(2)

type Step = Pick<LogStep, 'display_name' | 'state'> & Partial<LogStep>

export const step = (world: World, given: Step): LogStep => ({
  id: world.newId(),
  action_name: '',
  approval: -1,
  participant_name: '',
  participant_profile_photo_url: '',
  item_comment: '',
  finish_time: 0,
  ...given,
})

export const applied = (world: World, time: number) =>
  step(world, { display_name: '店总申请', state: 2, action_name: 'Submit', approval: 1, finish_time: time })

const checked = (world: World, time: number) =>
  step(world, {
    display_name: '订单初审',
    state: 2,
    action_name: 'Submit',
    approval: 1,
    participant_name: '唐若溪',
    participant_profile_photo_url: '/static/sample/faces/song.png',
    finish_time: time,
  })

/** The last step of the review, pending by default. */
export const decision = (world: World, given: Partial<LogStep> = {}) =>
  step(world, { display_name: '财务审核', state: 0, participant_name: '何文舟', ...given })

const buyers = [
  '孙佳宁',
  '赵启明',
  '曹明辉',
  '孟书宁',
  '周雨桐',
  '孔诗涵',
  '褚佳宁',
  '沈亦然',
  '陶景初',
  '施若云',
  '白书砚',
  '杜思远',
]
const states = [
  AWAITS_CONFIRMATION,
  AWAITS_STORE,
  REVIEWED_BY_HEADQUARTERS,
  AWAITS_CONFIRMATION,
  FINISHED,
  VOIDED,
  AWAITS_STORE,
  FINISHED,
]

/** Cars that stores order from headquarters, newest first. */
export const headOrdersOf = defineState((world): HeadOrder[] => {
  const boss = world.requireAccount(phoneOf.boss)
  const staff = [boss, world.requireAccount(phoneOf.manager)]
  const { contract, receipt } = papers(world)

  return buyers.map((customer_name, index) => {
    const id = world.newId()
    const status = nth(states, index)
    const author = nth(staff, index >> 2)
    const create_time = world.now() - (index * 3 + 1) * DAY - (index % 5) * HOUR
    const update_time = create_time + 20 * HOUR
    const model = modelAt(index * 7)
    const is_loan = index % 3 === 1 ? 1 : 0
    const is_advance = index % 2 === 0 ? 1 : 0
    const isAnswered = status === AWAITS_CONFIRMATION || status === FINISHED
    const picture = (type: AttachmentKind, file_path: string) => ({ id: world.newId(), type, file_path })
    const verdict =
      status === AWAITS_STORE
        ? {
            state: 2,
            action_name: 'Reject',
            approval: 0,
            item_comment: '定金凭证看不清，请重新上传',
            finish_time: update_time,
          }
        : isAnswered
          ? { state: 2, action_name: 'Submit', approval: 1, finish_time: update_time }
          : {}
    return {
      id,
      out_trade_no: tradeNumber(create_time, id),
      status,
      shop_id: boss.shop_id,
      sub_account_id: author.id,
      create_time,
      update_time,
      receive_time: create_time,
      customer_name,
      pinpai_id: model.brand.id,
      pinpai_name: model.brand.name,
      chexi_id: model.chexi_id,
      chexi_name: model.chexi,
      carxing_id: model.id,
      carxing_name: model.fullname,
      carxing_appearance: nth(paints, index)[0],
      carxing_interior: nth(interiors, index),
      carxing_guide_price: yuan(model.price),
      carxing_seats_num: `${seatsOf(model)}`,
      carxing_displacement: `${displacementOf(model)}`,
      is_advance,
      advance_type: index % 4 === 0 ? 'self' : 'control',
      advance_amount: yuan(isAnswered && is_advance ? 60000 : 0),
      is_loan,
      loan_approved_quota: yuan(is_loan ? Math.round(model.price * 0.007) * 100 : 0),
      is_manufacturer_finance: 0,
      invoice_price: yuan(model.price - 6800),
      quotation_amount: yuan(isAnswered ? model.price - 9800 : 0),
      freight: yuan(isAnswered ? 1200 : 0),
      attachment: [
        picture('idCardFront', '/static/common/bg_zheng.png'),
        picture('idCardReverse', '/static/common/bg_gh.png'),
        ...(is_loan ? [picture('loanObligations', contract)] : []),
        picture('purchaseContract', contract),
        picture('platformDeposit', receipt),
      ],
      log: [decision(world, verdict), checked(world, create_time + 3 * HOUR), applied(world, create_time)],
    }
  })
})
