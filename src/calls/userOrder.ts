import { orderFrom } from '@/model/order'
import { post, readRows } from '@/utils/call'

/** The orders of a user of the customers' app. */
export const ordersOfUser = ({ userID, ...at }: { userID: number; page: number; limit: number }) =>
  readRows(orderFrom, post('userOrder/userOrderList', { ...at, search: { userID } }))
