import { fail, ok, type Area } from '../../calls'
import { departmentNames } from '../../colleagues'
import type { Fields } from '../../fields'
import { phoneOf } from '../../people'
import type { Account } from '../../records'
import { defineState } from '../../state'
import type { World } from '../../world'
import { manages } from './rules'

interface Department {
  id: number
  shop_id: number
  name: string
}

export const departmentsOf = defineState((world): Department[] => [
  ...departmentNames.map((name, index) => ({
    id: index + 1,
    shop_id: world.requireAccount(phoneOf.boss).shop_id,
    name,
  })),
  { id: 7, shop_id: world.requireAccount(phoneOf.provider).shop_id, name: '车源销售部' },
])

export const NO_DEPARTMENT = '未分配部门'

export function departmentOf(world: World, { department_id }: Account) {
  const found = departmentsOf(world).find(({ id }) => id === department_id)
  return found ? { id: found.id, name: found.name } : null
}

/** Former departments of employees. Their work there still counts for that department. */
const formerDepartments = defineState((): { account_id: number; department_id: number; until: number }[] => [])

export function moveTo(world: World, person: Account, department_id: number) {
  const { id: account_id, department_id: before } = person
  if (before !== department_id) formerDepartments(world).push({ account_id, department_id: before, until: world.now() })
  person.department_id = department_id
}

export function departmentAt(world: World, id: number, time: number) {
  const former = formerDepartments(world).find(({ account_id, until }) => account_id === id && time <= until)
  return (former ?? world.account(id))?.department_id
}

const LONGEST = 20

export const calls: Area = (app, world) => {
  const departments = departmentsOf(world)
  const departmentsFor = ({ shop_id }: Account) => departments.filter((department) => department.shop_id === shop_id)

  function nameError(account: Account, body: Fields, id?: number) {
    const name = body.text('name').trim()
    if (!manages(account)) return '您没有员工管理权限'
    if (!name) return '请输入部门名称'
    if (name.length > LONGEST) return `部门名称最多${LONGEST}个字`
    if (departmentsFor(account).some((other) => other.name === name && other.id !== id)) return '该部门已存在'
  }

  app.get('subAccount/departmentList', ({ account }) =>
    ok(departmentsFor(account).map(({ id, name }) => ({ id, name }))),
  )

  app.post('subAccount/addDepartment', ({ account, body }) => {
    const error = nameError(account, body)
    if (error) return fail(error)
    const id = world.newId()
    departments.push({ id, shop_id: account.shop_id, name: body.text('name').trim() })
    // The creator manages the new department.
    if (!manages(account, id)) account.department_ids.push(id)
    return ok({ id }, '添加成功')
  })

  app.put('subAccount/editDepartment', ({ account, body }) => {
    const department = departmentsFor(account).find(({ id }) => id === body.number('departmentID'))
    const error = nameError(account, body, department?.id)
    if (error || !department) return fail(error ?? '该部门已被删除')
    department.name = body.text('name').trim()
    return ok(null, '编辑成功')
  })

  app.delete('subAccount/delDepartment', ({ account, query }) => {
    const department = departmentsFor(account).find(({ id }) => id === query.number('departmentID'))
    if (!manages(account)) return fail('您没有员工管理权限')
    if (!department) return fail('该部门已被删除')
    const left = world.accounts.filter(({ department_id }) => department_id === department.id).length
    if (left > 0) return fail(`该部门还有${left}名员工，请先调整他们的部门`)
    departments.splice(departments.indexOf(department), 1)
    return ok(null, '删除成功')
  })
}
