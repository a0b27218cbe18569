import { recordLike } from '@/model/rows'
import { blankScriptGroup, scriptFrom } from '@/model/speechcraft'
import { namedOf } from '@/model/staff'
import { allAt, get, post, put, read, readOne, remove } from '@/utils/call'

/** `type`: position in `scriptKinds`, starting at 1. */
export const scriptGroups = (type: number, keyword?: string) =>
  allAt((sent) => recordLike(blankScriptGroup, sent), 'speechcraft/getList', { type, keyword })

export const scriptInfo = (type: number, id: number | string) =>
  readOne(scriptFrom, get('speechcraft/getInfo', { type, id }))

interface ScriptForm {
  groupID: number | string
  type: number
  title: string
  brief: string
  content: string
}

export const addScript = (script: ScriptForm) => post('speechcraft/add', script)
export const editScript = (script: ScriptForm & { id: number | string }) => put('speechcraft/edit', script)
export const deleteScript = (id: number) => remove('speechcraft/del', { id })

export const scriptGroupNames = (type: number) => allAt(namedOf, 'speechcraft/groupList', { type })
export const addScriptGroup = (name: string, type: number) =>
  read(namedOf, post('speechcraft/addGroup', { name, type }))
export const renameScriptGroup = (id: number, name: string) => put('speechcraft/editGroup', { id, name })
export const deleteScriptGroup = (id: number) => remove('speechcraft/delGroup', { id })
