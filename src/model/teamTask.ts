/** What becomes of what: 0.25 says that one in four does. */
export const noRates = {
  /** Deals for each visit to the store. */ arrival_to_turnover: 0,
  customer_to_arrival: 0,
  clue_to_customer: 0,
}
export type Rate = keyof typeof noRates
/** A text where it was worked out from counts. */
export type Rates = Record<Rate, number | string>

/** What a month needs: a number where the app has worked it out, its text where somebody typed it. */
export interface Funnel {
  turnover: number | string
  arrival_num: number | string
  customer_num: number | string
  clue_num: number | string
}
export type Step = keyof Funnel

/** From the mouth to the goal. */
export const steps: { name: string; key: Step }[] = [
  { name: '线索', key: 'clue_num' },
  { name: '客户', key: 'customer_num' },
  { name: '到店', key: 'arrival_num' },
  { name: '成交', key: 'turnover' },
]

/** Which rate says how many of one step reach the next. */
const rateOf = {
  arrival_to_turnover: ['turnover', 'arrival_num'],
  customer_to_arrival: ['arrival_num', 'customer_num'],
  clue_to_customer: ['customer_num', 'clue_num'],
} as const satisfies Record<Rate, readonly [Step, Step]>

/** Binary fractions would make 31 of 21 ÷ 0.7. */
const wholeUp = (quotient: number) => Math.ceil(Number(quotient.toFixed(9)))

const isUsable = (rate: number | string) => Number.isFinite(Number(rate)) && Number(rate) > 0

/** From the deals up to the leads, each from the whole number before it. Without a rate a count stays as it is. */
export function brokenDown(funnel: Funnel, rates: Rates): Funnel {
  const counts = { ...funnel }
  for (const rate of ['arrival_to_turnover', 'customer_to_arrival', 'clue_to_customer'] as const) {
    const [reached, from] = rateOf[rate]
    const count = wholeUp(Number(counts[reached]) / Number(rates[rate]))
    if (isUsable(rates[rate]) && Number.isSafeInteger(count)) counts[from] = count
  }
  return counts
}

/** Cut, not rounded, after so many digits; a whole number keeps as many in all. */
function cut(quotient: number, digits: number) {
  const text = String(quotient)
  // What is written with an exponent lies far below the last digit.
  if (text.includes('e')) return '0'
  return text.slice(0, text.includes('.') ? text.indexOf('.') + 1 + digits : digits)
}

/** The rates as the counts now say them. One that would divide by nothing, or be nothing, stays what it was. */
export function ratesFrom(funnel: Funnel, rates: Rates, changed: readonly Rate[], digits: number): Rates {
  const found = { ...rates }
  for (const rate of changed) {
    const [reached, from] = rateOf[rate]
    const value = cut(Number(funnel[reached]) / Number(funnel[from]), digits)
    if (isUsable(value)) found[rate] = value
  }
  return found
}

export const allRates: Rate[] = ['clue_to_customer', 'customer_to_arrival', 'arrival_to_turnover']

/** A task is broken down with the one rate behind its count, the store's rates on both sides of it. */
export const ownRateOf: Record<Step, Rate[]> = {
  turnover: [],
  arrival_num: ['arrival_to_turnover'],
  customer_num: ['customer_to_arrival'],
  clue_num: ['clue_to_customer'],
}
export const ratesAround: Record<Step, Rate[]> = {
  turnover: [],
  arrival_num: ['arrival_to_turnover', 'customer_to_arrival'],
  customer_num: ['customer_to_arrival', 'clue_to_customer'],
  clue_num: ['clue_to_customer'],
}

/** In percent, with one decimal at most. */
export const percentOf = (rate: number | string) =>
  isUsable(rate) ? String(Number((Number(rate) * 100).toFixed(1))) : ''
/** Nothing for what is no rate. */
export function rateFrom(percent: string) {
  const rate = Number((Number(percent) / 100).toFixed(9))
  return isUsable(rate) ? rate : undefined
}

export const blankDetail = {
  turnover: 0,
  arrival_num: 0,
  customer_num: 0,
  clue_num: 0,
  ...noRates,
  /** The store's task of the same month. */
  shop_teamtask_id: 0,
  /** The department's, for somebody of the staff. */
  task_department_id: 0,
  task: { month: 0 },
  account: { name: '', head_image: '' },
  department: { name: '' },
  shop: { name: '', shop_head_image: '' },
}
export type TaskDetail = typeof blankDetail

/** Where a task begins: as it was saved, else with its own rates, else with the store's. */
export function startOf(task: Pick<TaskDetail, Step | Rate>, usual: Rates): { funnel: Funnel; rates: Rates } {
  const own = allRates.some((rate) => task[rate] > 0)
  const rates: Rates = { ...usual }
  if (own) for (const rate of allRates) rates[rate] = task[rate] || usual[rate]
  const { turnover, arrival_num, customer_num, clue_num } = task
  if (arrival_num || customer_num || clue_num) {
    const funnel = { turnover, arrival_num, customer_num, clue_num }
    return { funnel, rates: ratesFrom(funnel, rates, allRates, 4) }
  }
  return { funnel: brokenDown({ turnover, arrival_num: '', customer_num: '', clue_num: '' }, rates), rates }
}

/** Whose target it is. */
export const taskKinds = { company: 0, department: 1, person: 2 } as const

export const blankMonth = {
  year: 0,
  month: 0,
  detail: [{ id: 0, task_type: 0, turnover: 0, department: { id: 0, name: '' }, account: { name: '' } }],
}
export type TaskMonth = typeof blankMonth
export type Task = TaskMonth['detail'][number]

/** The years always rise; within them the months stay as they came. */
export function yearsOf(months: TaskMonth[]) {
  const years = [...new Set(months.map(({ year }) => year))].sort((a, b) => a - b)
  return years.map((year) => ({ year, months: months.filter((month) => month.year === year) }))
}

/** The rows of a month: the company with its departments, or a department with its people. */
export function rowsOf({ detail }: TaskMonth) {
  const main = detail[0]?.task_type === taskKinds.company ? taskKinds.company : taskKinds.department
  return detail.flatMap((task, place) => {
    if (task.task_type !== main && task.task_type !== main + 1) return []
    const names: Record<number, string> = {
      [taskKinds.company]: '全公司',
      [taskKinds.department]: task.department.name || '暂无部门',
      [taskKinds.person]: task.account.name || `员工${place}`,
    }
    return [{ task, name: names[task.task_type] ?? '', isMain: task.task_type === main }]
  })
}

declare module '@/runtime/bus' {
  interface BusEvents {
    /** A task was saved. */
    refreshTaskTeam: undefined
    /** The task of another department or person of the same month. */
    chooseStaffByTask: number
  }
}
