import { fixed, plus } from '../../../src/model/money'
import { workPeriods } from '../../../src/model/report'
import { ok, refuse, type Area, type SignedCall } from '../../calls'
import { courseOf, scopeOf, spanIn, spanOfPeriod } from '../saleReport/scope'
import type { Deed } from '../saleReport/deeds'
import { departmentOf, departmentsOf, NO_DEPARTMENT } from '../subAccount/departments'

/** The way of a deal, and how many of each a salesperson is to reach in a month. */
const stages = [
  ['线索', 'clue', 20],
  ['客户', 'customer', 12],
  ['到店', 'visit', 6],
  ['订单', 'deal', 2],
] as const

const yuanOf = (deal: Deed) => deal.yuan ?? 0
const yuan = (deals: Deed[]) => plus(...deals.map(yuanOf))

/** What staff are ranked by. */
const ranked: Record<string, [type: string, sum: (done: Deed[]) => number]> = {
  clue_num: ['clue', ({ length }) => length],
  customer_num: ['customer', ({ length }) => length],
  contract_order_total_amount: ['deal', yuan],
  poster_view_num: ['poster_view', ({ length }) => length],
  partner_num: ['partner', ({ length }) => length],
}

/** Reports on the work of a store, counted from the records that its lists show. */
export const calls: Area = (app, world) => {
  const asked = ({ account, query }: SignedCall) => ({
    scope: scopeOf(world, account, query.number('departmentID')),
    span: spanIn(query.text('searchTime')),
  })

  app.get('statistics/businessReport', (call) => {
    const { scope, span } = asked(call)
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
    if (!period) return refuse('请选择时间')
    const scope = scopeOf(world, account, query.number('departmentID'))
    const months = { year: 12, quarter: 3, month: 1, week: 0 }[period.unit]
    const span = spanOfPeriod(world, period)
    return ok(
      stages.map(([name, type, each]) => ({
        name,
        goal: each * months * scope.staff.length,
        done: scope.during(type, span).length,
      })),
    )
  })

  /** The money of all deals, for each of those who made them. */
  const lines = (call: SignedCall, whose: { name: string; deals: Deed[] }[]) =>
    ok(
      whose.map(({ name, deals }) => ({
        name,
        data: courseOf(world, deals, spanIn(call.query.text('searchTime')), call.query.text('type'), yuanOf),
      })),
    )

  // Together they are what the store has sold: the boss and who has left are in no department.
  app.get('statistics/reportDepartmentLineChart', (call) => {
    const { scope, span } = asked(call)
    const own = departmentsOf(world).filter(({ shop_id }) => shop_id === call.account.shop_id)
    const deals = scope.during('deal', span)
    const placeOf = ({ by }: Deed) => own.find(({ id }) => id === world.account(by)?.department_id)
    const rest = deals.filter((deal) => !placeOf(deal))
    return lines(call, [
      ...own.map((one) => ({ name: one.name, deals: deals.filter((deal) => placeOf(deal) === one) })),
      ...(rest.length > 0 ? [{ name: NO_DEPARTMENT, deals: rest }] : []),
    ])
  })

  app.get('statistics/reportStaffLineChart', (call) => {
    const { scope, span } = asked(call)
    const deals = scope.during('deal', span)
    return lines(
      call,
      scope.staff.map(({ id, name }) => ({ name, deals: deals.filter(({ by }) => by === id) })),
    )
  })

  app.get('statistics/rankingList', (call) => {
    const { scope, span } = asked(call)
    const [type, sum] = ranked[call.query.text('type')] ?? []
    if (!type || !sum) return refuse('没有这个排行')
    const deals = scope.during('deal', span)
    const done = scope.during(type, span)
    const list = scope.staff.map((person) => ({
      id: person.id,
      head_image: person.head_image,
      name: person.name,
      department_name: departmentOf(world, person)?.name ?? '',
      total: sum(done.filter(({ by }) => by === person.id)),
    }))
    return ok({
      contract_order_deal_num: deals.length,
      contract_order_total_amount: yuan(deals),
      customer_avg_price: deals.length > 0 ? Number(fixed(yuan(deals) / deals.length)) : 0,
      list: list.sort((a, b) => b.total - a.total),
    })
  })
}
