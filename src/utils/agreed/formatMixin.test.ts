import { expect, test } from 'vitest'
import { formatYearMonth } from './filters'
import { formatMixin } from './formatMixin'

test('formatYearMonth takes seconds here and milliseconds as a filter', () => {
  const moment = new Date('2025-05-09T08:00:00').getTime()
  expect(formatMixin.formatYearMonth(moment / 1000)).toBe('25年05月')
  expect(formatYearMonth(moment)).toBe('2025-05')
  expect(formatMixin.formatYearMonth(0)).toBe('')
})
