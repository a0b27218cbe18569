import { appUserFrom, visitFrom } from '@/model/customerFollow'
import { get, read, rowsAt } from '@/utils/call'

/** A user of the customers' app. */
export const appUser = (userID: number | string) => read(appUserFrom, get('user/info', { userID }))
/** The user's activity. Without `page`, all of it. */
export const visitLog = (query: { userID: number | string; page?: number; limit?: number }) =>
  rowsAt(visitFrom, 'user/visitLogList', query)
