import { isRecord } from '@/utils/record'
import { authFrom } from './account'
import { recordLike } from './rows'

/** A department, a position or a group of texts: something with a name. */
export interface Named {
  id: number
  name: string
}

const blankNamed: Named = { id: 0, name: '' }

export const namedOf = (sent: unknown) => recordLike(blankNamed, sent)

const blankColleague = { id: 0, name: '', phone: '', head_image: '', position: { name: '' } }

/** Somebody of the own store, as lists show him. */
export type Colleague = typeof blankColleague

const blankDepartment = { ...blankNamed, staff: [blankColleague] }

/** A department with the people in it. */
export type DepartmentStaff = typeof blankDepartment

export const departmentStaffOf = (sent: unknown) => recordLike(blankDepartment, sent)

const blankSubAccount = {
  id: 0,
  shop_id: 0,
  shop: { name: '' },
  name: '',
  phone: '',
  head_image: '',
  /** Without a name while he has none. */
  department: blankNamed,
  position: blankNamed,
  /** Not 0 once he has left the store. */
  is_quit: 0,
  follow_total: 0,
  fans_total: 0,
  /** 0 while the boss has not answered his registration. */
  audit_status: 1,
  /** Unix seconds. */
  creattime: 0,
}

/** A staff account of any store. */
export type SubAccount = typeof blankSubAccount & {
  /** What he may do, and the departments whose staff he looks after; not told of people in other stores. */
  auth: { auth_ids: number[]; department_ids: number[] } | null
}

export function subAccountOf(sent: unknown): SubAccount {
  const auth = isRecord(sent) && isRecord(sent.auth) ? authFrom(sent.auth) : null
  return { ...recordLike(blankSubAccount, sent), auth }
}

/** What the pickers of departments and positions hand back. */
declare module '@/runtime/bus' {
  interface BusEvents {
    departmentFun: { departmentID: number; departmentName: string }
    jobFun: { jobID: number; jobName: string }
  }
}
