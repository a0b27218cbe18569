import { formatDate } from '@/utils/date'
import { writeDate } from '@/utils/date/pattern'

export const date = {
  formatDate,
  dateFormat: (milliseconds: number | string, pattern = ''): string => writeDate(Number(milliseconds), pattern),
}
