import { momentOfSeconds, type Stamp } from './date/moment'
import { formatDateAgo } from './filters'

/** For a form that only one page has. */
export const textAs = (pattern: string) => (seconds: Stamp) => momentOfSeconds(seconds)?.format(pattern) ?? ''

/** The times of records in words. They come in Unix seconds; one that is not set has none. */
export const timeText = textAs('YYYY-MM-DD HH:mm')
export const exactTimeText = textAs('YYYY-MM-DD HH:mm:ss')
export const slashedTimeText = textAs('YYYY/MM/DD HH:mm')
export const dayText = textAs('YYYY-MM-DD')
export const shortTimeText = textAs('MM-DD HH:mm')
export const monthDayText = textAs('MM-DD')
export const clockText = textAs('HH:mm')
export const monthText = textAs('YYYY-MM')

/** A chosen day comes as its midnight on the phone that chose it: read as the nearest one in UTC, it is the same everywhere. */
export const chosenDay = (seconds: Stamp) => momentOfSeconds(seconds)?.add(12, 'hour').toISOString().slice(0, 10) ?? ''
export const chosenMonth = (seconds: Stamp) => chosenDay(seconds).slice(0, 7)

/** Nothing here lies ahead, even if the phone's clock is behind the server's. */
export const agoText = (seconds: number) => formatDateAgo(Math.min(seconds * 1000, Date.now()))
