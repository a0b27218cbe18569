import { activityOf } from '@/model/activity'
import type { ActivityBody } from '@/model/activityForm'
import { activitySignupOf, activityStatsOf } from '@/model/activityStats'
import { modelOf } from '@/model/carChoice'
import { codeIn } from '@/model/code'
import { recordLike } from '@/model/rows'
import { get, post, put, read, readOne, remove, rowsAt, set, type Query } from '@/utils/call'
import { withEntities } from '@/utils/emoji'

/** Models of a series that can be part of an activity. */
export const activityModels = (query: Query) => rowsAt(modelOf, 'activity/carList', query)

export const activity = (id: number | string) => readOne(activityOf, get('activity/detail', { id }))

export const publishActivity = (body: ActivityBody) => post('activity/store', withEntities(body, 'title', 'rule'))
export const changeActivity = (id: number | string, body: ActivityBody) =>
  put('activity/update', withEntities({ ...body, id }, 'title', 'rule'))

/** These calls name the page size differently. */
const sized = ({ limit, ...query }: Query) => ({ ...query, pageSize: limit })

export const pastActivities = (query: Query) => rowsAt(activityOf, 'activity/previous', sized(query))

const blankPicture = { id: 0, title: '', img_path: '' }
const pictures = (path: string) => (query: Query) =>
  rowsAt((sent) => recordLike(blankPicture, sent), path, sized(query))

/** The platform's templates for activities. */
export const coverMaterials = pictures('activity/materialTransverse')
export const detailMaterials = pictures('activity/materialVertical')
export const ruleMaterials = (query: Query) =>
  rowsAt((sent) => recordLike({ id: 0, content: '' }, sent), 'activity/templateRule', sized(query))

export const storeActivities = (query: Query) => rowsAt(activityOf, 'activity', query)
export const stopActivity = (activityID: number) => set('activity/stopActivity', { activityID })
export const deleteActivity = (activityID: number) => remove('activity/delete', { activityID })

/** QR code that opens the activity for a customer. */
export const activityCode = (id: number) => read(codeIn, get('activity/shareQrcode', { id }, { quiet: true }))

type Shared = 'wechat_share_num' | 'timeline_share_num' | 'download_share_num'
/** Statistics only: runs in the background. */
export const countShare = (activityID: number, action: Shared) =>
  post('activity/activityStatistics', { activityID, action }, { quiet: true })

export const activityStats = (id: string | undefined) =>
  readOne(activityStatsOf, get('activity/stats', { id }), 'detail')
export const activitySignups = (query: Query) => rowsAt(activitySignupOf, 'activity/signupListV2', query)
