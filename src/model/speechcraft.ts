import { recordLike } from './rows'
import type { Named } from './staff'

const blankLine = { id: 0, title: '', brief: '', content: '' }

/** A prepared text for talking to customers. */
export type ScriptLine = typeof blankLine

export const blankScriptGroup = { id: 0, name: '', script: [blankLine] }

export type ScriptGroup = typeof blankScriptGroup

export const blankScript = { ...blankLine, group_id: 0, groupName: '' }

export type Script = typeof blankScript
export const scriptFrom = (sent: unknown): Script => recordLike(blankScript, sent)

/** In the order of the tabs. The server's ids start at 1. */
export const scriptKinds = ['模板话术', '企业话术', '个人话术']

export const STORE_SCRIPTS = 2
const OWN_SCRIPTS = 3

/** The platform's scripts are read-only, the store's belong to the boss, and personal ones to their author. */
export const canWriteScripts = (type: number, isBoss: boolean) =>
  type === OWN_SCRIPTS || (type === STORE_SCRIPTS && isBoss)

declare module '@/runtime/bus' {
  interface BusEvents {
    /** Scripts or their groups have changed. */
    refreshVerbalTrick: undefined
    /** A group was picked for a script. `type`: see `scriptKinds`. */
    groupFun: Named & { type: number }
  }
}
