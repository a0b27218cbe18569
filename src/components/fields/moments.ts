import dayjs, { type Dayjs } from 'dayjs'

const units = ['year', 'month', 'day', 'hour', 'minute'] as const
export type Precision = 'month' | 'day' | 'hour' | 'minute'

/** A picked time: text for pages, a timestamp for the server, and the values of the columns. */
export interface PickedDate {
  text: string
  /** Unix seconds. */
  stamp: number
  parts: string[]
}

interface Column {
  value: number
  from: number
  until: number
}

export const partsOf = (time: Dayjs) => [time.year(), time.month() + 1, time.date(), time.hour(), time.minute()]

const highest = (index: number, [year = 0, month = 1]: number[]) =>
  [Infinity, 12, dayjs(new Date(year, month, 0)).date(), 23, 59][index] ?? 0

/**
 * Returns the range of each column, given the values of the others, and its nearest valid value. 31 January becomes
 * 28 February, and the last day ends at the hour of `max`.
 */
export function columnsOf(chosen: number[], to: Precision, min: Dayjs, max: Dayjs): Column[] {
  const [first, last] = [partsOf(min), partsOf(max)]
  const picked: number[] = []
  let atFirst = true
  let atLast = true
  return units.slice(0, units.indexOf(to) + 1).map((_unit, index) => {
    const from = atFirst ? (first[index] ?? 0) : index < 3 ? 1 : 0
    const until = atLast ? (last[index] ?? 0) : highest(index, picked)
    const value = Math.max(from, Math.min(until, chosen[index] ?? from))
    atFirst &&= value === from
    atLast &&= value === until
    picked.push(value)
    return { value, from, until }
  })
}

export const twoDigits = (part: number) => String(part).padStart(2, '0')

/** Parses Unix seconds, or the `text` of a picked time. */
export function timeOf(value: string | number | undefined): Dayjs | undefined {
  if (!value) return undefined
  const time = typeof value === 'number' ? dayjs.unix(value) : dayjs(value.replaceAll('/', '-').replace(' ', 'T'))
  return time.isValid() ? time : undefined
}

export function pickedDate(parts: number[]): PickedDate {
  const [year = 0, month = 1, day = 1, hour = 0, minute = 0] = parts
  const time = dayjs(new Date(year, month - 1, day, hour, minute))
  return {
    text: time.format(parts.length > 3 ? 'YYYY-MM-DD HH:mm' : 'YYYY-MM-DD'),
    stamp: time.unix(),
    parts: parts.map(twoDigits),
  }
}
