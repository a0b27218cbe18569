import { type Amount, fixed, numberOf, wanOf } from '@/model/money'
import { type Moment, momentOf, momentOfSeconds, type Stamp } from '../date/moment'
import { entitiesToUtf16 } from '../emoji'

export { formatDate, formatPassTime } from '../date'

/** Yuan in 万, without the unit. */
export const formatMoney = (yuan: Amount): string | 0 => (numberOf(yuan) === 0 ? 0 : fixed(wanOf(yuan)))

/** The size of an amount: views write 直降 or 已降 before it. */
export function formatAllMoney(yuan: Amount, withUnit = false): string | number {
  const size = Math.abs(numberOf(yuan))
  if (size > 9999) return fixed(wanOf(size)) + (withUnit ? '万' : '')
  return withUnit ? `${size}元` : size
}

export const formatThousandMoney = (count: Amount): Amount =>
  numberOf(count) >= 10000 ? `${fixed(wanOf(count))}万` : count

export const positiveNum = (number: Amount): number | undefined => Math.abs(numberOf(number)) || undefined

export const strToEmoji = (text: string | null | undefined): string => entitiesToUtf16(text) ?? ''

// Agreed names, which take milliseconds: for the seconds of a record use `utils/times`.
const momentAs =
  (pattern: string) =>
  (moment: Moment): string =>
    momentOf(moment)?.format(pattern) ?? ''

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
export const formatDay = momentAs('DD')
export const formatMonth = momentAs('MM')
export const formatMonetDayCn = momentAs('M月 D日')
export const formatMonetDayCn2 = momentAs('M月D日')
export const formatYearMonetDayCn = momentAs('YYYY年M月D日')

const AGES: [unit: string, milliseconds: number][] = [
  ['周前', 7 * 86400_000],
  ['天前', 86400_000],
  ['小时前', 3600_000],
  ['分钟前', 60_000],
]

export function formatDateAgo(moment: Moment): string | undefined {
  const elapsed = Date.now() - (momentOf(moment)?.valueOf() ?? Infinity)
  if (elapsed < 0) return undefined
  const months = elapsed / (30 * 86400_000)
  if (months > 12) return `${Math.floor(months / 12)}年前`
  if (months >= 1) return `${Math.floor(months)}月前`
  const [unit, length] = AGES.find(([, length]) => elapsed >= length) ?? []
  return unit && length ? Math.floor(elapsed / length) + unit : '刚刚'
}

/** Minutes only within the hour; beyond it the number counts hours, days and so on. */
export const formatMinutesAgo = (moment: Moment): number =>
  parseInt(momentOf(moment)?.startOf('minute').fromNow() ?? '', 10)

const FORTNIGHT = 14 * 86400

export function timelineFormat(seconds: Stamp): string {
  const moment = momentOfSeconds(seconds)
  if (!moment) return ''
  if (Math.floor(Date.now() / 1000) - moment.unix() > FORTNIGHT) return moment.format('MM-DD')
  return moment.year() === new Date().getFullYear() ? moment.fromNow() : moment.format('YYYY-MM-DD HH:mm')
}

export function formatDateChat(seconds: Stamp): string {
  const moment = momentOfSeconds(seconds)
  return moment?.format(moment.isSame(Date.now(), 'day') ? 'HH:mm' : 'MM-DD HH:mm') ?? ''
}
