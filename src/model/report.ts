import { writeDate } from '../utils/date/pattern'
import { spanOf, type Unit } from '../utils/date/spans'

export interface Period {
  /** The server's id. The two types of reports use different ones. */
  id: number
  name: string
  unit: Unit
  offset: number
}

const periodsOf = (...periods: [name: string, unit: Unit, offset?: number][]): Period[] =>
  periods.map(([name, unit, offset = 0], index) => ({ id: index + 1, name, unit, offset }))

/** Periods of the performance report and its ranking. */
export const workPeriods = periodsOf(
  ['今年', 'year'],
  ['本季度', 'quarter'],
  ['本月', 'month'],
  ['本周', 'week'],
  ['上周', 'week', -1],
)
export const THIS_WEEK = 4

/** Periods of the sales staff report. */
export const behaviourPeriods = periodsOf(
  ['本周', 'week'],
  ['上周', 'week', -1],
  ['本月', 'month'],
  ['上月', 'month', -1],
  ['本季度', 'quarter'],
  ['上季度', 'quarter', -1],
  ['本年', 'year'],
  ['上年', 'year', -1],
)

export const daysOf = ({ unit, offset }: Period, today?: Date) => spanOf(unit, offset, today)
export const searchTimeOf = (period: Period, today?: Date) =>
  daysOf(period, today)
    .map((day) => writeDate(day, 'yyyyMMdd'))
    .join()

/** Goals are set for whole months. */
export const showsGoals = ({ unit }: Period) => unit !== 'week'
export const stepOf = ({ unit }: Period) => (unit === 'year' || unit === 'quarter' ? 'month' : 'daily')

/** The user's target, stored on the phone; empty if not set. */
export const targetFrom = (stored: unknown) => (Number(stored) > 0 ? String(stored) : '')

/** Progress towards a target in percent; undefined without one. */
export function reachedOf(done: number, target: string) {
  const goal = Number(target)
  if (!(goal > 0)) return
  const percent = (done / goal) * 100
  return { percent, text: done === 0 ? '0%' : `${percent.toFixed(1)}%` }
}

export interface SalesStage {
  name: string
  goal: number
  done: number
}

/** Lengths in half pixels, on a screen 375 pixels wide. */
const FULL_LENGTH = 514
const MAX_LENGTH = 590

/**
 * Bars of the sales stages. The first goal fills the chart and sets the scale. Each bar has a background (`whole`) and
 * a foreground (`part`): usually the goal and what was reached, the other way round if the goal was exceeded.
 */
export function barsOf(stages: SalesStage[], withGoals: boolean) {
  const scale = Math.max(1, Math.ceil((withGoals ? (stages[0]?.goal ?? 0) : 0) / FULL_LENGTH))
  const lengthOf = (count: number) => Math.ceil(count / scale)
  return stages.map((stage, index) => {
    const done = lengthOf(stage.done)
    if (!withGoals || !stage.goal)
      return { ...stage, whole: FULL_LENGTH, part: Math.min(done, FULL_LENGTH), isBeyond: false }
    const goal = index === 0 ? FULL_LENGTH : lengthOf(stage.goal)
    const isBeyond = done > goal
    return { ...stage, whole: isBeyond ? Math.min(done, MAX_LENGTH) : goal, part: isBeyond ? goal : done, isBeyond }
  })
}

/** Percentages of the first total. */
export const shareOfLeader = (totals: number[]) =>
  totals.map((total, index) => (index === 0 ? 100 : totals[0] ? (total / totals[0]) * 100 : 0))

/** A line of a chart, with its values by label. */
export interface Line {
  name: string
  data: Record<string, number>
}

/** Converts lines to the format of the charts. */
export const chartOf = (lines: Line[]) => ({
  names: Object.keys(lines[0]?.data ?? {}),
  series: lines.map(({ name, data }) => ({ name, data: Object.values(data).map(Number) })),
})

/** Splits 5184000 into groups of three digits. Decimals stay as they are. */
export const groupsOf = (amount: number | string) => {
  const [whole = '', part] = String(amount || 0).split('.')
  return { groups: whole.split(/(?=(?:\d{3})+$)/), part: part ? `.${part}` : '' }
}
