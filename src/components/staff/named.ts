import { addDepartment, deleteDepartment, departments, renameDepartment } from '@/calls/subAccount'
import type { Named } from '@/model/staff'
import type { BusEvents } from '@/runtime/bus'
import type { Rows } from '@/runtime/ui'
import type { Answer } from '@/runtime/answer'

/** A list of names that the store keeps itself. */
export interface NamedKind {
  /** What each of them is called. */
  what: string
  load: () => Promise<Rows<Named>>
  add: (name: string) => Promise<Answer<unknown>>
  rename: (id: number, name: string) => Promise<Answer<unknown>>
  remove: (id: number) => Promise<Answer<unknown>>
  /** Tells those who show what hangs on them. */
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
