export interface FilterMenu {
  title: string
  /** The field to sort by, or the name of the host's slot with the panel. */
  key: string
  /** A sort switch, or a tab that drops a panel. */
  type: 'orderly' | 'cut'
}

export type SortOrder = '' | 'asc' | 'desc'
