import { writeDate } from './pattern'
import { spanOf } from './spans'

const dayText = (date: Date, dashed = false) => writeDate(date, dashed ? 'yyyy-MM-dd' : 'yyyyMMdd')
const unixSeconds = (date: Date) => date.getTime() / 1000

export const getTodayStartTamp = () => unixSeconds(new Date(new Date().setHours(0, 0, 0, 0)))
export const getTodayEndTamp = () => getTodayStartTamp() + 86400 - 1

export const getThisWeekDayStart = (dashed?: boolean) => dayText(spanOf('week')[0], dashed)
export const getThisWeekDayEnd = (dashed?: boolean) => dayText(spanOf('week')[1], dashed)

export const getThisMonthDayStart = (dashed?: boolean) => dayText(spanOf('month')[0], dashed)
export const getThisMonthDayEnd = (dashed?: boolean) => dayText(spanOf('month')[1], dashed)

/** Midnights of two days in the phone's time zone, as most lists expect them. */
export const midnights = (start: string, end: string) =>
  [start, end].map((day) => unixSeconds(new Date(`${day}T00:00`))).join()
/** Midnights in UTC, for the lists of guaranteed trades. */
export const daysText = (start: string, end: string) => [start, end].map((day) => Date.parse(day) / 1000).join()
