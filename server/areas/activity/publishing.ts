import { ENDED, RUNNING } from '../../../src/model/activity'
import { may } from '../../../src/model/rights'
import { fail, ok, paged, type Area } from '../../calls'
import { Fields } from '../../fields'
import type { Account } from '../../records'
import type { World } from '../../world'
import { modelOf } from '../car/models'
import { isBoss } from '../subAccount/rules'
import { activitiesOf, activityFor, activityRow, statusOf } from './activities'

const LONGEST_TITLE = 20

const needed = {
  title: '请输入活动主题',
  start_time: '请选择开始时间',
  end_time: '请选择结束时间',
  rule: '请输入活动规则',
  show_picture: '请上传封面图',
}

/** Also required for changing, ending and deleting activities. */
export const mayPublish = (account: Account) =>
  isBoss(account) || may({ JauthIDS: account.auth_ids }, 'publishActivities')

/** Returns the form's data, or an error message. */
function readForm(world: World, body: Fields) {
  const error = body.missing(needed)
  if (error) return error
  if (body.text('title').length > LONGEST_TITLE) return '活动标题长度不能超出20'
  const pictures = body.texts('detail_picture')
  if (pictures.length === 0) return '请上传详情图'
  if (body.number('end_time') <= body.number('start_time')) return '结束时间要大于开始时间'
  if (body.number('end_time') <= world.now()) return '结束时间要大于当前时间'
  const cars = body.list('cars').map((car) => new Fields(car))
  if (!cars.every((car) => modelOf(car.number('carxing_id')) && car.number('marketing_price') > 0))
    return '活动车型有误'
  return {
    ...body.textFields(['title', 'rule', 'show_picture']),
    gallery: pictures.map((img_path) => ({ id: world.newId(), img_path })),
    carModel: cars.map((car) => ({
      id: world.newId(),
      carxing_id: car.number('carxing_id'),
      marketing_price: car.number('marketing_price'),
      margin_price: car.number('margin_price'),
    })),
    start_time: body.number('start_time'),
    end_time: body.number('end_time'),
  }
}

export const calls: Area = (app, world) => {
  app.get('activity/detail', ({ account, query }) => {
    const activity = activityFor(world, account, query.number('id'))
    return activity ? ok(activityRow(world, activity)) : fail('活动不存在或已被删除')
  })

  app.post('activity/store', ({ account, body }) => {
    if (!mayPublish(account)) return fail('您没有发布活动的权限')
    const offer = readForm(world, body)
    if (typeof offer === 'string') return fail(offer)
    const id = world.newId()
    activitiesOf(world).unshift({
      id,
      ...offer,
      shop_id: account.shop_id,
      sub_account_id: account.id,
      create_time: world.now(),
      isStopped: false,
      expose_count: 0,
      click_count: 0,
      view_count: 0,
      share_count: 0,
    })
    return ok({ id }, '发布成功')
  })

  app.put('activity/update', ({ account, body }) => {
    const activity = activityFor(world, account, body.number('id'))
    if (!activity) return fail('活动不存在或已被删除')
    if (!mayPublish(account)) return fail('您没有发布活动的权限')
    const status = statusOf(world, activity)
    if (status === ENDED) return fail('活动已结束，不能再修改')
    const offer = readForm(world, body)
    if (typeof offer === 'string') return fail(offer)
    const isMoved = offer.start_time !== activity.start_time || offer.end_time !== activity.end_time
    if (status === RUNNING && isMoved) return fail('进行中无法修改时间')
    Object.assign(activity, offer)
    return ok(null, '编辑成功')
  })

  app.get('activity/previous', ({ account, query }) => {
    const own = activitiesOf(world).filter(({ shop_id }) => shop_id === account.shop_id)
    const { data, total } = paged(own, query, Math.max(1, query.number('pageSize', 10)))
    return ok({ data: data.map((activity) => activityRow(world, activity)), total })
  })
}
