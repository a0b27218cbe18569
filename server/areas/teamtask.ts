import { rights } from '../../src/model/rights'
import { noRates, startOf, taskKinds, type Rates } from '../../src/model/teamTask'
import { fail, ok, type Area, type SignedCall } from '../calls'
import type { Account } from '../records'
import { defineState } from '../state'
import { dayAt } from '../times'
import type { World } from '../world'
import { departmentsOf } from './subAccount/departments'
import { positionOf } from './subAccount/positions'
import { isBoss } from './subAccount/rules'
import { staffOf } from './subAccount/staff'

/** Monthly targets of the store, a department or an employee. */
interface Task {
  id: number
  shop_id: number
  year: number
  month: number
  task_type: number
  /** Id of the department or employee; 0 for the store. */
  of: number
  turnover: number
  arrival_num: number
  customer_num: number
  clue_num: number
}

export const tasksOf = defineState((): Task[] => [])
/** Conversion rates by store, if the store has changed them. */
export const ratesOf = defineState(() => new Map<number, Rates>())
const usualRates: Rates = { arrival_to_turnover: 0.3, customer_to_arrival: 0.5, clue_to_customer: 0.25 }
const ratesIn = (world: World, shop_id: number) => ratesOf(world).get(shop_id) ?? usualRates

/** The last two months, this one and the next. */
const MONTHS = [-2, -1, 0, 1]
const counts = ['turnover', 'arrival_num', 'customer_num', 'clue_num'] as const
const mayChange = (account: Account) => isBoss(account) || account.auth_ids.includes(rights.manageReports)
const NOT_ALLOWED = '您没有设置团队任务的权限'

const people = (world: World, shop_id: number, department: number) =>
  staffOf(world, shop_id).filter(({ department_id }) => department_id === department)
const departments = (world: World, shop_id: number) => departmentsOf(world).filter((one) => one.shop_id === shop_id)

interface Month {
  year: number
  month: number
}
/** The month of the given time, or one `further` months later. */
export function monthAt(world: World, further = 0, time = world.now()): Month {
  const day = dayAt(time)
  const first = new Date(Date.UTC(day.getUTCFullYear(), day.getUTCMonth() + further))
  return { year: first.getUTCFullYear(), month: first.getUTCMonth() + 1 }
}
const monthNumber = ({ year, month }: Month) => year * 12 + month
const openedIn = (world: World, shop_id: number) => monthNumber(monthAt(world, 0, world.store(shop_id)?.createtime))

/** Sample targets end with the month in which the world was created. */
const lastSampleOf = defineState((world) => monthAt(world))

/** Returns a task, creating it on first access: staff and departments change. */
export function taskOf(world: World, shop_id: number, { year, month }: Month, task_type: number, of = 0): Task {
  const tasks = tasksOf(world)
  const known = tasks.find(
    (task) =>
      task.shop_id === shop_id &&
      task.year === year &&
      task.month === month &&
      task.task_type === task_type &&
      task.of === of,
  )
  if (known) return known
  const number = monthNumber({ year, month })
  const isSample = number > openedIn(world, shop_id) && number <= monthNumber(lastSampleOf(world))
  const staff: Record<number, number> = {
    [taskKinds.company]: staffOf(world, shop_id).length,
    [taskKinds.department]: people(world, shop_id, of).length,
  }
  const task: Task = {
    id: world.newId(),
    shop_id,
    year,
    month,
    task_type,
    of,
    turnover: isSample ? 2 * (staff[task_type] ?? 1) : 0,
    arrival_num: 0,
    customer_num: 0,
    clue_num: 0,
  }
  tasks.push(task)
  return task
}

/** Targets of a task for each step: as saved, or computed with the store's conversion rates. */
export const goalOf = (world: World, task: Task) =>
  startOf({ ...noRates, ...task }, ratesIn(world, task.shop_id)).funnel

function record(world: World, task: Task) {
  const person = task.task_type === taskKinds.person ? world.account(task.of) : undefined
  const department = departments(world, task.shop_id).find(
    ({ id }) => id === (task.task_type === taskKinds.department ? task.of : person?.department_id),
  )
  return {
    ...task,
    department: department ? { id: department.id, name: department.name } : null,
    account: person ? { name: person.name, head_image: person.head_image, position: positionOf(person) } : null,
  }
}

export const calls: Area = (app, world) => {
  const tasks = tasksOf(world)
  const taskIn = ({ account }: SignedCall, id: number) =>
    tasks.find((task) => task.id === id && task.shop_id === account.shop_id)

  app.get('teamtask', ({ account: { shop_id }, query }) => {
    const chosen = query.number('department_id')
    const sign = query.number('turnoverOrder') === 1 ? -1 : 1
    const months = MONTHS.map((further) => monthAt(world, further))
    const list = months
      .filter((month) => monthNumber(month) >= openedIn(world, shop_id))
      .map((month) => {
        const below = chosen
          ? people(world, shop_id, chosen).map(({ id }) => taskOf(world, shop_id, month, taskKinds.person, id))
          : departments(world, shop_id).map(({ id }) => taskOf(world, shop_id, month, taskKinds.department, id))
        below.sort((a, b) => sign * (a.turnover - b.turnover))
        const top = taskOf(world, shop_id, month, chosen ? taskKinds.department : taskKinds.company, chosen)
        return { ...month, detail: [top, ...below].map((task) => record(world, task)) }
      })
    return ok({ list: query.number('dateOrder') === 1 ? list.reverse() : list })
  })

  app.get('teamtask/detail', (call) => {
    const task = taskIn(call, call.query.number('id'))
    if (!task) return fail('该任务不存在')
    const { shop_id } = task
    const store = world.store(shop_id)
    const { department, account } = record(world, task)
    return ok({
      ...task,
      ...noRates,
      shop_teamtask_id: taskOf(world, shop_id, task, taskKinds.company).id,
      task_department_id: department ? taskOf(world, shop_id, task, taskKinds.department, department.id).id : 0,
      task: { month: task.month },
      account,
      department,
      shop: store && { name: store.name, shop_head_image: store.shop_head_image },
    })
  })

  app.post('teamtask/turnover', (call) => {
    const task = taskIn(call, call.query.number('id'))
    const turnover = call.query.number('turnover')
    if (!mayChange(call.account)) return fail(NOT_ALLOWED)
    if (!task) return fail('该任务不存在')
    if (!Number.isInteger(turnover) || turnover <= 0) return fail('请输入正确的成交量')
    task.turnover = turnover
    return ok(null, '设置成功')
  })

  app.put('teamtask/update', (call) => {
    const task = taskIn(call, call.body.number('id'))
    if (!mayChange(call.account)) return fail(NOT_ALLOWED)
    if (!task) return fail('该任务不存在')
    const sent = counts.map((key) => call.body.number(key, -1))
    if (sent.some((count) => !Number.isInteger(count) || count < 0)) return fail('请输入正确的数量')
    counts.forEach((key, index) => (task[key] = sent[index] ?? 0))
    return ok(null, '保存成功')
  })

  app.get('teamtask/departmentList', (call) => {
    const whole = taskIn(call, call.query.number('shop_teamtask_id'))
    if (!whole) return fail('该任务不存在')
    const { shop_id } = whole
    const own = departments(world, shop_id).map(({ id }) => taskOf(world, shop_id, whole, taskKinds.department, id))
    return ok({ data: own.map((task) => record(world, task)) })
  })

  app.get('teamtask/departmentAccountList', (call) => {
    const department = taskIn(call, call.query.number('task_department_id'))
    if (!department) return fail('该任务不存在')
    const { shop_id, of } = department
    const own = people(world, shop_id, of).map(({ id }) => taskOf(world, shop_id, department, taskKinds.person, id))
    return ok({ data: own.map((task) => record(world, task)) })
  })

  app.get('teamtask/getDefaultConversionRate', ({ account }) => ok(ratesIn(world, account.shop_id)))

  app.post('teamtask/conversionRate', ({ account, body }) => {
    if (!mayChange(account)) return fail('您没有设置转换率的权限')
    const rates: Rates = {
      arrival_to_turnover: body.number('arrival_to_turnover'),
      customer_to_arrival: body.number('customer_to_arrival'),
      clue_to_customer: body.number('clue_to_customer'),
    }
    if (Object.values(rates).some((rate) => Number(rate) <= 0)) return fail('请输入正确的转换率')
    ratesOf(world).set(account.shop_id, rates)
    return ok(null, '保存成功')
  })
}
