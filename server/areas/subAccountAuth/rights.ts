import { rights } from '../../../src/model/rights'
import { fail, ok, type Area } from '../../calls'
import type { Fields } from '../../fields'
import { phoneOf } from '../../people'
import { DAY, HOUR } from '../../sample'
import type { World } from '../../world'
import { addApplication, applicationRules, applicationsOf } from '../subAccount/applications'
import { departmentsOf } from '../subAccount/departments'
import { changeRights, isAssignable, manageOwnDepartment, rightsOf } from '../subAccount/positions'
import { manages, managesPerson, rightsError } from '../subAccount/rules'

interface Right {
  id: number
  name: string
}

/** In display order. */
const mainRights: Right[] = [
  { id: rights.manageStaff, name: '员工管理' },
  { id: rights.doBusiness, name: '业务管理' },
  { id: rights.manageReports, name: '数据报表' },
  { id: rights.orderFromHeadquarters, name: '总部订车' },
]

const businessRights: Right[] = [
  { id: rights.passOrders, name: '订单转移' },
  { id: rights.publishActivities, name: '门店活动' },
  { id: rights.recommendModels, name: '车型推荐' },
]

const rightNamed = (id: number) => [...mainRights, ...businessRights].find((right) => right.id === id)

const numbers = (body: Fields, key: string) => [...new Set(body.list(key).map(Number))]
const known = (ids: number[]) => ids.filter((id) => rightNamed(id))

export const calls: Area = (app, world) => {
  app.get('subAccountAuth/authList', ({ query }) =>
    ok(!query.has('pid') ? mainRights : query.number('pid') === rights.doBusiness ? businessRights : []),
  )

  app.get('subAccountAuth/positionAuthInfo', ({ account, query }) => {
    const position_id = query.number('positionID')
    if (!isAssignable(position_id)) return fail('请选择职位')
    return ok({ position_id, auth_ids: rightsOf(world, account.shop_id, position_id).map(String) })
  })

  app.post('subAccountAuth/editPositionAuth', ({ account, body }) => {
    const position_id = body.number('positionID')
    const wanted = known(numbers(body, 'authIDs'))
    if (!manages(account)) return fail('您没有员工管理权限')
    if (!isAssignable(position_id)) return fail('请选择职位')
    const error = rightsError(account, rightsOf(world, account.shop_id, position_id), wanted)
    if (error) return fail(error)
    changeRights(world, account.shop_id, position_id, wanted)
    return ok(null, '保存成功')
  })

  app.post('subAccountAuth/setAuth', ({ account, body }) => {
    const person = world.account(body.number('accountID'))
    if (!person || !managesPerson(account, person)) return fail('您没有该员工的管理权限')
    const wanted = known(numbers(body, 'authIDs'))
    const own = departmentsOf(world).filter(({ shop_id }) => shop_id === account.shop_id)
    const departments = numbers(body, 'departmentIDs').filter((id) => own.some((department) => department.id === id))
    const error = rightsError(account, person.auth_ids, wanted)
    if (error) return fail(error)
    const foreign = departments.find((id) => !person.department_ids.includes(id) && !manages(account, id))
    if (foreign) return fail('您只能分配自己管理的部门')
    Object.assign(person, { auth_ids: wanted, department_ids: departments })
    return ok(null, '保存成功')
  })

  applicationRules(world).set('permission_application', {
    describe({ account, relation_id }) {
      const right = rightNamed(relation_id)
      if (!right) return '没有这项权限'
      if (account.auth_ids.includes(relation_id)) return '您已拥有该权限，请重新进入页面'
      const isPending = applicationsOf(world).some(
        ({ type, sub_account_id, relation_id: requestedRights, status }) =>
          type === 'permission_application' &&
          sub_account_id === account.id &&
          requestedRights === relation_id &&
          status === 0,
      )
      return isPending ? '您已提交过申请，请等待店总审核' : { content: `${account.name}申请「${right.name}」权限` }
    },
    agree({ sub_account_id, relation_id }) {
      const applicant = world.account(sub_account_id)
      if (!applicant?.shop_id) return '该员工已离职'
      const parent = businessRights.some(({ id }) => id === relation_id) ? [rights.doBusiness] : []
      applicant.auth_ids = [...new Set([...applicant.auth_ids, relation_id, ...parent])]
      if (relation_id === rights.manageStaff) manageOwnDepartment(applicant)
    },
  })

  samples(world)
}

/** Requests of the last months, two of them pending. */
function samples(world: World) {
  const boss = world.requireAccount(phoneOf.boss)
  const staff = world.accounts.filter(({ shop_id, id }) => shop_id === boss.shop_id && id !== boss.id)
  const asked = [
    rights.orderFromHeadquarters,
    rights.recommendModels,
    rights.publishActivities,
    rights.passOrders,
    rights.manageReports,
  ]
  for (const [index, { id, name }] of staff.entries()) {
    const relation_id = asked[index % asked.length] ?? rights.recommendModels
    const isPending = index === 2 || index === 6
    const status = isPending ? 0 : index % 4 === 2 ? -1 : 1
    addApplication(world, {
      type: 'permission_application',
      shop_id: boss.shop_id,
      sub_account_id: id,
      relation_id,
      status,
      param: JSON.stringify({ authID: relation_id }),
      content: `${name}申请「${rightNamed(relation_id)?.name}」权限`,
      refuse_reason: status === -1 ? '暂时用不到，需要时再申请' : '',
      create_time: world.now() - (isPending ? index * HOUR : index * 5 * DAY),
    })
  }
}
