import { rights } from '../../../src/model/rights'
import { BOSS } from '../../positions'
import type { Account } from '../../records'

export const isBoss = ({ position_id }: Account) => position_id === BOSS

/** Whether an account manages the staff of a department, or any staff at all. */
export const manages = (account: Account, department_id?: number) =>
  isBoss(account) ||
  (account.auth_ids.includes(rights.manageStaff) &&
    (department_id === undefined || account.department_ids.includes(department_id)))

/** Employees can't manage themselves or the boss. */
export const managesPerson = (account: Account, other: Account) =>
  account.shop_id === other.shop_id &&
  account.id !== other.id &&
  !isBoss(other) &&
  manages(account, other.department_id)

/** Only rights that an account has itself can be granted or revoked. */
export function rightsError(account: Account, before: number[], after: number[]) {
  if (isBoss(account)) return
  const changed = [...before.filter((id) => !after.includes(id)), ...after.filter((id) => !before.includes(id))]
  if (changed.some((id) => !account.auth_ids.includes(id))) return '您只能调整自己拥有的权限'
}
