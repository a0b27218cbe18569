import { applicationOf } from '@/model/application'
import { rowsAt, type Query } from '@/utils/call'

/** What a store's people have asked of their boss, by status: 0 waits, 1 agreed, -1 refused. */
export const storeRequests = (query: Query) => rowsAt(applicationOf, 'toDoList/managerList', query)

/** What somebody has asked for himself. */
export const ownRequests = (query: Query) => rowsAt(applicationOf, 'toDoList/myList', query)
