import { appUserFrom, visitFrom } from '@/model/customerFollow'
import { get, read, rowsAt } from '@/utils/call'

/** Users of the customers' app. */
export const appUser = (userID: number | string) => read(appUserFrom, get('user/info', { userID }))
/** What one of them did there. Without a page all of it comes. */
export const visitLog = (query: { userID: number | string; page?: number; limit?: number }) =>
  rowsAt(visitFrom, 'user/visitLogList', query)
