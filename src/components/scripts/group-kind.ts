import { addScriptGroup, deleteScriptGroup, renameScriptGroup, scriptGroupNames } from '@/calls/speechcraft'
import type { NamedKind } from '@/components/staff/named'

/** Groups of sales scripts, either the store's or the user's own. */
export const scriptGroupKind = (type: number): NamedKind => ({
  what: '分组',
  load: () => scriptGroupNames(type),
  add: (name) => addScriptGroup(name, type),
  rename: renameScriptGroup,
  remove: deleteScriptGroup,
  event: 'refreshVerbalTrick',
})
