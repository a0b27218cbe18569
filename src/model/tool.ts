/** A tool of the workbench that the account may use. */
export const blankTool = {
  title: '',
  icon_path: '',
  /** The server's key. */
  identity: '',
  /** Address of its page, with the query. */
  location: '',
  /** Pending items: a count ("sum") or just a mark for something new ("sign"). */
  unread: { key: '', num: 0, type: '' },
}

export type Tool = typeof blankTool

export const blankToolGroup = { title: '', children: [blankTool] }

export type ToolGroup = typeof blankToolGroup

/** Numbers of pending items for an account. */
export const blankPendingCounts = {
  follow_clue: 0,
  follow_customer: 0,
  /** Pending requests, for the boss and for others. */
  manager_toDoList: 0,
  personal_toDoList: 0,
}

export type PendingCounts = typeof blankPendingCounts

/** Whether quotes, or orders as buyer and as seller, have changed since their list was last opened. */
export const blankSigns = { myPage_xunche_offer: 0, myPage_xunche_carOrder: 0, myPage_resource_carOrder: 0 }
