import { formatDate } from '@/utils/date/stamps'
import { writeDate } from '@/utils/date/pattern'

export const date = {
  formatDate,
  dateFormat: (milliseconds: number | string, pattern = ''): string => writeDate(Number(milliseconds), pattern),
}
