import { recordLike, rowsLike } from '@/model/rows'
import { blankMatters, blankTool, blankToolGroup, type Tool } from '@/model/tool'
import { get, getQuietly, post, read, type How } from '@/utils/call'
import { isRecord } from '@/utils/record'

const natively: How = { quiet: true }

export const tools = (how = natively) =>
  read((sent) => rowsLike(blankToolGroup, isRecord(sent) ? sent.menu : []), get('workbench', undefined, how))

export const recentTools = (how = natively) =>
  read((sent) => rowsLike(blankTool, sent), get('workbench/frequent', undefined, how))

/** The server says whether this account may use the tool, and takes its mark away. */
export const openTool = ({ identity, unread }: Tool, how = natively) =>
  post('workbench/inspect', { identity, read_key: unread.key }, how)

export const waitingWork = () => read((sent) => recordLike(blankMatters, sent), getQuietly('workbench/statistic'))

/** A count for what waits on the workbench, and whether something is only new there. */
export const unreadTotal = () => read((sent) => recordLike({ sum: 0, sign: 0 }, sent), get('workbench/unreadTotal'))
