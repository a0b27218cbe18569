import { type Moment, momentAs, momentOf } from '../date/moment'

export { JuncodeUtf16 as strToEmoji } from './tools'

// From milliseconds. Use `utils/times`, which takes the seconds of a record.

export const formatYaerMonthDayHourMinute = momentAs('YYYY-MM-DD HH:mm')
export const formatYaerMonthDayHourMinute2 = momentAs('YYYY/MM/DD HH:mm')
export const formatYaerMonthDayHourMinute3 = momentAs('YY/MM/DD HH:mm')
export const formatYearMonthDay = momentAs('YYYY-MM-DD')
export const formatYearMonthDay2 = momentAs('YYYY/MM/DD')
export const formatYearMonthDay3 = momentAs('YYYY.MM.DD')
export const formatYearMonth = momentAs('YYYY-MM')
export const formatMonthDay = momentAs('MM-DD')
export const formatMonthDay2 = momentAs('MM/DD')
export const formatHourMinute = momentAs('HH:mm')
export const formatMonetDayCn = momentAs('M月 D日')
export const formatMonetDayCn2 = momentAs('M月D日')
export const formatYearMonetDayCn = momentAs('YYYY年M月D日')

/** Returns minutes within the last hour. Beyond that, it returns the number of hours, days and so on. */
export const formatMinutesAgo = (moment: Moment): number =>
  parseInt(momentOf(moment)?.startOf('minute').fromNow() ?? '', 10)
