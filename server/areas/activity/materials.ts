import { ok, paged, type Area } from '../../calls'
import type { Fields } from '../../fields'
import { activityTexts } from '../../materials'
import { ruleText } from './activities'

const covers = activityTexts.map(({ title, file }, index) => ({
  id: 301 + index,
  title,
  img_path: `/static/sample/covers/${file}`,
}))

const details = activityTexts.map(({ file }, index) => ({
  id: 401 + index,
  img_path: `/static/sample/details/${file}`,
}))

const rules = [
  [
    '活动时间：****年**月**日至****年**月**日。',
    '活动期间到店购买当日特价车型，赠送价值****元礼包一份。',
    '特价车型需在本店同时购买车险。',
    '本活动最终解释权归本店所有。',
  ],
  [
    '到店试驾的客户，每组可领到店礼一份。',
    '试驾请带好驾驶证，驾龄满一年。',
    '试驾当天订车，另享****元优惠。',
    '本活动最终解释权归本店所有。',
  ],
  [
    '旧车到店评估，十五分钟出价。',
    '置换本店新车，补贴****元，直接抵车款。',
    '旧车需手续齐全，无抵押、无违章。',
    '本活动最终解释权归本店所有。',
  ],
  [
    '老客户介绍朋友购车，双方各得保养一次。',
    '被介绍人提车后，礼遇在三天内到账。',
    '介绍人与被介绍人不能为同一人。',
    '本活动最终解释权归本店所有。',
  ],
  [
    '成团人数满三人，每人优惠****元。',
    '团员可选不同车型，优惠相同。',
    '定金****元，未成团全额退回。',
    '本活动最终解释权归本店所有。',
  ],
  [
    '活动期间进店车辆免费检测：空调、刹车、轮胎、电瓶。',
    '检测不收费，不强制维修。',
    '请提前一天电话预约。',
    '本活动最终解释权归本店所有。',
  ],
].map((lines, index) => ({ id: 501 + index, content: ruleText(lines) }))

const page = <Row>(rows: Row[], query: Fields) => paged(rows, query, Math.max(1, query.number('pageSize', 10)))

/** The platform's templates for activities. */
export const calls: Area = (app) => {
  app.get('activity/materialTransverse', ({ query }) => ok(page(covers, query)))
  app.get('activity/materialVertical', ({ query }) => ok(page(details, query)))
  app.get('activity/templateRule', ({ query }) => ok(page(rules, query).data))
}
