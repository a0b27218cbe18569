import { applicationOf } from '@/model/application'
import { rowsAt, type Query } from '@/utils/call'

/** Requests by the store's staff, by status: 0 pending, 1 approved, -1 refused. */
export const storeRequests = (query: Query) => rowsAt(applicationOf, 'toDoList/managerList', query)

export const ownRequests = (query: Query) => rowsAt(applicationOf, 'toDoList/myList', query)
