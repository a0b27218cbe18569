import dayjs from 'dayjs'
import { choices, days, panel, useFilter } from '@/components/lists/filter/filter'
import { appointmentStates, dayEnd, dayStart } from '@/model/appointment'

/** What the appointments are narrowed to: a state, and the time at which they were made. */
export function useAppointmentFilter() {
  const opened = dayjs()
  const spans = [
    { name: '今日', value: opened.startOf('day').unix() },
    { name: '近七日', value: opened.subtract(7, 'day').unix() },
    { name: '本月', value: opened.startOf('month').unix() },
  ]
  const fields = {
    span: choices('创建时间', spans, { again: 'clears' }),
    days: days('自定义时间', { apart: true, sent: (start, end) => `${dayStart(start)},${dayEnd(end)}` }),
    status: choices('订单状态', appointmentStates),
  }
  const filter = useFilter({ panel: panel('筛选', fields, { waits: true }) })

  return {
    fields,
    filter,
    question() {
      const { span, days, status } = filter.ask()
      return { status: status || 0, createTime: span ? `${span},${dayjs().endOf('day').unix()}` : days }
    },
  }
}
