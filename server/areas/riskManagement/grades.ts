import { phoneOf } from '../../people'
import type { Store } from '../../records'
import { HOUR } from '../../sample'
import { defineState } from '../../state'
import type { World } from '../../world'

interface Change {
  account_id: number
  identity: { name: string; is_plus: boolean }
  score: number
  remark: string
  rating_identity_type: 'ability' | 'trust'
  type_max_score: number
  create_time: number
}

const from = (ability: number, trust: number) => ({
  ability: { symbol: '≥', score: ability },
  trust: { symbol: '≥', score: trust },
})

const benefits = (...lines: string[]) => `<ol>${lines.map((line) => `<li>${line}</li>`).join('')}</ol>`

const GOLD = 3

export const grades = [
  { id: 1, name: '铜牌', level_type_text: '督导店', desc: '', conditions: from(40, 50), tips: '您已超过该等级' },
  {
    id: 2,
    name: '银牌',
    level_type_text: '督导店',
    desc: benefits('车源优先展示 3 天', '每月 2 次免费物流报价'),
    conditions: from(60, 70),
    tips: '您已超过该等级',
  },
  {
    id: GOLD,
    name: '金牌',
    level_type_text: '督导店',
    desc: benefits('车源优先展示 7 天', '担保交易服务费 9 折', '每月 5 次免费物流报价', '风控专员一对一服务'),
    conditions: from(80, 85),
    tips: '',
  },
  {
    id: 4,
    name: '钻石',
    level_type_text: '示范店',
    desc: benefits('车源优先展示 15 天', '担保交易服务费 8 折', '总部垫资优先批复'),
    conditions: null,
    tips: '保持金牌等级 3 个月即可申请',
  },
].map((grade) => ({ ...grade, img_path: `/uploads/grades/${grade.id}.svg` }))

/** Only stores that the platform runs, directly or jointly, have a grade. */
export const gradeOf = (store: Store | undefined) => (store?.shop_nature ? GOLD : 0)

/** Creates the background of each grade's card. */
export function drawGrades(world: World) {
  for (const [index, [light, dark]] of [
    ['#f6e3d6', '#e6c3ab'],
    ['#eef2f5', '#d3dbe2'],
    ['#fff1dc', '#f7d7a4'],
    ['#e6f1fc', '#bcd9f5'],
  ].entries()) {
    const content = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 303 148" preserveAspectRatio="xMidYMid slice"><linearGradient id="a" x2="1" y2="1"><stop stop-color="${light}"/><stop offset="1" stop-color="${dark}"/></linearGradient><path fill="url(#a)" d="M0 0h303v148H0z"/><g fill="#fff" opacity=".3"><circle cx="270" cy="130" r="70"/><circle cx="270" cy="130" r="44"/></g></svg>`
    world.uploads.set(`grades/${index + 1}.svg`, { type: 'image/svg+xml', content })
  }
}

/** They add up to the monthly scores of the sample boss. */
const changes = [
  ['trust', '担保交易', true, 35, 50, '本月完成 7 笔担保交易'],
  ['ability', '发布车源', true, 14, 20, ''],
  ['ability', '报价超时', false, -3, 10, '寻车报价后 24 小时内未回复客户'],
  ['trust', '按时交车', true, -2, 20, '1 笔订单逾期交车'],
  ['ability', '跟进客户', true, 11, 30, ''],
  ['trust', '客户好评', true, 30, 30, ''],
  ['ability', '为寻车报价', true, 10, 10, '10 条有效报价'],
  ['trust', '及时回复客户', true, 11, 20, ''],
  ['ability', '月度销量达标', true, 54, 60, '销量目标完成 90%'],
  ['trust', '完善门店资料', true, 8, 8, '营业执照已通过审核'],
  ['trust', '门店认证', true, 10, 10, ''],
] as const

export const changesOf = defineState((world): Change[] =>
  changes.map(([rating_identity_type, name, is_plus, score, type_max_score, remark], index) => ({
    account_id: world.requireAccount(phoneOf.boss).id,
    identity: { name, is_plus },
    score,
    remark,
    rating_identity_type,
    type_max_score,
    create_time: world.now() - (index * 31 + 5) * HOUR,
  })),
)
