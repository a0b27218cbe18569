import { ENDED, RUNNING } from '../../../src/model/activity'
import { fail, ok, paged, type Area } from '../../calls'
import { codePicture } from '../../codes'
import { DAY } from '../../sample'
import type { World } from '../../world'
import { modelOf } from '../car/models'
import { registerTransferable } from '../subAccount/transfers'
import { appUsersOf } from '../user'
import { activitiesOf, activityFor, activityRow, statusOf, type Activity } from './activities'
import { mayPublish } from './publishing'
import { signUpsOf, type SignUp } from './signUps'

const NOT_FOUND = '活动不存在或已被删除'
/** Saving a poster to the phone doesn't count as a share. */
const shareActions = ['wechat_share_num', 'timeline_share_num']

/** Days in China (UTC+8). */
const dayNumber = (seconds: number) => Math.floor((seconds + 8 * 3600) / DAY)
const dayName = (day: number) => new Date(day * DAY * 1000).toISOString().slice(5, 10)

/** Distributes a total unevenly over a number of days. */
function spread(total: number, days: number) {
  const until = (day: number) => Math.round((total * (day + 0.3 * Math.sin(day * 2))) / days)
  return Array.from({ length: days }, (_, day) => (day === days - 1 ? total : until(day + 1)) - until(day))
}

const signUpsFor = (world: World, { id }: Activity) => signUpsOf(world).filter(({ activity_id }) => activity_id === id)

function trend(world: World, activity: Activity, signUps: SignUp[]) {
  const first = dayNumber(Math.min(activity.start_time, world.now()))
  const days = dayNumber(Math.min(world.now(), activity.end_time)) - first + 1
  const signUpCounts = Array.from(
    { length: days },
    (_, index) => signUps.filter(({ create_time }) => dayNumber(create_time) === first + index).length,
  )
  return {
    bottom: signUpCounts.map((_, index) => dayName(first + index)),
    series: [
      { name: '详情浏览量', data: spread(activity.view_count, days) },
      { name: '转发总数', data: spread(activity.share_count, days) },
      { name: '报名人数', data: signUpCounts },
    ],
  }
}

function signUpRow(world: World, signUp: SignUp) {
  const user = appUsersOf(world).find(({ id }) => id === signUp.user_id)
  const model = modelOf(signUp.carxing_id)
  return {
    ...signUp,
    username: user?.username,
    user: user && { avatar_image: user.avatar_image, phone: user.phone },
    carxing: model ? { fullname: model.fullname, price: model.price } : null,
    subAccount: { name: world.account(signUp.sub_account_id)?.name ?? '' },
  }
}

export const calls: Area = (app, world) => {
  registerTransferable(world, { rows: () => activitiesOf(world), owner: 'sub_account_id' })

  app.get('activity', ({ account, query }) => {
    const rows = activitiesOf(world)
      .filter(({ shop_id }) => shop_id === account.shop_id)
      .filter((activity) => !query.text('status') || statusOf(world, activity) === query.number('status'))
    const { data, total } = paged(rows, query)
    return ok({ data: data.map((activity) => activityRow(world, activity)), total })
  })

  app.post('activity/stopActivity', ({ account, body }) => {
    const activity = activityFor(world, account, body.number('activityID'))
    if (!activity) return fail(NOT_FOUND)
    if (!mayPublish(account)) return fail('您没有终止活动的权限')
    if (statusOf(world, activity) !== RUNNING) return fail('活动不在进行中')
    activity.isStopped = true
    return ok(null, '终止成功')
  })

  app.delete('activity/delete', ({ account, query }) => {
    const activity = activityFor(world, account, query.number('activityID'))
    if (!activity) return fail(NOT_FOUND)
    if (!mayPublish(account)) return fail('您没有删除活动的权限')
    if (statusOf(world, activity) === RUNNING) return fail('活动进行中，请先终止')
    const all = activitiesOf(world)
    all.splice(all.indexOf(activity), 1)
    return ok(null, '删除成功')
  })

  app.get('activity/shareQrcode', ({ account, query }) => {
    const activity = activityFor(world, account, query.number('id'))
    if (!activity || statusOf(world, activity) === ENDED) return fail('活动已结束')
    return ok({ qrcode_path: codePicture(world, `activity-${activity.id}`, `沐弗车商门店活动：${activity.id}`) })
  })

  app.post('activity/activityStatistics', ({ account, body }) => {
    const activity = activityFor(world, account, body.number('activityID'))
    if (!activity) return fail(NOT_FOUND)
    if (shareActions.includes(body.text('action'))) activity.share_count++
    return ok()
  })

  app.get('activity/stats', ({ account, query }) => {
    const activity = activityFor(world, account, query.number('id'))
    if (!activity) return fail(NOT_FOUND)
    const signUps = signUpsFor(world, activity)
    return ok({
      detail: { ...activityRow(world, activity), signup_count: signUps.length },
      chartData: { list: trend(world, activity, signUps) },
    })
  })

  app.get('activity/signupListV2', ({ account, query }) => {
    const activity = activityFor(world, account, query.number('id'))
    if (!activity) return fail(NOT_FOUND)
    const { data, total } = paged(signUpsFor(world, activity), query)
    return ok({ data: data.map((signUp) => signUpRow(world, signUp)), total })
  })
}
