import { isRecord } from '@/utils/record'
import { authFrom } from './account'
import { recordLike } from './rows'

/** Any record with an id and a name, such as a department or a position. */
export interface Named {
  id: number
  name: string
}

const blankNamed: Named = { id: 0, name: '' }

export const namedOf = (sent: unknown) => recordLike(blankNamed, sent)

const blankColleague = { id: 0, name: '', phone: '', head_image: '', position: { name: '' } }

/** An employee of the own store, in lists. */
export type Colleague = typeof blankColleague

const blankDepartment = { ...blankNamed, staff: [blankColleague] }

export type DepartmentStaff = typeof blankDepartment

export const departmentStaffOf = (sent: unknown) => recordLike(blankDepartment, sent)

const blankSubAccount = {
  id: 0,
  shop_id: 0,
  shop: { name: '' },
  name: '',
  phone: '',
  head_image: '',
  /** Without a name if there is none. */
  department: blankNamed,
  position: blankNamed,
  /** Not 0 after leaving the store. */
  is_quit: 0,
  follow_total: 0,
  fans_total: 0,
  /** 0 while the registration waits for the boss's approval. */
  audit_status: 1,
  /** Unix seconds. */
  creattime: 0,
}

/** A staff account of any store. */
export type SubAccount = typeof blankSubAccount & {
  /** Permissions, and the departments that they manage; null for people in other stores. */
  auth: { auth_ids: number[]; department_ids: number[] } | null
}

export function subAccountOf(sent: unknown): SubAccount {
  const auth = isRecord(sent) && isRecord(sent.auth) ? authFrom(sent.auth) : null
  return { ...recordLike(blankSubAccount, sent), auth }
}

/** Results of the pickers for departments and positions. */
declare module '@/runtime/bus' {
  interface BusEvents {
    departmentFun: { departmentID: number; departmentName: string }
    jobFun: { jobID: number; jobName: string }
  }
}
