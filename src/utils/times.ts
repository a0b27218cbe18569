import { momentOfSeconds, type Stamp } from './date/moment'
import { formatDateAgo } from './filters'

/** For formats that only one page needs. */
export const textAs = (pattern: string) => (seconds: Stamp) => momentOfSeconds(seconds)?.format(pattern) ?? ''

/** Formats for the times of records, which are in Unix seconds. An unset time gives an empty text. */
export const timeText = textAs('YYYY-MM-DD HH:mm')
export const exactTimeText = textAs('YYYY-MM-DD HH:mm:ss')
export const slashedTimeText = textAs('YYYY/MM/DD HH:mm')
export const dayText = textAs('YYYY-MM-DD')
export const shortTimeText = textAs('MM-DD HH:mm')
export const monthDayText = textAs('MM-DD')
export const clockText = textAs('HH:mm')
export const monthText = textAs('YYYY-MM')

/**
 * A chosen day is stored as midnight on the phone that chose it. Rounded to the nearest midnight in UTC, it is the
 * same day everywhere.
 */
export const chosenDay = (seconds: Stamp) => momentOfSeconds(seconds)?.add(12, 'hour').toISOString().slice(0, 10) ?? ''
export const chosenMonth = (seconds: Stamp) => chosenDay(seconds).slice(0, 7)

/** Never in the future, even if the phone's clock is behind the server's. */
export const agoText = (seconds: number) => formatDateAgo(Math.min(seconds * 1000, Date.now()))
