import { recordLike, rowsLike } from '@/model/rows'
import { blankMatters, blankTool, blankToolGroup, type Tool } from '@/model/tool'
import { get, getQuietly, post, read } from '@/utils/call'
import { isRecord } from '@/utils/record'

export const tools = () =>
  read((sent) => rowsLike(blankToolGroup, isRecord(sent) ? sent.menu : []), getQuietly('workbench'))

export const recentTools = () => read((sent) => rowsLike(blankTool, sent), getQuietly('workbench/frequent'))

/** The server says whether this account may use the tool, and takes its mark away. */
export const openTool = ({ identity, unread }: Tool) =>
  post('workbench/inspect', { identity, read_key: unread.key }, { quiet: true })

export const waitingWork = () => read((sent) => recordLike(blankMatters, sent), getQuietly('workbench/statistic'))

/** A count for what waits on the workbench, and whether something is only new there. */
export const unreadTotal = () => read((sent) => recordLike({ sum: 0, sign: 0 }, sent), get('workbench/unreadTotal'))
