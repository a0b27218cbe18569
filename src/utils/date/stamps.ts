import type { Stamp } from './moment'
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

/** Returns the time this many days ago. The first 10 characters are Unix seconds. */
export function getCycleTimestamp(_unused: unknown, days: number, characters: number): string {
  return String(Date.now() - days * DAY).slice(0, characters)
}
