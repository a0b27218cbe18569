import { rights } from '../../../src/model/rights'
import { ok, type Area } from '../../calls'
import { BOSS, MANAGER, OPERATOR, SALESPERSON, SUPERVISOR, usualRights } from '../../positions'
import type { Account } from '../../records'
import { defineState } from '../../state'
import type { World } from '../../world'
import { moveTo } from './departments'

interface Position {
  id: number
  name: string
}

const positions: Position[] = [
  { id: BOSS, name: '店总' },
  { id: MANAGER, name: '销售经理' },
  { id: SUPERVISOR, name: '部门主管' },
  { id: OPERATOR, name: '运营主管' },
  { id: SALESPERSON, name: '销售顾问' },
]

/** Rights by store and position, if the store has changed them. */
const changedRights = defineState(() => new Map<string, number[]>())

export const positionOf = ({ position_id }: Account): Position =>
  positions.find(({ id }) => id === position_id) ?? { id: position_id, name: '员工' }

export const rightsOf = (world: World, shop_id: number, position_id: number): number[] =>
  changedRights(world).get(`${shop_id} ${position_id}`) ?? usualRights(position_id)

/** An employee who gets the right to manage staff starts with their own department. */
export function manageOwnDepartment(account: Account) {
  const { auth_ids, department_id, department_ids } = account
  if (!department_id || !auth_ids.includes(rights.manageStaff) || department_ids.includes(department_id)) return
  account.department_ids = [...department_ids, department_id]
}

/** Applies the change to all employees in the position. Rights that were granted individually remain. */
export function changeRights(world: World, shop_id: number, position_id: number, wanted: number[]) {
  const before = rightsOf(world, shop_id, position_id)
  changedRights(world).set(`${shop_id} ${position_id}`, wanted)
  for (const account of world.accounts) {
    if (account.shop_id !== shop_id || account.position_id !== position_id) continue
    const kept = account.auth_ids.filter((id) => !before.includes(id) || wanted.includes(id))
    account.auth_ids = [...new Set([...kept, ...wanted.filter((id) => !before.includes(id))])]
    if (!before.includes(rights.manageStaff)) manageOwnDepartment(account)
  }
}

/** The boss's position can only be transferred, not assigned. */
export const isAssignable = (position_id: number) =>
  position_id !== BOSS && positions.some(({ id }) => id === position_id)

/** Adds an account to a store, with the rights of its position. */
export function addToStore(world: World, account: Account, shop_id: number, position_id: number, department_id = 0) {
  const auth_ids = [...rightsOf(world, shop_id, position_id)]
  moveTo(world, account, department_id)
  Object.assign(account, { shop_id, position_id, auth_ids, department_ids: [] })
  manageOwnDepartment(account)
}

export const calls: Area = (app) => {
  app.get('subAccount/positionList', () => ok(positions.filter(({ id }) => isAssignable(id))))
}
