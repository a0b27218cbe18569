import type { Side, TradeStep } from '@/model/guarantee'
import type { TradeForm } from '@/model/guaranteeForm'
import { guaranteeOrderOf } from '@/model/guaranteeOrder'
import { recordLike } from '@/model/rows'
import { get, post, read, readOne, rowsAt, type Query } from '@/utils/call'

export const guaranteeOrder = (id = '') => readOne(guaranteeOrderOf, get('guarantee/guaranteeDetail', { id }))

/** The own store's orders as buyer or seller. */
export const guaranteeOrders = (side: Side, { status, page, limit, ...search }: Query) =>
  rowsAt(guaranteeOrderOf, side === 'buyer' ? 'guarantee/getBuyCarList' : 'guarantee/sellCarList', {
    status,
    page,
    limit,
    ...search,
  })

export const startTrade = (form: TradeForm) =>
  read((sent) => recordLike({ id: 0 }, sent), post('guarantee/create', form))

export interface Deposit {
  orderID: number | string
  /** The employee's request that this payment approves. */
  applyID?: number
  payMoney: number | string
}

/** Returns the order data for the phone's payment app. */
export const payDeposit = ({ orderID, applyID, payMoney }: Deposit, payType: number) =>
  post('guarantee/payment', { orderID, ...(applyID && { applyID }), payType, payMoney })

const step = (name: TradeStep, body: Record<string, string | number>) => post(`guarantee/${name}`, body)

export const cancelTrade = (orderID = '') => step('buyerCancel', { orderID })
export const askDepositBack = (orderID = '', reason: string, remark: string) =>
  step('buyerApplyRefund', { orderID, reason, remark })
export const confirmPickUp = (id = '') => step('confirmPickupCar', { id })
export const rateTrade = (id = '', grade: number, content: string) => step('comment', { id, grade, content })
export const signTrade = (order_danbao_id = '', seller_remark: string) =>
  step('sign', { order_danbao_id, seller_remark })
export const refuseTrade = (orderID = '', remark: string) => step('sellerRefuse', { orderID, remark })
