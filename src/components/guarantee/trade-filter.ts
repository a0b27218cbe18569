import dayjs from 'dayjs'
import { reactive } from 'vue'
import { daysText } from '@/utils/date'
import type { Asked } from '@/runtime/ui'

/** What the lists of guaranteed trades are narrowed by. Whatever is typed counts with the next question. */
export function useOrderFilter() {
  const today = dayjs().format('YYYY-MM-DD')
  const params = reactive({
    status: '' as number | '',
    pinpai_id: '' as number | '',
    out_trade_no: '',
    createTime: '',
    seller_shop_name: '',
    seller_name: '',
    seller_phone: '',
  })
  let question = { ...params }
  /** Both days count once one of them was chosen. */
  const days = reactive({ start: today, end: today, isSet: false })

  return {
    params,
    days,
    ask({ page, limit }: Asked) {
      // The next page goes on with the same trades, whatever was typed since.
      if (page === 1) question = { ...params }
      const { status, ...others } = question
      return { status, page, limit, ...others }
    },
    /** Says what is wrong with a day. */
    choose(which: 'start' | 'end', day: string): string | undefined {
      const chosen = { ...days, [which]: day }
      if (chosen.start > chosen.end) return '开始时间不能大于结束时间，请重新选择'
      Object.assign(days, chosen, { isSet: true })
    },
    takeDays() {
      if (days.isSet) params.createTime = daysText(days.start, days.end)
    },
  }
}

export type OrderFilter = ReturnType<typeof useOrderFilter>
