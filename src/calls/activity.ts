import { modelOf } from '@/model/carChoice'
import { rowsAt } from '@/utils/call'

/** The models of a series that a store activity can offer. */
export const activityModels = (query: object) => rowsAt(modelOf, 'activity/carList', query)
