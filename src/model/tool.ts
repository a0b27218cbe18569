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
