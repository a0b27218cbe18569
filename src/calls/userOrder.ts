import { contractFrom } from '@/model/contract'
import type { contractBody } from '@/model/contractForm'
import { collectionFrom, orderFrom } from '@/model/order'
import { recordLike, rowsLike } from '@/model/rows'
import type { newOrder } from '@/model/sale'
import { allAt, get, post, read, readAnyCode, readOne, readRows, rowsAt, set, type Query } from '@/utils/call'
import { isRecord } from '@/utils/record'

/** The account's own orders, or those of its subordinates. */
export const ownOrders = (query: Query) => readRows(orderFrom, post('userOrder/list', query))
export const subordinateOrders = (query: Query) => readRows(orderFrom, post('userOrder/subordinateList', query))

/** Orders of a user of the customers' app. Empty for customers without an account there (0). */
export const ordersOfUser = ({ userID, ...at }: { userID: number; page: number; limit: number }) =>
  readRows(orderFrom, post('userOrder/userOrderList', { ...at, search: { userID: userID || '' } }))

export const userOrder = (id: number | string) => readOne(orderFrom, get('userOrder/info', { id }))

const idOf = (sent: unknown) => recordLike({ id: 0 }, sent)

/** `form` has the same fields if the order needs the boss's approval. */
export const createOrder = (form: ReturnType<typeof newOrder>) => read(idOf, post('userOrder/create', form))

type ContractBody = ReturnType<typeof contractBody>

/** Number of the next contract. An empty one counts as an error. */
export const contractNumber = (type: string) =>
  readAnyCode((sent) => recordLike({ outTradeNo: '' }, sent).outTradeNo || undefined, 'userOrder/contractOutTradeNo', {
    type,
  })
export const contract = (id: number | string) => readOne(contractFrom, get('userOrder/contractInfo', { id }))
export const createContract = (form: ContractBody & { orderID: number; outTradeNo: string }) =>
  post('userOrder/createContract', form)
export const editContract = (form: ContractBody & { id: string; orderID?: number }) =>
  set('userOrder/editContract', form)
export const sendContract = (id: number) => post('userOrder/sendContract', { id })

/** All payments of an order, made or requested. */
export const collections = (id: number) => allAt(collectionFrom, 'userOrder/collectionList', { id })

const blankAttachment = { file_path: '' }
export const orderAttachments = (id: number) =>
  read((sent) => rowsLike(blankAttachment, isRecord(sent) ? sent.data : sent), get('userOrder/attachmentList', { id }))
export const addAttachments = (id: number | string, attachment: string[]) =>
  post('userOrder/addAttachment', { id, attachment })

interface Payment {
  orderID: number
  /** `ONLINE` or `OFFLINE`. */
  payType: number
  payAmount: number | string
  /** Vouchers of an offline payment. */
  attachment: string[]
}
/** Requests a payment from the customer, or records one made offline. Returns its id. */
export const collectDeposit = (payment: Payment) => read(idOf, post('userOrder/depositCollection', payment))
export const collectBalance = (payment: Payment) => post('userOrder/retainageCollection', payment)

export const deliverOrder = (id: number) => set('userOrder/delivery', { id })
export const withdrawOrder = (id: number) => set('userOrder/chargeback', { id })

/** `amount`: the whole rebate, including the coupon's part. */
export const payRebate = (rebate: { amount: number; id: number; couponRecordID: number }) =>
  post('userOrder/commission', rebate)

/** Orders of customers referred by a partner. */
export const referredOrders = (query: Query & { user_id: number | string; keyword: string }) =>
  rowsAt(orderFrom, 'userOrder/partnerRecommendList', query)
