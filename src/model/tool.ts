/** A tool of the workbench, as the server grants it. */
export const blankTool = {
  title: '',
  icon_path: '',
  /** What the server knows the tool by. */
  identity: '',
  /** The page that it opens, with its query. */
  location: '',
  /** What waits there: a count ("sum") or only something new ("sign"). */
  unread: { key: '', num: 0, type: '' },
}

export type Tool = typeof blankTool

export const blankToolGroup = { title: '', children: [blankTool] }

export type ToolGroup = typeof blankToolGroup

/** What waits for an account to follow up or decide. */
export const blankMatters = {
  follow_clue: 0,
  follow_customer: 0,
  /** Requests that the store's boss decides, and those that reach everybody else. */
  manager_toDoList: 0,
  personal_toDoList: 0,
}

export type Matters = typeof blankMatters

/** Whether offers, or orders of a buyer and of a seller, have changed since their list was last opened. */
export const blankSigns = { myPage_xunche_offer: 0, myPage_xunche_carOrder: 0, myPage_resource_carOrder: 0 }
