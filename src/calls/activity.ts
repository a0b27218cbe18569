import { activityOf } from '@/model/activity'
import type { ActivityBody } from '@/model/activityForm'
import { modelOf } from '@/model/carChoice'
import { recordLike } from '@/model/rows'
import { get, post, put, readOne, rowsAt, type Query } from '@/utils/call'

/** The models of a series that a store activity can offer. */
export const activityModels = (query: Query) => rowsAt(modelOf, 'activity/carList', query)

export const activity = (id: number | string) => readOne(activityOf, get('activity/detail', { id }))

export const publishActivity = (body: ActivityBody) => post('activity/store', body)
export const changeActivity = (id: number | string, body: ActivityBody) => put('activity/update', { ...body, id })

/** These lists have a word of their own for the length of a page. */
const sized = ({ limit, ...query }: Query) => ({ ...query, pageSize: limit })

/** What the store has offered before. */
export const pastActivities = (query: Query) => rowsAt(activityOf, 'activity/previous', sized(query))

const blankPicture = { id: 0, title: '', img_path: '' }
const pictures = (path: string) => (query: Query) =>
  rowsAt((sent) => recordLike(blankPicture, sent), path, sized(query))

/** What the platform has ready for activities. */
export const coverMaterials = pictures('activity/materialTransverse')
export const detailMaterials = pictures('activity/materialVertical')
export const ruleMaterials = (query: Query) =>
  rowsAt((sent) => recordLike({ id: 0, content: '' }, sent), 'activity/templateRule', sized(query))
