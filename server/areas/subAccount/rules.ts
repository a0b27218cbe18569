import { rights } from '../../../src/model/rights'
import { BOSS } from '../../positions'
import type { Account } from '../../records'

export const isBoss = ({ position_id }: Account) => position_id === BOSS

/** Whether an account looks after staff at all, or after this department. */
export const manages = (account: Account, department_id?: number) =>
  isBoss(account) ||
  (account.auth_ids.includes(rights.manageStaff) &&
    (department_id === undefined || account.department_ids.includes(department_id)))

/** Nobody changes what he himself is or may do, nor the boss. */
export const managesPerson = (account: Account, other: Account) =>
  account.shop_id === other.shop_id &&
  account.id !== other.id &&
  !isBoss(other) &&
  manages(account, other.department_id)

/** Only what one may do oneself can be given to others or taken from them. */
export function rightsFault(account: Account, before: number[], after: number[]) {
  if (isBoss(account)) return
  const changed = [...before.filter((id) => !after.includes(id)), ...after.filter((id) => !before.includes(id))]
  if (changed.some((id) => !account.auth_ids.includes(id))) return '您只能调整自己拥有的权限'
}
