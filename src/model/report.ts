import { writeDate } from '../utils/date/pattern'
import { spanOf, type Unit } from '../utils/date/spans'

export interface Period {
  /** As the server is asked with it; the two kinds of reports count them differently. */
  id: number
  name: string
  unit: Unit
  further: number
}

const periodsOf = (...periods: [name: string, unit: Unit, further?: number][]): Period[] =>
  periods.map(([name, unit, further = 0], place) => ({ id: place + 1, name, unit, further }))

/** What the performance report and its ranking look back on. */
export const workPeriods = periodsOf(
  ['今年', 'year'],
  ['本季度', 'quarter'],
  ['本月', 'month'],
  ['本周', 'week'],
  ['上周', 'week', -1],
)
export const THIS_WEEK = 4

/** What the report on the sales staff looks back on. */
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

export const daysOf = ({ unit, further }: Period, today?: Date) => spanOf(unit, further, today)
export const searchTimeOf = (period: Period, today?: Date) =>
  daysOf(period, today)
    .map((day) => writeDate(day, 'yyyyMMdd'))
    .join()

/** Tasks are set for whole months. */
export const showsGoals = ({ unit }: Period) => unit !== 'week'
export const stepOf = ({ unit }: Period) => (unit === 'year' || unit === 'quarter' ? 'month' : 'daily')

/** What somebody wants to reach, kept on the phone; nothing until he has said so. */
export const targetFrom = (stored: unknown) => (Number(stored) > 0 ? String(stored) : '')

/** How far a target is reached, for a ring; nothing can be said about one of 0. */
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

/** Half a pixel each on a screen of 375. */
const FULL = 514
const BEYOND = 590

/**
 * The bars of sales stages in one scale: the first goal fills the chart. `whole` lies below and `part` over it; of a
 * stage beyond its goal the whole is what was reached, and the part its goal. Without a goal there is none to pass.
 */
export function barsOf(stages: SalesStage[], withGoals: boolean) {
  const scale = Math.max(1, Math.ceil((withGoals ? (stages[0]?.goal ?? 0) : 0) / FULL))
  const lengthOf = (count: number) => Math.ceil(count / scale)
  return stages.map((stage, place) => {
    const done = lengthOf(stage.done)
    if (!withGoals || !stage.goal) return { ...stage, whole: FULL, part: Math.min(done, FULL), isBeyond: false }
    const goal = place === 0 ? FULL : lengthOf(stage.goal)
    const isBeyond = done > goal
    return { ...stage, whole: isBeyond ? Math.min(done, BEYOND) : goal, part: isBeyond ? goal : done, isBeyond }
  })
}

/** In percent of the leader, who is always full. */
export const shareOfLeader = (totals: number[]) =>
  totals.map((total, place) => (place === 0 ? 100 : totals[0] ? (total / totals[0]) * 100 : 0))

/** One line of a chart: its counts by the names below it. */
export interface Line {
  name: string
  data: Record<string, number>
}

/** As a chart takes them. */
export const chartOf = (lines: Line[]) => ({
  names: Object.keys(lines[0]?.data ?? {}),
  series: lines.map(({ name, data }) => ({ name, data: Object.values(data).map(Number) })),
})

/** 5184000 in groups, for the eye, and otherwise as it was sent. */
export const groupsOf = (amount: number | string) => {
  const [whole = '', part] = String(amount || 0).split('.')
  return { groups: whole.split(/(?=(?:\d{3})+$)/), part: part ? `.${part}` : '' }
}
