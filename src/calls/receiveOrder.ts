import { config } from '@/config'
import { sendFile, senderQuery } from '@/forms/upload'
import { logStepOf } from '@/model/approvalLog'
import { type AttachmentKind, blankQuota, type changedBody, type orderBody, receiveOrderOf } from '@/model/receiveOrder'
import { recordLike, rowsLike } from '@/model/rows'
import { allAt, get, post, read, readOne, readRows, remove, set, type Query } from '@/utils/call'

/** Cars that the store orders from headquarters. */
export const receiveOrders = (query: Query) => readRows(receiveOrderOf, post('receiveOrder/list', query))

export const receiveOrder = (orderID: number | string) => readOne(receiveOrderOf, get('receiveOrder/info', { orderID }))

/** Orders that wait for the store's confirmation. */
export const unconfirmedOrders = () =>
  read(
    (sent) => rowsLike({ id: 0, customer_name: '' }, sent),
    get('receiveOrder/confirmList', undefined, { quiet: true }),
  )

export const advanceQuota = () =>
  read((sent) => recordLike(blankQuota, sent), get('receiveOrder/advanceAvailableQuota', undefined, { quiet: true }))

export const createReceiveOrder = (body: ReturnType<typeof orderBody>) =>
  read((sent) => recordLike({ id: 0 }, sent), post('receiveOrder/create', body))
export const changeReceiveOrder = (body: ReturnType<typeof changedBody>) => set('receiveOrder/edit', body)
export const confirmReceiveOrder = (orderID: number) => set('receiveOrder/confirmOrder', { orderID })
export const voidReceiveOrder = (orderID: number) => set('receiveOrder/cancelOrder', { orderID })
export const deleteReceiveOrder = (orderID: number) => remove('receiveOrder/delOrder', { orderID })
export const deleteAttachment = (orderID: number, attachmentID: number) =>
  remove('receiveOrder/delAttachment', { orderID, attachmentID })

export const approvalLog = (orderID: number) => allAt(logStepOf, 'receiveOrder/logsList', { orderID })

/** Pictures are uploaded one by one, after the order was created. */
export const sendAttachment = (path: string, fileType: AttachmentKind, orderID: number) =>
  sendFile({
    path,
    name: 'file',
    formData: { type: 'receiveOrder', fileType, orderID: `${orderID}` },
    query: { ...senderQuery(), version: config.APP_VERSION },
    url: 'apishop/receiveOrder/upload',
  })
