import dayjs from 'dayjs'
import { choices, days, panel, useFilter } from '@/components/lists/filter/filter'
import { appointmentStates, dayEnd, dayStart } from '@/model/appointment'

/** Filters appointments by status and by the time when they were made. */
export function useAppointmentFilter() {
  /** Calculated for each request, as the page may stay open for days. */
  const spans = [
    { name: '今日', value: () => dayjs().startOf('day') },
    { name: '近七日', value: () => dayjs().subtract(7, 'day') },
    { name: '本月', value: () => dayjs().startOf('month') },
  ]
  const fields = {
    span: choices('创建时间', spans, { again: 'clears' }),
    days: days('自定义时间', { apart: true, sent: (start, end) => `${dayStart(start)},${dayEnd(end)}` }),
    status: choices('订单状态', appointmentStates),
  }
  const filter = useFilter({ panel: panel('筛选', fields, { needsConfirm: true }) })

  return {
    fields,
    filter,
    params() {
      const { span, days, status } = filter.ask()
      return { status: status || 0, createTime: span ? `${span().unix()},${dayjs().endOf('day').unix()}` : days }
    },
  }
}
