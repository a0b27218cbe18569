import { recordLike, rowsLike } from '@/model/rows'
import { blankMatters, blankTool, blankToolGroup, type Tool } from '@/model/tool'
import { get, getQuietly, post, read } from '@/utils/call'
import { isRecord } from '@/utils/record'

/** Where they are `quiet`, the page says itself what is wrong, and an ended session leads nowhere. */
export const tools = (quiet: boolean) =>
  read((sent) => rowsLike(blankToolGroup, isRecord(sent) ? sent.menu : []), get('workbench', undefined, { quiet }))

export const recentTools = (quiet: boolean) =>
  read((sent) => rowsLike(blankTool, sent), get('workbench/frequent', undefined, { quiet }))

/** The server says whether this account may use the tool, and takes its mark away. */
export const openTool = ({ identity, unread }: Tool, quiet: boolean) =>
  post('workbench/inspect', { identity, read_key: unread.key }, { quiet })

export const waitingWork = () => read((sent) => recordLike(blankMatters, sent), getQuietly('workbench/statistic'))

/** A count for what waits on the workbench, and whether something is only new there. */
export const unreadTotal = () => read((sent) => recordLike({ sum: 0, sign: 0 }, sent), get('workbench/unreadTotal'))
