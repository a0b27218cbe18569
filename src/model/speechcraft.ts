import { recordLike } from './rows'
import type { Named } from './staff'

const blankLine = { id: 0, title: '', brief: '', content: '' }

/** Ready words for a talk with a customer. */
export type ScriptLine = typeof blankLine

/** Scripts stand in groups. */
export const blankScriptGroup = { id: 0, name: '', script: [blankLine] }

export type ScriptGroup = typeof blankScriptGroup

export const blankScript = { ...blankLine, group_id: 0, groupName: '' }

export type Script = typeof blankScript
export const scriptFrom = (sent: unknown): Script => recordLike(blankScript, sent)

/** Whose they are, in the order of the tabs; the server counts them from 1. */
export const scriptKinds = ['模板话术', '企业话术', '个人话术']

export const STORE_SCRIPTS = 2
const OWN_SCRIPTS = 3

/** The platform's templates stay as they are, a store's scripts are its boss's, and everybody keeps his own. */
export const canWriteScripts = (type: number, isBoss: boolean) =>
  type === OWN_SCRIPTS || (type === STORE_SCRIPTS && isBoss)

declare module '@/runtime/bus' {
  interface BusEvents {
    /** Scripts or their groups have changed. */
    refreshVerbalTrick: undefined
    /** The group that was picked for a script, and whose scripts it holds. */
    groupFun: Named & { type: number }
  }
}
