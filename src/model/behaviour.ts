/** A sales activity that reports count. */
export interface Figure {
  name: string
  type: string
  /** Key in the report's counts. */
  count: string
  /** Name of the counted items, for labels. */
  tip: string
  /** Title of the details table; empty if there is none. */
  table: string
  total: string
}

const figuresOf = (...rows: [name: string, type: string, count: string, tip: string, table: string, total: string][]) =>
  rows.map(([name, type, count, tip, table, total]): Figure => ({ name, type, count, tip, table, total }))

export const saleFigures = figuresOf(
  ['新增线索', 'clue', 'clue_num', '线索', '', '线索总量'],
  ['新增客户', 'customer', 'customer_num', '客户', '客户转化分析', '客户总量'],
  ['新增订单', 'user_order', 'user_order_num', '订单', '订单数量', '订单总量'],
  ['新增合伙人', 'partner', 'partner_num', '合伙人', '合伙人次数', '邀请合伙人次数'],
  ['发布客户圈', 'customer_circle', 'gongzuoquan_num', '客户圈', '客户圈数量', '客户圈总量'],
  ['发布寻车', 'car_search', 'xunche_num', '寻车', '寻车数量', '寻车总量'],
  ['发布活动', 'activity', 'activity_num', '活动', '门店活动数量', '门店活动总量'],
  ['车型推荐', 'recommend_car', 'recommend_car_num', '车型推荐', '车型推荐数量', '车型推荐总量'],
)

export const followFigures = figuresOf(
  ['写跟进次数', 'follow', 'follow_num', '跟进', '跟进详情', '跟进总人次'],
  ['打电话次数', 'follow_call', 'follow_call_num', '打电话', '打电话次数', '打电话总数'],
  ['联系合伙人', 'follow_partner', 'follow_partner_num', '联系', '联系详情', '合伙人总量'],
)

/** Results of business cards. Their details form a single figure. */
export const cardCounts = {
  card_share_num: '分享次数',
  card_visit_num: '浏览次数',
  card_register_num: '用户注册',
  card_consult_num: '咨询人数',
}
const cardFigure = figuresOf(['名片', 'card', '', '名片线索', '表格统计', '名片线索量'])

/** Reports by type, with the figures that share a details page. */
export const reportTypes = {
  sale: { title: '销售简报', figures: saleFigures },
  follow: { title: '跟进统计', figures: followFigures },
  card: { title: '名片简报', figures: cardFigure },
}
export type ReportType = keyof typeof reportTypes
export const reportTypeOf = (name: unknown): ReportType => (name === 'follow' || name === 'card' ? name : 'sale')

/** The two lines of a ranking's tab. */
export const tabLines = ({ name }: Figure) => [name.slice(0, 2), name.slice(2)]

/** Shows 0 as "-". */
export const countText = (count: number | string | undefined) => (Number(count) ? String(count) : '-')
