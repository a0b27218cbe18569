import dayjs, { type Dayjs } from 'dayjs'
import 'dayjs/locale/zh-cn'
import relativeTime from 'dayjs/plugin/relativeTime'

dayjs.extend(relativeTime)
dayjs.locale('zh-cn')

/** Milliseconds, a date or the text of either. */
export type Moment = number | string | Date | null | undefined

/** Unix seconds or milliseconds as the server sends them. */
export type Stamp = number | string | null | undefined

/**
 * Returns undefined for an unset time, which the server sends as 0, and for an invalid one: neither may appear as a
 * date.
 */
export function momentOf(moment: Moment): Dayjs | undefined {
  if (moment === undefined || Number(moment) === 0) return undefined
  const read = dayjs(typeof moment === 'string' && /^\d{13}$/.test(moment) ? Number(moment) : moment)
  return read.isValid() ? read : undefined
}

export const momentOfSeconds = (seconds: Stamp): Dayjs | undefined => momentOf(Number(seconds) * 1000)

export const momentAs =
  (pattern: string) =>
  (moment: Moment): string =>
    momentOf(moment)?.format(pattern) ?? ''
