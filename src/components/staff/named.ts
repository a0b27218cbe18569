import { addDepartment, deleteDepartment, departments, renameDepartment } from '@/calls/subAccount'
import type { Named } from '@/model/staff'
import type { Answer } from '@/runtime/answer'
import type { BusEvents } from '@/runtime/bus'
import type { Rows } from '@/runtime/ui'

/** A list that the store can edit, such as its departments. */
export interface NamedKind {
  /** What an entry is called, such as 部门. */
  what: string
  load: () => Promise<Rows<Named>>
  add: (name: string) => Promise<Answer<unknown>>
  rename: (id: number, name: string) => Promise<Answer<unknown>>
  remove: (id: number) => Promise<Answer<unknown>>
  /** Emitted after a change, to update pages that depend on the list. */
  event: keyof BusEvents & string
}

export const departmentKind: NamedKind = {
  what: '部门',
  load: departments,
  add: addDepartment,
  rename: renameDepartment,
  remove: deleteDepartment,
  event: 'refreshAccountList',
}
