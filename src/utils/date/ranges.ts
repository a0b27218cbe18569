import { writeDate } from './pattern'

const dayText = (date: Date, dashed = false) => writeDate(date, dashed ? 'yyyy-MM-dd' : 'yyyyMMdd')
const unixSeconds = (date: Date) => date.getTime() / 1000

/** A day of this month, or of one so many months on; day 0 is the last one of the month before. */
function dayOfMonth(day: number, months = 0): Date {
  const now = new Date()
  return new Date(now.getFullYear(), now.getMonth() + months, day)
}

/** A day of the week that holds today: 1 is its Monday, 7 its Sunday. */
function dayOfWeek(day: number): Date {
  const now = new Date()
  return new Date(now.getFullYear(), now.getMonth(), now.getDate() - (now.getDay() || 7) + day)
}

const monthsIntoQuarter = () => new Date().getMonth() % 3

export const getTodayStartTamp = () => unixSeconds(new Date(new Date().setHours(0, 0, 0, 0)))
export const getTodayEndTamp = () => getTodayStartTamp() + 86400 - 1
export const getThisMonthTimestamp = () => unixSeconds(dayOfMonth(1))

export const getThisWeekDayStart = (dashed?: boolean) => dayText(dayOfWeek(1), dashed)
export const getThisWeekDayEnd = (dashed?: boolean) => dayText(dayOfWeek(7), dashed)
export const getLastWeekDayStart = () => dayText(dayOfWeek(-6))
export const getLastWeekDayEnd = () => dayText(dayOfWeek(0))

export const getThisMonthDayStart = (dashed?: boolean) => dayText(dayOfMonth(1), dashed)
export const getThisMonthDayEnd = (dashed?: boolean) => dayText(dayOfMonth(0, 1), dashed)

export const getThisQuarterDayStart = () => dayText(dayOfMonth(1, -monthsIntoQuarter()))
export const getThisQuarterDayEnd = () => dayText(dayOfMonth(0, 3 - monthsIntoQuarter()))

export const getThisYearDayStart = () => `${new Date().getFullYear()}0101`
export const getThisYearDayEnd = () => `${new Date().getFullYear()}1231`

/** Days as some lists are asked for them: each by its first moment in UTC. */
export const daysText = (start: string, end: string) => [start, end].map((day) => Date.parse(day) / 1000).join()
