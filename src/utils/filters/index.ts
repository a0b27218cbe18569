import { type Amount, fixed, numberOf, wanOf } from '@/model/money'
import { type Moment, momentAs, momentOf, momentOfSeconds, type Stamp } from '../date/moment'

/** Yuan in 万, without the unit. */
export const formatMoney = (yuan: Amount): string | 0 => (numberOf(yuan) === 0 ? 0 : fixed(wanOf(yuan)))

/** Absolute amount: views put 直降 or 已降 before it. */
export function formatAllMoney(yuan: Amount, withUnit = false): string | number {
  const size = Math.abs(numberOf(yuan))
  if (size > 9999) return fixed(wanOf(size)) + (withUnit ? '万' : '')
  return withUnit ? `${size}元` : size
}

export const formatThousandMoney = (count: Amount): Amount =>
  numberOf(count) >= 10000 ? `${fixed(wanOf(count))}万` : count

export const positiveNum = (number: Amount): number | undefined => Math.abs(numberOf(number)) || undefined

/** From milliseconds: for the seconds of a record use `utils/times`. */
export const formatDay = momentAs('DD')
export const formatMonth = momentAs('MM')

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

const FORTNIGHT = 14 * 86400

export function timelineFormat(seconds: Stamp): string {
  // Never in the future, even if the phone's clock is behind the server's.
  const moment = momentOfSeconds(Math.min(Number(seconds), Date.now() / 1000))
  if (!moment) return ''
  if (Math.floor(Date.now() / 1000) - moment.unix() > FORTNIGHT) return moment.format('MM-DD')
  return moment.year() === new Date().getFullYear() ? moment.fromNow() : moment.format('YYYY-MM-DD HH:mm')
}

export function formatDateChat(seconds: Stamp): string {
  const moment = momentOfSeconds(seconds)
  return moment?.format(moment.isSame(Date.now(), 'day') ? 'HH:mm' : 'MM-DD HH:mm') ?? ''
}
