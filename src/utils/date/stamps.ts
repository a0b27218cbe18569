import { type Moment, momentOf, type Stamp } from './moment'
import { writeDate } from './pattern'

// Agreed names: use `utils/times`, which takes the seconds of a record.

const SECOND = 1000
const MINUTE = 60 * SECOND
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** 13 digits are milliseconds, anything else is seconds. */
export function formatDate(stamp: Stamp, pattern = ''): string {
  const isMilliseconds = String(stamp).length === 13
  return writeDate(Number(stamp) * (isMilliseconds ? 1 : SECOND), pattern)
}

/** 10 digits are seconds, anything else is milliseconds. */
export function formatPassTime(stamp: Stamp): string {
  const moment = Number(stamp) * (String(stamp).length === 10 ? SECOND : 1)
  if (!moment) return ''
  const elapsed = Math.floor(Date.now() / SECOND) * SECOND - moment
  if (elapsed >= DAY) return writeDate(moment, 'yyyy年MM月dd日 hh:mm')
  if (elapsed >= HOUR) return `${Math.floor(elapsed / HOUR)}小时前`
  if (elapsed >= MINUTE) return `${Math.floor(elapsed / MINUTE)}分钟前`
  return '刚刚'
}

/** Whole minutes, hours or days between two moments; any other unit gives seconds. */
export function getFormatTimeDiff(start: number, end: number, unit?: string): string | 0 {
  const elapsed = end - start
  if (elapsed < 0) return 0
  if (unit === 'minute') return `${Math.floor(elapsed / MINUTE)}分`
  if (unit === 'hour') return `${Math.floor(elapsed / HOUR)}小时`
  if (unit === 'day') return `${Math.floor(elapsed / DAY)}天`
  return `${Math.floor(elapsed / SECOND)}秒`
}

/** The moment so many days ago; 10 characters of it are Unix seconds. */
export function getCycleTimestamp(_unused: unknown, days: number, characters: number): string {
  return String(Date.now() - days * DAY).slice(0, characters)
}

export function dateFormatCN(stamp: Stamp): string | 0 {
  const { length } = String(stamp)
  return length === 13 || length === 10 ? formatDate(stamp, 'yyyy年-MM月-dd日') : 0
}

/** The earlier moment when more than five minutes lie between the two, so that a chat shows its time. */
export function spaceTime(later: Moment, earlier: Moment): Date | '' {
  const from = momentOf(earlier)
  const to = momentOf(later)
  return from && to && to.diff(from) > 5 * MINUTE ? from.toDate() : ''
}

export const formatDateValue = (value: number): string | number => (value < 10 ? `0${value}` : value)
