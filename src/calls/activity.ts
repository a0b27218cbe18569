import { activityOf } from '@/model/activity'
import type { ActivityBody } from '@/model/activityForm'
import { modelOf } from '@/model/carChoice'
import { get, post, put, readOne, rowsAt, type Query } from '@/utils/call'

/** The models of a series that a store activity can offer. */
export const activityModels = (query: Query) => rowsAt(modelOf, 'activity/carList', query)

export const activity = (id: number | string) => readOne(activityOf, get('activity/detail', { id }))

export const publishActivity = (body: ActivityBody) => post('activity/store', body)
export const changeActivity = (id: number | string, body: ActivityBody) => put('activity/update', { ...body, id })
