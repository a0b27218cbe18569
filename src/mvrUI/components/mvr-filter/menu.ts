export interface FilterMenu {
  title: string
  /** The field to sort by, or the slot that contains the panel. */
  key: string
  /** `orderly` sorts; `cut` opens a panel; `page` only emits `menuItemClick`. */
  type: 'orderly' | 'cut' | 'page'
  /** Initial order. With it, the tab always sorts, and taps only reverse the order. */
  start?: OrderStart
}

export type SortOrder = '' | 'asc' | 'desc'
export type OrderStart = Exclude<SortOrder, ''>
