import { followFigures, saleFigures } from '../../../src/model/behaviour'
import { fixed } from '../../../src/model/money'
import { behaviourPeriods, stepOf } from '../../../src/model/report'
import { fail, ok, type Area, type SignedCall } from '../../calls'
import type { ReportedAction } from './actions'
import { courseOf, scopeOf, spanBefore, spanOfPeriod } from './scope'

const MAX_RANKS = 10

/** Change in percent, such as 12.5% or -12.5%; empty if there is nothing to compare with. */
const changeOf = (now: number, before: number) => (before > 0 ? `${fixed(((now - before) / before) * 100, 1)}%` : '')

function sharesOf(done: ReportedAction[]) {
  const counts = new Map<string, number>()
  for (const { state } of done) if (state) counts.set(state, (counts.get(state) ?? 0) + 1)
  return [...counts].map(([name, value]) => ({ name, value }))
}

/** The columns of a table: their titles, and which activities they count. */
type Columns = Record<string, [title: string, counts: (action: ReportedAction) => boolean]>

const all = () => true

const figures = [...saleFigures, ...followFigures]

export const calls: Area = (app, world) => {
  function readQuery({ account, query }: SignedCall) {
    const period = behaviourPeriods.find(({ id }) => id === query.number('dateType'))
    const scope = scopeOf(world, account, query.number('departmentID'), query.number('subAccountID'))
    return period && { period, scope, span: spanOfPeriod(world, period), type: query.text('type') }
  }
  const NO_PERIOD = fail('请选择时间')

  app.get('saleReport', (call) => {
    const report = readQuery(call)
    if (!report) return NO_PERIOD
    const countOf = (type: string) => report.scope.during(type, report.span).length
    const countsOf = (figures: { type: string; count: string }[]) =>
      Object.fromEntries(figures.map(({ type, count }) => [count, countOf(type)]))
    return ok({
      brief: countsOf(saleFigures),
      followup: countsOf(followFigures),
      card: {
        card_share_num: countOf('card_share'),
        card_visit_num: countOf('card_visit'),
        card_register_num: countOf('card'),
        card_consult_num: countOf('card_consult'),
      },
    })
  })

  app.get('saleReport/rank', (call) => {
    const report = readQuery(call)
    if (!report) return NO_PERIOD
    const rows = report.scope
      .byEmployee(report.scope.during(report.type, report.span))
      .map(({ done, ...person }) => ({ ...person, stats_num: done.length }))
    return ok(
      rows
        .filter(({ stats_num }) => stats_num > 0)
        .sort((a, b) => b.stats_num - a.stats_num)
        .slice(0, MAX_RANKS),
    )
  })

  app.get('saleReport/detail', (call) => {
    const report = readQuery(call)
    if (!report) return NO_PERIOD
    const { scope, span, period, type } = report
    const [now, before] = [scope.during(type, span), scope.during(type, spanBefore(world, period))]
    const forLeads = (done: ReportedAction[]) => done.filter(({ forLead }) => forLead).length
    const isFollow = type === 'follow'
    /** Follow-ups are counted separately for leads and customers, everything else in one number. */
    const [rest, restBefore] = isFollow
      ? [now.length - forLeads(now), before.length - forLeads(before)]
      : [now.length, before.length]
    const course = courseOf(world, now, span, stepOf(period))
    const name = figures.find((figure) => figure.type === type)?.name ?? '名片线索'
    return ok({
      top: {
        total: scope.all(type).length,
        range_total: forLeads(now),
        range_total_ring_ratio: changeOf(forLeads(now), forLeads(before)),
        range_total2: rest,
        range_total_ring_ratio2: changeOf(rest, restBefore),
      },
      chart: { bottom: Object.keys(course), series: [{ name, data: Object.values(course) }] },
      pie_chart: sharesOf(now),
    })
  })

  app.get('saleReport/statsList', (call) => {
    const report = readQuery(call)
    if (!report) return NO_PERIOD
    const { scope, span, type } = report
    const name = figures.find((figure) => figure.type === type)?.name ?? '名片线索'
    /** Whether a customer who was new in this period has reached a later stage by now. */
    const hasReached = (stage: string) => {
      const customers = new Set(scope.all(stage).map(({ customer }) => customer))
      return ({ customer }: ReportedAction) => customers.has(customer)
    }
    const tables: Record<string, () => Columns> = {
      customer: () => ({
        done: [name, all],
        visit: ['已到店', hasReached('visit')],
        deal: ['已成交', hasReached('deal')],
      }),
      user_order: () => ({ done: [name, all], deal: ['已交车', ({ state }) => state === '已交车'] }),
      follow: () => ({
        lead: ['线索跟进', ({ forLead }) => forLead === true],
        customer: ['客户跟进', ({ forLead }) => !forLead],
        done: ['合计', all],
      }),
    }
    const columns = tables[type]?.() ?? { done: [name, all] }
    const rows = scope.byEmployee(scope.during(type, span)).map(({ name, done: own }) => {
      const counts: Record<string, number> = Object.fromEntries(
        Object.entries(columns).map(([field, [, counted]]) => [field, own.filter(counted).length]),
      )
      const { done = 0, deal = 0 } = counts
      return {
        name,
        ...counts,
        done,
        ...(type === 'customer' && { rate: done ? `${fixed((deal / done) * 100, 1)}%` : '-' }),
      }
    })
    return ok({
      header: {
        name: '姓名',
        ...Object.fromEntries(Object.entries(columns).map(([field, [title]]) => [field, title])),
        ...(type === 'customer' && { rate: '转化率' }),
      },
      data: rows.filter(({ done }) => done > 0).sort((a, b) => b.done - a.done),
    })
  })
}
