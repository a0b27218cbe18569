import { rowsLike } from '@/model/rows'
import { blankScriptGroup } from '@/model/speechcraft'
import { get, read } from '@/utils/call'

/** `type` is the place in `scriptKinds`, from 1. */
export const scriptGroups = (type: number) =>
  read((sent) => rowsLike(blankScriptGroup, sent), get('speechcraft/getList', { type }))
