export type Unit = 'week' | 'month' | 'quarter' | 'year'

const monthsIn = { month: 1, quarter: 3, year: 12 }

/**
 * Returns the first and last day of the week, month, quarter or year of a day. `offset` moves by this many units.
 */
export function spanOf(unit: Unit, offset = 0, day = new Date()): [first: Date, last: Date] {
  const [year, month] = [day.getFullYear(), day.getMonth()]
  if (unit === 'week') {
    // A week begins on Monday and ends on Sunday, which is day 0.
    const monday = day.getDate() + 1 - (day.getDay() || 7) + 7 * offset
    return [new Date(year, month, monday), new Date(year, month, monday + 6)]
  }
  const months = monthsIn[unit]
  const first = (Math.floor(month / months) + offset) * months
  return [new Date(year, first, 1), new Date(year, first + months, 0)]
}
