import { isBang } from '@/runtime/device/system'
import { pushPage } from '@/runtime/pages'
import { type Moment, momentOf, momentOfSeconds, type Stamp } from '../date/moment'
import { entitiesToUtf16 } from '../emoji'
import { formatAllMoney, formatDateChat, timelineFormat } from '../filters'
import { formatMonthDay, formatYaerMonthDayHourMinute } from './filters'

/**
 * Functions that a page takes over as a whole, to format amounts and times and to open pages. Use `utils/filters` and
 * `utils/times`.
 */
export const formatMixin = {
  jumpTo: (url: string): void => void pushPage(url),
  is_bang: isBang,
  formatAllMoney,
  formatMonthDay,
  /** From seconds and with Chinese units, unlike the filter of this name. */
  formatYearMonth: (seconds: Stamp): string => momentOfSeconds(seconds)?.format('YY年MM月') ?? '',
  formatYaerMonthDayHourMinute,
  formatRelativeTime: (moment: Moment): string => momentOf(moment)?.fromNow() ?? '',
  formatYear: (moment: Moment): string => momentOf(moment)?.format('YYYY') ?? '',
  timelineFormat,
  entitiesToUtf16,
  formatDateChat,
}
