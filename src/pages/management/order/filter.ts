import { amounts, choices, days, order, panel, useFilter, type Entry } from '@/components/lists/filter/filter'
import { orderStatuses } from '@/model/order'
import {
  getThisMonthDayEnd,
  getThisMonthDayStart,
  getThisWeekDayEnd,
  getThisWeekDayStart,
  midnights,
} from '@/utils/date/ranges'

const entry = (start: string, end: string): Entry<string> => ({ text: `${start},${end}`, value: midnights(start, end) })
const spans = {
  本周: () => entry(getThisWeekDayStart(true), getThisWeekDayEnd(true)),
  本月: () => entry(getThisMonthDayStart(true), getThisMonthDayEnd(true)),
}

// Without a status, the server returns all orders.
const statuses = [{ name: '全部', value: undefined }, ...orderStatuses]
const types = [
  { name: '全部', value: '' },
  { name: '新车', value: 'new_car' },
]
const rebates = [
  { name: '全部', value: '' },
  { name: '待返佣', value: 1 },
  { name: '已返佣', value: 2 },
]

/** Rebates are due only after delivery, so the filters by rebate and by status replace each other. */
export const useOrderFilter = () =>
  useFilter({
    order: order('创建时间', 'create_time'),
    status: choices('订单状态', statuses, { columns: 3, again: 'asks', instead: 'commissionStatus' }),
    more: panel(
      '更多',
      {
        businessType: choices('业务类型', types, { columns: 3, again: 'clears' }),
        createTime: days('创建时间', { spans }),
        totalAmount: amounts('合同金额'),
        commissionStatus: choices('返佣状态', rebates, { columns: 3, again: 'clears', instead: 'status' }),
      },
      { needsConfirm: true },
    ),
  })
