/** Conversion rates as fractions. */
export const noRates = {
  /** Deals per visit to the store. */ arrival_to_turnover: 0,
  customer_to_arrival: 0,
  clue_to_customer: 0,
}
export type Rate = keyof typeof noRates
/** Text if computed from counts. */
export type Rates = Record<Rate, number | string>

/** Targets of a month: numbers if computed, text if typed. */
export interface Funnel {
  turnover: number | string
  arrival_num: number | string
  customer_num: number | string
  clue_num: number | string
}
export type Step = keyof Funnel

/** In the order of the funnel. */
export const steps: { name: string; key: Step }[] = [
  { name: '线索', key: 'clue_num' },
  { name: '客户', key: 'customer_num' },
  { name: '到店', key: 'arrival_num' },
  { name: '成交', key: 'turnover' },
]

/** The steps that each rate connects. */
const stepsOfRate = {
  arrival_to_turnover: ['turnover', 'arrival_num'],
  customer_to_arrival: ['arrival_num', 'customer_num'],
  clue_to_customer: ['customer_num', 'clue_num'],
} as const satisfies Record<Rate, readonly [Step, Step]>

/** Avoids rounding errors: 21 ÷ 0.7 would give 31. */
const wholeUp = (quotient: number) => Math.ceil(Number(quotient.toFixed(9)))

const isUsable = (rate: number | string) => Number.isFinite(Number(rate)) && Number(rate) > 0

/** Computes the counts from deals up to leads, rounding each one up. Without a rate, a count is unchanged. */
export function computeFunnel(funnel: Funnel, rates: Rates): Funnel {
  const counts = { ...funnel }
  for (const rate of ['arrival_to_turnover', 'customer_to_arrival', 'clue_to_customer'] as const) {
    const [reached, from] = stepsOfRate[rate]
    const count = wholeUp(Number(counts[reached]) / Number(rates[rate]))
    if (isUsable(rates[rate]) && Number.isSafeInteger(count)) counts[from] = count
  }
  return counts
}

/** Truncates to `digits` decimals, or a whole number to `digits` characters. */
function cut(quotient: number, digits: number) {
  const text = String(quotient)
  // Numbers with an exponent are far below the last decimal.
  if (text.includes('e')) return '0'
  return text.slice(0, text.includes('.') ? text.indexOf('.') + 1 + digits : digits)
}

/** Computes the changed rates from the counts. Invalid ones and those of 0 are unchanged. */
export function ratesFrom(funnel: Funnel, rates: Rates, changed: readonly Rate[], digits: number): Rates {
  const found = { ...rates }
  for (const rate of changed) {
    const [reached, from] = stepsOfRate[rate]
    const value = cut(Number(funnel[reached]) / Number(funnel[from]), digits)
    if (isUsable(value)) found[rate] = value
  }
  return found
}

export const allRates: Rate[] = ['clue_to_customer', 'customer_to_arrival', 'arrival_to_turnover']

/** In a task, a count changes the rate after it; in the store's settings, those on both sides. */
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

/** In percent, with up to one decimal. */
export const percentOf = (rate: number | string) =>
  isUsable(rate) ? String(Number((Number(rate) * 100).toFixed(1))) : ''
/** Undefined if invalid. */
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
  /** The store's task for the same month. */
  shop_teamtask_id: 0,
  /** The department's task, for an employee. */
  task_department_id: 0,
  task: { month: 0 },
  account: { name: '', head_image: '' },
  department: { name: '' },
  shop: { name: '', shop_head_image: '' },
}
export type TaskDetail = typeof blankDetail

/** Initial values of a task: as saved, else computed from its own rates, else from the store's. */
export function startOf(task: Pick<TaskDetail, Step | Rate>, usual: Rates): { funnel: Funnel; rates: Rates } {
  const own = allRates.some((rate) => task[rate] > 0)
  const rates: Rates = { ...usual }
  if (own) for (const rate of allRates) rates[rate] = task[rate] || usual[rate]
  const { turnover, arrival_num, customer_num, clue_num } = task
  if (arrival_num || customer_num || clue_num) {
    const funnel = { turnover, arrival_num, customer_num, clue_num }
    return { funnel, rates: ratesFrom(funnel, rates, allRates, 4) }
  }
  return { funnel: computeFunnel({ turnover, arrival_num: '', customer_num: '', clue_num: '' }, rates), rates }
}

export const taskKinds = { company: 0, department: 1, person: 2 } as const

export const blankMonth = {
  year: 0,
  month: 0,
  detail: [{ id: 0, task_type: 0, turnover: 0, department: { id: 0, name: '' }, account: { name: '' } }],
}
export type TaskMonth = typeof blankMonth
export type Task = TaskMonth['detail'][number]

/** Years in ascending order, months in the given one. */
export function yearsOf(months: TaskMonth[]) {
  const years = [...new Set(months.map(({ year }) => year))].sort((a, b) => a - b)
  return years.map((year) => ({ year, months: months.filter((month) => month.year === year) }))
}

/** Rows of a month: the company with its departments, or a department with its employees. */
export function rowsOf({ detail }: TaskMonth) {
  const main = detail[0]?.task_type === taskKinds.company ? taskKinds.company : taskKinds.department
  return detail.flatMap((task, index) => {
    if (task.task_type !== main && task.task_type !== main + 1) return []
    const names: Record<number, string> = {
      [taskKinds.company]: '全公司',
      [taskKinds.department]: task.department.name || '暂无部门',
      [taskKinds.person]: task.account.name || `员工${index}`,
    }
    return [{ task, name: names[task.task_type] ?? '', isMain: task.task_type === main }]
  })
}

declare module '@/runtime/bus' {
  interface BusEvents {
    /** A task was saved. */
    refreshTaskTeam: undefined
    /** Another department's or person's task of the same month was selected. */
    chooseStaffByTask: number
  }
}
