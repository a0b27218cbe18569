import { plus } from '../../../src/model/money'
import { daysOf, type Period } from '../../../src/model/report'
import { rights } from '../../../src/model/rights'
import { writeDate } from '../../../src/utils/date/pattern'
import type { Account } from '../../records'
import { DAY } from '../../sample'
import { dayAt, EAST } from '../../times'
import type { World } from '../../world'
import { subordinatesOf } from '../customer/staff'
import { departmentAt, departmentOf } from '../subAccount/departments'
import { isBoss } from '../subAccount/rules'
import { staffOf } from '../subAccount/staff'
import { reportedActions, type ReportedAction } from './actions'

/** A range in Unix seconds, without its end. */
export interface Span {
  from: number
  until: number
}

const midnight = (day: string) => Date.parse(`${day}T00:00:00Z`) / 1000 - EAST

/** Parses two days, such as 20270101,20270131. Both are included. */
export function spanIn(searchTime: string): Span {
  const [first = '', last = ''] = searchTime.split(',').map((day) => day.replace(/^(\d{4})(\d\d)(\d\d)$/, '$1-$2-$3'))
  const [from, until] = [midnight(first), midnight(last) + DAY]
  return from < until ? { from, until } : { from: 0, until: 0 }
}

export function spanOfPeriod(world: World, period: Period): Span {
  const today = new Date(`${dayAt(world.now()).toISOString().slice(0, 10)}T12:00:00`)
  return spanIn(
    daysOf(period, today)
      .map((day) => writeDate(day, 'yyyyMMdd'))
      .join(),
  )
}

/**
 * The previous period, only as far as the current one has progressed. Otherwise, a new month would always look worse.
 */
export function spanBefore(world: World, period: Period): Span {
  const now = spanOfPeriod(world, period)
  const before = spanOfPeriod(world, { ...period, offset: period.offset - 1 })
  const passed = world.now() - now.from
  return {
    from: before.from,
    until: world.now() < now.until ? Math.min(before.until, before.from + passed) : before.until,
  }
}

/** The work that an employee may see: that of the whole store, or their own and that of their subordinates. */
export function scopeOf(world: World, account: Account, departmentID: number, personID = 0) {
  const seesAll = isBoss(account) || account.auth_ids.includes(rights.manageReports)
  const below = subordinatesOf(world, account)
  const known = staffOf(world, account.shop_id).filter(
    ({ id }) => (seesAll || id === account.id || below.has(id)) && (!personID || id === personID),
  )
  const ids = new Set(known.map(({ id }) => id))
  // The whole store includes its pools and the work of former employees.
  const isWhole = seesAll && !personID
  const all = (type: string): ReportedAction[] =>
    (reportedActions[type]?.(world, account.shop_id) ?? []).filter(
      ({ by, time }) => (isWhole || ids.has(by)) && (!departmentID || departmentAt(world, by, time) === departmentID),
    )
  const during = (type: string, { from, until }: Span) => all(type).filter(({ time }) => time >= from && time < until)

  const staff = known.filter(({ department_id }) => !departmentID || department_id === departmentID)
  /** The work of each employee. Those who have left or changed departments since come last. */
  const byEmployee = (done: ReportedAction[]) =>
    [...new Set([...staff, ...done.flatMap(({ by }) => world.account(by) ?? [])])].map((person) => ({
      id: person.id,
      head_image: person.head_image,
      name: person.name,
      department: person.shop_id === account.shop_id ? departmentOf(world, person) : { name: '已离职' },
      done: done.filter(({ by }) => by === person.id),
    }))
  return { isWhole, staff, all, during, byEmployee }
}

/** Totals by day or by month, until today. */
export function courseOf(
  world: World,
  done: ReportedAction[],
  span: Span,
  step: string,
  worth: (action: ReportedAction) => number = () => 1,
) {
  const nameAt = (time: number) =>
    step === 'month' ? `${dayAt(time).getUTCMonth() + 1}月` : `${dayAt(time).getUTCDate()}日`
  const course: Record<string, number> = {}
  for (let day = span.from; day < Math.min(span.until, world.now() + 1); day += DAY) course[nameAt(day)] = 0
  for (const action of done) {
    const name = nameAt(action.time)
    course[name] = plus(course[name], worth(action))
  }
  return course
}
