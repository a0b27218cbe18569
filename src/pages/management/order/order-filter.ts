import { reactive } from 'vue'
import { orderStatuses } from '@/model/order'
import { minus } from '@/model/money'
import type { Asked } from '@/runtime/ui'

/** No chip is marked. */
export const NO_MARK = -1

export const statusChoices = [
  { name: '全部', value: 0 },
  ...orderStatuses.map(({ text }, i) => ({ name: text, value: i + 1 })),
]
export const typeChoices = [
  { name: '全部', value: 0, sent: '' },
  { name: '新车', value: 1, sent: 'new_car' },
]
export const rebateChoices = [
  { name: '全部', value: 0 },
  { name: '待返佣', value: 1 },
  { name: '已返佣', value: 2 },
]

const emptyPanel = {
  type: NO_MARK,
  /** Both as YYYY-MM-DD, and as the server takes them. */
  days: undefined as [start: string, end: string] | undefined,
  createTime: '',
  min: '',
  max: '',
  rebate: NO_MARK,
}

/**
 * What the orders are narrowed to. A status and a rebate never hold together: a rebate is only due once the car is
 * delivered.
 */
export function useOrderFilter() {
  const panel = reactive({ ...emptyPanel })
  const state = reactive({
    /** The marked chip of the states, by its place. */
    status: NO_MARK,
    order: [] as string[],
    search: {
      createTime: '',
      status: '' as number | '' | undefined,
      businessType: '',
      totalAmount: '',
      commissionStatus: '' as number | '',
    },
  })

  return {
    panel,
    state,
    ask: (at: Asked) => ({ ...at, search: { ...state.search }, order: [...state.order] }),

    chooseStatus(place: number) {
      state.status = place
      // All of them: the server takes a missing status for that.
      state.search.status = orderStatuses[place - 1]?.value
      state.search.commissionStatus = ''
      panel.rebate = NO_MARK
    },

    /** Takes over the panel, or says what is wrong in it. */
    confirm(): string | undefined {
      const { min, max, rebate } = panel
      if (min && !max) return '请输入最高金额'
      if (max && minus(max, min) < 0) return '最高金额不能低于最低金额'
      state.search.createTime = panel.createTime
      state.search.businessType = typeChoices[panel.type]?.sent ?? ''
      state.search.totalAmount = max ? `${min || 0},${max}` : ''
      state.search.commissionStatus = rebate > 0 ? rebate : ''
      if (rebate > 0) {
        state.status = NO_MARK
        state.search.status = ''
      }
    },

    reset() {
      Object.assign(panel, emptyPanel)
      Object.assign(state.search, { createTime: '', businessType: '', totalAmount: '', commissionStatus: '' })
    },

    /** Whether the panel narrows the list. */
    get isNarrowed() {
      const { createTime, businessType, totalAmount, commissionStatus } = state.search
      return [createTime, businessType, totalAmount, commissionStatus].some((value) => value !== '')
    },
  }
}

export type OrderFilter = ReturnType<typeof useOrderFilter>
