import { fail, ok, type Area } from '../../calls'
import { isMobile, mobile } from '../../checks'
import type { Fields } from '../../fields'
import { hashPassword } from '../../password'
import { newAccount } from '../../people'
import type { Account } from '../../records'
import type { World } from '../../world'
import { joinRequestsOf } from '../auth/joining'
import { NOTICES, STAFF } from '../communication/chats'
import { chatsOf } from '../communication/conversations'
import { notifyAssigned } from '../customer/notices'
import { isOwn } from '../customer/records'
import { customersOf } from '../customer/sample'
import { subordinatesOf } from '../customer/staff'
import { withdrawAll } from './applications'
import { departmentOf, departmentsOf, moveTo, NO_DEPARTMENT } from './departments'
import { addToStore, isAssignable, manageOwnDepartment, positionOf, rightsOf } from './positions'
import { isBoss, manages, managesPerson, rightsError } from './rules'
import { transferAll, unfinished } from './transfers'

export const staffOf = (world: World, shop_id: number) =>
  world.accounts.filter((account) => account.shop_id === shop_id)

/** Staff by department, without the boss. A search leaves out empty departments. */
function staffGroups(world: World, shop_id: number, keyword: string) {
  const staff = staffOf(world, shop_id).filter(
    (account) => !isBoss(account) && (account.name.includes(keyword) || account.phone.includes(keyword)),
  )
  const departments = departmentsOf(world).filter((department) => department.shop_id === shop_id)
  const groups = [...departments, { id: 0, name: NO_DEPARTMENT }].map(({ id, name }) => ({
    id,
    name,
    staff: staff
      .filter(({ department_id }) => department_id === id)
      .map((account) => ({
        id: account.id,
        name: account.name,
        phone: account.phone,
        head_image: account.head_image,
        position: positionOf(account),
      })),
  }))
  return groups.filter(({ id, staff }) => staff.length > 0 || (id > 0 && !keyword))
}

/** An account as others see it. Its rights are visible only in the same store. */
function personRecord(world: World, viewer: Account, account: Account) {
  const { id, phone, head_image, name, shop_id, create_time, auth_ids, department_ids } = account
  const store = world.store(shop_id)
  const request = joinRequestsOf(world).of(account)
  return {
    id,
    phone,
    shop_id,
    name: request?.name || name,
    head_image: request?.head_image || head_image,
    shop: store && { id: store.id, name: store.name },
    department: departmentOf(world, account),
    position: account.position_id ? positionOf(account) : null,
    is_quit: shop_id ? 0 : 1,
    auth: viewer.shop_id === shop_id ? { auth_ids: auth_ids.map(String), department_ids } : null,
    ...chatsOf(world).friendsOf(id),
    audit_status: !request ? 1 : request.status === 'waiting' ? 0 : 2,
    creattime: create_time,
  }
}

const passwordError = (body: Fields) => (/^(.{6,16})?$/.test(body.text('password')) ? undefined : '密码长度为6~16位')

export const calls: Area = (app, world) => {
  app.get('subAccount/getAccountList', ({ account, query }) =>
    ok(staffGroups(world, account.shop_id, query.text('keyword').trim())),
  )

  app.get('subAccount/departmentAccountList', ({ account, query }) => {
    const department = query.number('id')
    const staff = staffOf(world, account.shop_id).filter((one) => !department || one.department_id === department)
    return ok(staff.map(({ id, name, head_image }) => ({ id, name, head_image })))
  })

  app.get('subAccount/subordinateList', ({ account }) => {
    const below = subordinatesOf(world, account)
    return ok(staffOf(world, account.shop_id).flatMap(({ id, name }) => (below.has(id) ? { id, name } : [])))
  })

  app.get('subAccount/accountInfoV2', ({ account, query }) => {
    const found = world.account(query.number('id'))
    return found ? ok(personRecord(world, account, found)) : fail('没有找到该员工')
  })

  app.get('subAccount/hasFollow', ({ account, query }) =>
    ok({ hasFollow: chatsOf(world).follows(account.id, { id: query.number('accountID'), type: STAFF }) }),
  )

  // Open to everybody, as people who register by invitation have no account yet.
  app.open.post('subAccount/sendVerificationCode', ({ body }) => {
    const phone = mobile(body.text('phone'))
    if (!isMobile(phone)) return fail('请输入正确的手机号码')
    if (world.account(phone)?.shop_id) return fail('该手机号已有门店')
    world.sendSms(phone, 'staff')
    return ok(null, '验证码已发送')
  })

  function assignmentError(account: Account, body: Fields) {
    const department_id = body.number('departmentID')
    const known = departmentsOf(world).some(({ id, shop_id }) => id === department_id && shop_id === account.shop_id)
    if (department_id && !known) return '该部门已被删除，请重新选择'
    if (!manages(account, department_id || undefined)) return '您没有该部门的员工管理权限'
    if (!isAssignable(body.number('positionID'))) return '请选择员工职位'
  }

  /** A position comes with rights, which the account must be allowed to grant. */
  function positionRightsError(account: Account, body: Fields, person?: Account) {
    const position_id = body.number('positionID')
    if (position_id === person?.position_id) return
    return rightsError(account, person?.auth_ids ?? [], rightsOf(world, account.shop_id, position_id))
  }

  app.post('subAccount/addAccount', ({ account, body }) => {
    const phone = mobile(body.text('phone'))
    const error =
      body.missing({ headImage: '请上传头像', name: '请输入员工姓名', password: '请输入员工登录密码' }) ??
      (isMobile(phone) ? assignmentError(account, body) : '请输入正确的手机号码') ??
      positionRightsError(account, body) ??
      passwordError(body) ??
      (world.account(phone)?.shop_id ? '该手机号已有门店' : world.smsCodeError(phone, 'staff', body.text('code')))
    if (error) return fail(error)
    world.clearSmsCode(phone, 'staff')
    const known = world.account(phone)
    const added = known ?? newAccount(world, phone)
    if (!known) world.accounts.push(added)
    Object.assign(added, { name: body.text('name').trim(), head_image: body.text('headImage') })
    added.secret = hashPassword(body.text('password'))
    joinRequestsOf(world).drop(added)
    addToStore(world, added, account.shop_id, body.number('positionID'), body.number('departmentID'))
    return ok({ id: added.id }, '添加成功')
  })

  /** Returns the employee to be changed, or an error message. */
  function personToChange(account: Account, body: Fields): Account | string {
    const person = world.account(body.number('accountID'))
    if (!person || person.shop_id !== account.shop_id) return '该员工已离职'
    return managesPerson(account, person) ? person : '您没有该员工的管理权限'
  }

  // The phone number can't be changed here, as only its owner can verify it. Leaving has its own call.
  app.post('subAccount/editAccount', ({ account, body }) => {
    const person = personToChange(account, body)
    if (typeof person === 'string') return fail(person)
    const error =
      body.missing({ headImage: '请上传头像', name: '请输入员工姓名' }) ??
      assignmentError(account, body) ??
      positionRightsError(account, body, person) ??
      passwordError(body)
    if (error) return fail(error)
    const position_id = body.number('positionID')
    const department_id = body.number('departmentID')
    const moves = position_id !== person.position_id || department_id !== person.department_id
    // A head who changes departments manages the new one instead of the old one.
    if (moves) person.department_ids = person.department_ids.filter((id) => id !== person.department_id)
    if (position_id !== person.position_id) person.auth_ids = [...rightsOf(world, person.shop_id, position_id)]
    moveTo(world, person, department_id)
    Object.assign(person, { name: body.text('name').trim(), head_image: body.text('headImage'), position_id })
    if (moves) manageOwnDepartment(person)
    if (body.text('password')) person.secret = hashPassword(body.text('password'))
    return ok(null, '编辑成功')
  })

  app.post('subAccount/quit', ({ account, body }) => {
    const person = personToChange(account, body)
    if (typeof person === 'string') return fail(person)
    const { orderNum, partnerNum } = unfinished(world, person)
    if (orderNum + partnerNum > 0) return fail('该员工还有未完成的业务，请先转交')
    const store = world.store(person.shop_id)
    // Records that weren't transferred go to the boss.
    const boss = world.requireAccount(store?.manager_id ?? account.id)
    const left = customersOf(world).filter((customer) => isOwn(customer, person))
    transferAll(world, person, boss)
    notifyAssigned(world, boss, left)
    withdrawAll(world, person)
    moveTo(world, person, 0)
    Object.assign(person, { shop_id: 0, position_id: 0, auth_ids: [], department_ids: [] })
    // Chats and notices contain data of the store's customers.
    for (const chat of chatsOf(world).list(person.id)) {
      chat.removed = true
      if (chat.partner.type === NOTICES) Object.assign(chat, { messages: [], unread: 0 })
    }
    chatsOf(world).signOut(person.id, `您已离开「${store?.name}」`)
    world.expire(person.phone)
    return ok(null, '该员工已离职')
  })
}
