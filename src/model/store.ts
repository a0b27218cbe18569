/** Another store, as lists name it. */
export const blankStoreRow = { id: 0, name: '' }

export type StoreRow = typeof blankStoreRow
