import { type Moment, momentOf, type Stamp } from '../date/moment'
import { writeDate } from '../date/pattern'
import { spanOf } from '../date/spans'
import { formatDate } from '../date/stamps'

// Use `spanOf` of `utils/date/spans`, and `utils/times`, which takes the seconds of a record.

export const getThisMonthTimestamp = () => spanOf('month')[0].getTime() / 1000
export const getLastWeekDayStart = () => writeDate(spanOf('week', -1)[0], 'yyyyMMdd')
export const getLastWeekDayEnd = () => writeDate(spanOf('week', -1)[1], 'yyyyMMdd')
export const getThisQuarterDayStart = () => writeDate(spanOf('quarter')[0], 'yyyyMMdd')
export const getThisQuarterDayEnd = () => writeDate(spanOf('quarter')[1], 'yyyyMMdd')
export const getThisYearDayStart = () => writeDate(spanOf('year')[0], 'yyyyMMdd')
export const getThisYearDayEnd = () => writeDate(spanOf('year')[1], 'yyyyMMdd')

const SECOND = 1000
const MINUTE = 60 * SECOND
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** Whole minutes, hours or days between two moments; any other unit gives seconds. */
export function getFormatTimeDiff(start: number, end: number, unit?: string): string | 0 {
  const elapsed = end - start
  if (elapsed < 0) return 0
  if (unit === 'minute') return `${Math.floor(elapsed / MINUTE)}分`
  if (unit === 'hour') return `${Math.floor(elapsed / HOUR)}小时`
  if (unit === 'day') return `${Math.floor(elapsed / DAY)}天`
  return `${Math.floor(elapsed / SECOND)}秒`
}

export function dateFormatCN(stamp: Stamp): string | 0 {
  const { length } = String(stamp)
  return length === 13 || length === 10 ? formatDate(stamp, 'yyyy年-MM月-dd日') : 0
}

/** Returns the earlier time if the two are more than five minutes apart, so that a chat shows it. */
export function spaceTime(later: Moment, earlier: Moment): Date | '' {
  const from = momentOf(earlier)
  const to = momentOf(later)
  return from && to && to.diff(from) > 5 * MINUTE ? from.toDate() : ''
}

export const formatDateValue = (value: number): string | number => (value < 10 ? `0${value}` : value)
