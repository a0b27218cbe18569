import { ok, paged, type Area } from '../calls'
import { accountField } from '../common-events'
import type { World } from '../world'
import { changesOf, drawGrades, grades, gradeOf } from './riskManagement/grades'
import { locationOf, pictureOf, tools } from './workbench/tools'

/** Tasks that earn points: tool, name, rule, details, points so far and maximum points. */
const tasks = {
  ability: [
    ['source', '发布车源', '每发布 1 条新车源得 2 分', '车源需通过系统审核，重复发布的车源不计分。', 14, 20],
    ['findCar', '为寻车报价', '每条有效报价得 1 分', '24 小时内撤回的报价不计分。', 10, 10],
    ['customer', '跟进客户', '每天跟进 5 位客户得 1 分', '跟进内容不少于 10 个字。', 11, 30],
    ['businessCircle', '发布生意圈', '每条动态得 1 分', '', 0, 15],
  ],
  trust: [
    ['guarantee', '担保交易', '每完成 1 笔担保交易得 5 分', '以双方确认提车为准。', 35, 50],
    ['shipping', '按时交车', '按约定时间交车得 2 分', '逾期交车每次扣 2 分。', -2, 20],
    ['', '门店认证', '完成企业认证后一次性获得', '由平台审核通过后发放。', 10, 10],
    ['', '平台推荐', '由平台评定', '', 0, 0],
  ],
} as const

type Task = (typeof tasks)[keyof typeof tasks][number]

function taskRow([key, name, tip, desc, total_score, max_score]: Task) {
  const tool = tools.get(key)
  const icon_path = tool ? pictureOf(tool) : '/static/logo.png'
  return { name, icon_path, tip, desc, total_score, max_score, location: tool ? locationOf(tool) : '' }
}

/** Adds points, which the app then announces to the account. */
export function earnPoints(world: World, who: number | string, score: number) {
  const account = world.requireAccount(who)
  account.scoreTip = { identity: 1, score }
  account.month_ability_score += score
  changesOf(world).unshift({
    account_id: account.id,
    identity: { name: '完成任务', is_plus: true },
    score,
    remark: '',
    rating_identity_type: 'ability',
    type_max_score: score,
    create_time: world.now(),
  })
}

export const calls: Area = (app, world) => {
  app.get('riskManagement', () =>
    ok({ list: { ability: tasks.ability.map(taskRow), trust: tasks.trust.map(taskRow) } }),
  )

  drawGrades(world)
  app.get('riskManagement/detail', ({ account }) => {
    const { month_ability_score, month_trust_score } = account
    return ok({
      info: { pool_level_id: gradeOf(world.store(account.shop_id)), month_ability_score, month_trust_score },
      levelList: grades,
    })
  })

  app.get('riskManagement/scoreStatsList', ({ account, query }) => {
    const own = changesOf(world).filter(({ account_id }) => account_id === account.id)
    return ok({ list: paged(own, query) })
  })

  app.post('riskManagement/readTip', ({ account }) => {
    account.scoreTip = null
    return ok()
  })

  world.simulatedEvents.push({
    name: 'earnPoints',
    label: '获得积分',
    fields: [accountField, { name: 'score', label: '积分' }],
    run: (input) => earnPoints(world, input.text('account'), input.number('score')),
  })
}
