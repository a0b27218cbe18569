export interface FilterMenu {
  title: string
  /** The field to sort by, or the name of the host's slot with the panel. */
  key: string
  /** A sort switch, a tab that drops a panel, or one that only tells its host. */
  type: 'orderly' | 'cut' | 'page'
  /** A sort switch that always sorts: this way at first, then a tap turns it. */
  start?: OrderStart
}

export type SortOrder = '' | 'asc' | 'desc'
export type OrderStart = Exclude<SortOrder, ''>
