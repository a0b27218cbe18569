import { fixed, plus } from '../../../src/model/money'
import { workPeriods } from '../../../src/model/report'
import { steps, taskKinds, type Step } from '../../../src/model/teamTask'
import { fail, ok, type Area, type SignedCall } from '../../calls'
import type { ReportedAction } from '../saleReport/actions'
import { courseOf, scopeOf, spanIn, spanOfPeriod } from '../saleReport/scope'
import { departmentAt, departmentsOf, NO_DEPARTMENT } from '../subAccount/departments'
import { goalOf, monthAt, taskOf } from '../teamtask'

/** Type of the counted actions, for each step of the sales funnel. */
const counted: Record<Step, string> = {
  clue_num: 'clue',
  customer_num: 'customer',
  arrival_num: 'visit',
  turnover: 'deal',
}

const yuanOf = (deal: ReportedAction) => deal.yuan ?? 0
const yuan = (deals: ReportedAction[]) => plus(...deals.map(yuanOf))

/** Criteria for the ranking: what is counted, and how it is added up. */
const ranked: Record<string, [type: string, sum: (done: ReportedAction[]) => number]> = {
  clue_num: ['clue', ({ length }) => length],
  customer_num: ['customer', ({ length }) => length],
  contract_order_total_amount: ['deal', yuan],
  poster_view_num: ['poster_view', ({ length }) => length],
  partner_num: ['partner', ({ length }) => length],
}

export const calls: Area = (app, world) => {
  const readQuery = ({ account, query }: SignedCall) => ({
    scope: scopeOf(world, account, query.number('departmentID')),
    span: spanIn(query.text('searchTime')),
  })

  app.get('statistics/businessReport', (call) => {
    const { scope, span } = readQuery(call)
    return ok({
      clue_num: scope.during('clue', span).length,
      customer_num: scope.during('customer', span).length,
      partner_num: scope.during('partner', span).length,
      contract_order_num: scope.during('user_order', span).length,
      contract_order_total_amount: yuan(scope.during('deal', span)),
    })
  })

  app.get('statistics/teamWorkChart', ({ account, query }) => {
    const period = workPeriods.find(({ id }) => id === query.number('dateType'))
    if (!period) return fail('请选择时间')
    const department = query.number('departmentID')
    const scope = scopeOf(world, account, department)
    const span = spanOfPeriod(world, period)
    // A viewer who sees only some employees gets their targets instead of the store's.
    const whose = scope.isWhole
      ? [{ kind: department ? taskKinds.department : taskKinds.company, of: department }]
      : scope.staff.map(({ id: of }) => ({ kind: taskKinds.person, of }))
    const count = { year: 12, quarter: 3, month: 1, week: 0 }[period.unit]
    const months = Array.from({ length: count }, (_, further) => monthAt(world, further, span.from))
    const goals = months.flatMap((month) =>
      whose.map(({ kind, of }) => goalOf(world, taskOf(world, account.shop_id, month, kind, of))),
    )
    return ok(
      steps.map(({ name, key }) => ({
        name,
        goal: plus(...goals.map((goal) => goal[key])),
        done: scope.during(counted[key], span).length,
      })),
    )
  })

  /** Sales over time, with one line for each department or employee. */
  const lines = (call: SignedCall, whose: { name: string; deals: ReportedAction[] }[]) =>
    ok(
      whose.map(({ name, deals }) => ({
        name,
        data: courseOf(world, deals, spanIn(call.query.text('searchTime')), call.query.text('type'), yuanOf),
      })),
    )

  // Includes deals outside all departments, such as the boss's: the lines add up to the store's total.
  app.get('statistics/reportDepartmentLineChart', (call) => {
    const { scope, span } = readQuery(call)
    const own = departmentsOf(world).filter(({ shop_id }) => shop_id === call.account.shop_id)
    const deals = scope.during('deal', span)
    const placeOf = ({ by, time }: ReportedAction) => own.find(({ id }) => id === departmentAt(world, by, time))
    const rest = deals.filter((deal) => !placeOf(deal))
    return lines(call, [
      ...own.map((one) => ({ name: one.name, deals: deals.filter((deal) => placeOf(deal) === one) })),
      ...(rest.length > 0 ? [{ name: NO_DEPARTMENT, deals: rest }] : []),
    ])
  })

  app.get('statistics/reportStaffLineChart', (call) => {
    const { scope, span } = readQuery(call)
    return lines(
      call,
      scope.byEmployee(scope.during('deal', span)).map(({ name, done: deals }) => ({ name, deals })),
    )
  })

  app.get('statistics/rankingList', (call) => {
    const { scope, span } = readQuery(call)
    const [type, sum] = ranked[call.query.text('type')] ?? []
    if (!type || !sum) return fail('没有这个排行')
    const deals = scope.during('deal', span)
    const list = scope.byEmployee(scope.during(type, span)).map(({ department, done, ...person }) => ({
      ...person,
      department_name: department?.name ?? '',
      total: sum(done),
    }))
    return ok({
      contract_order_deal_num: deals.length,
      contract_order_total_amount: yuan(deals),
      customer_avg_price: deals.length > 0 ? Number(fixed(yuan(deals) / deals.length)) : 0,
      list: list.sort((a, b) => b.total - a.total),
    })
  })
}
