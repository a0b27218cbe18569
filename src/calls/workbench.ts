import { recordLike, rowsLike } from '@/model/rows'
import { blankPendingCounts, blankTool, blankToolGroup, type Tool } from '@/model/tool'
import { get, getQuietly, post, read } from '@/utils/call'
import { isRecord } from '@/utils/record'

/** With `quiet`, the page shows errors itself, and an expired session doesn't open the sign-in page. */
export const tools = (quiet: boolean) =>
  read((sent) => rowsLike(blankToolGroup, isRecord(sent) ? sent.menu : []), get('workbench', undefined, { quiet }))

export const recentTools = (quiet: boolean) =>
  read((sent) => rowsLike(blankTool, sent), get('workbench/frequent', undefined, { quiet }))

/** Checks the account's access to a tool, and marks it as read. */
export const openTool = ({ identity, unread }: Tool, quiet: boolean) =>
  post('workbench/inspect', { identity, read_key: unread.key }, { quiet })

export const pendingCounts = () =>
  read((sent) => recordLike(blankPendingCounts, sent), getQuietly('workbench/statistic'))

/** Number of pending items on the workbench, and whether anything is new. */
export const unreadTotal = () => read((sent) => recordLike({ sum: 0, sign: 0 }, sent), get('workbench/unreadTotal'))
