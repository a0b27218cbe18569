import { modelOf } from '@/model/carChoice'
import { rowsAt, type Query } from '@/utils/call'

/** The models of a series that a store activity can offer. */
export const activityModels = (query: Query) => rowsAt(modelOf, 'activity/carList', query)
