import { writeDate } from '@/utils/date/pattern'
import { formatDate } from '@/utils/date/stamps'

export const date = {
  formatDate,
  dateFormat: (milliseconds: number | string, pattern = ''): string => writeDate(Number(milliseconds), pattern),
}
