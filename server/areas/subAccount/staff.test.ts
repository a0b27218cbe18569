// @vitest-environment node
import { afterEach, beforeEach, expect, test } from 'vitest'
import { AWAITS_DEPOSIT } from '../../../src/model/order'
import { createWorld } from '../../create-world'
import { startServer, type RunningServer } from '../../index'
import { phoneOf } from '../../people'
import type { Account } from '../../records'
import { request } from '../../request.fixture'
import type { World } from '../../world'
import { chatsOf } from '../communication/conversations'
import { orderOfIntention, ordersOf } from '../userOrder/sample'
import { addToStore } from './positions'
import { registerTransferable } from './transfers'

let world: World
let server: RunningServer
let boss: Account
let manager: Account
let seller: Account

beforeEach(async () => {
  world = createWorld()
  server = await startServer({ world })
  ;[boss, manager, seller] = [phoneOf.boss, phoneOf.manager, phoneOf.salesperson].map((phone) =>
    world.requireAccount(phone),
  ) as [Account, Account, Account]
})
afterEach(() => server.close())

const call = (who: Account, path: string, body?: object, method?: string) =>
  request<never>(server, who, path, body, method)
const messageFor = async (who: Account, path: string, body?: object, method?: string) => {
  const { code, message } = await call(who, path, body, method)
  return code === 0 ? 'done' : message
}

const newcomer = {
  name: '温宁',
  phone: '13911112222',
  password: '112222',
  code: '123456',
  headImage: '/face.png',
  departmentID: 2,
  positionID: 5,
}

test('an employee joins, gets a right, and can leave only after a handover of open orders', async () => {
  const order = { id: 7, sub_account_id: 0, done: false }
  registerTransferable(world, {
    rows: () => [order],
    owner: 'sub_account_id',
    counts: 'orderNum',
    open: ({ done }) => !done,
  })

  expect(await messageFor(boss, 'subAccount/addAccount', newcomer)).toBe('请先获取验证码')
  await call(boss, 'subAccount/sendVerificationCode', { phone: newcomer.phone })
  expect(await messageFor(boss, 'subAccount/addAccount', { ...newcomer, positionID: 1 })).toBe('请选择员工职位')
  expect(await messageFor(boss, 'subAccount/addAccount', newcomer)).toBe('done')
  const person = world.requireAccount(newcomer.phone)
  expect(person).toMatchObject({ shop_id: boss.shop_id, department_id: 2, auth_ids: [4, 5] })

  const asked = { type: 'permission_application', relationID: 6, param: { authID: 6 } }
  expect(await messageFor(person, 'subAccount/businessApply', asked)).toBe('done')
  expect(await messageFor(person, 'subAccount/businessApply', asked)).toBe('您已提交过申请，请等待店总审核')
  const { data } = await call(boss, 'toDoList/managerList?status=0&page=1&limit=10')
  const [{ id }] = (data as { data: [{ id: number }] }).data
  expect(await messageFor(person, 'subAccount/agreeBusinessApply', { id })).toBe('只有店总可以审批')
  expect(await messageFor(boss, 'subAccount/agreeBusinessApply', { id })).toBe('done')
  expect(person.auth_ids).toEqual([4, 5, 6])

  order.sub_account_id = person.id
  const leaver = { accountID: person.id }
  expect((await call(boss, `subAccount/hasResource?accountID=${person.id}`)).data).toEqual({
    orderNum: 1,
    partnerNum: 0,
  })
  expect(await messageFor(boss, 'subAccount/quit', leaver)).toBe('该员工还有未完成的业务，请先转交')
  const handOver = { originalAccountID: person.id, accountID: seller.id, remark: '' }
  expect(await messageFor(seller, 'subAccount/batchTransferV2', handOver)).toBe('您没有员工管理权限')
  expect(await messageFor(boss, 'subAccount/batchTransferV2', handOver)).toBe('done')
  expect(order.sub_account_id).toBe(seller.id)
  const token = world.signIn(person)
  const events: string[] = []
  chatsOf(world).connections.add({
    account: person.id,
    token,
    imei: '1',
    send: (event) => events.push(event),
    cut: () => {},
  })
  expect(await messageFor(boss, 'subAccount/quit', leaver)).toBe('done')
  expect(events).toEqual(['logOut'])
  expect(world.signedIn(token)).toBeUndefined()
  expect(await messageFor(person, 'auth/userInfo')).toBe('您还没有门店，请先创建或加入门店')
})

test('managers can grant only rights that they have, and only to their own staff', async () => {
  const other = world.requireAccount('13800000106')
  const give = (accountID: number, authIDs: number[], departmentIDs: number[] = []) => ({
    accountID,
    authIDs,
    departmentIDs,
  })
  manager.department_ids = [1]
  expect(await messageFor(seller, 'subAccountAuth/setAuth', give(manager.id, []))).toBe('您没有该员工的管理权限')
  expect(await messageFor(manager, 'subAccountAuth/setAuth', give(manager.id, [2, 24, 28]))).toBe(
    '您没有该员工的管理权限',
  )
  expect(await messageFor(manager, 'subAccountAuth/setAuth', give(other.id, [5]))).toBe('您没有该员工的管理权限')
  manager.auth_ids = [2, 4, 5, 6]
  expect(await messageFor(manager, 'subAccountAuth/setAuth', give(seller.id, [4, 5, 28]))).toBe(
    '您只能调整自己拥有的权限',
  )
  const asManager = { ...newcomer, accountID: seller.id, departmentID: 1, positionID: 2 }
  expect(await messageFor(manager, 'subAccount/editAccount', asManager)).toBe('您只能调整自己拥有的权限')
  expect(await messageFor(manager, 'subAccountAuth/setAuth', give(seller.id, [4, 6], [2]))).toBe(
    '您只能分配自己管理的部门',
  )
  expect(await messageFor(manager, 'subAccountAuth/setAuth', give(seller.id, [4, 6]))).toBe('done')
  expect(seller.auth_ids).toEqual([4, 6])

  // Changing a position's rights affects all employees in it. Rights that were granted individually remain.
  expect(await messageFor(boss, 'subAccountAuth/editPositionAuth', { positionID: 5, authIDs: [4, 24] })).toBe('done')
  expect(seller.auth_ids).toEqual([4, 6, 24])
  expect(world.requireAccount('13800000102').auth_ids).toEqual([4, 24])

  // A head who changes departments no longer manages the old one.
  expect(other.department_ids).toEqual([2])
  const moved = { ...newcomer, accountID: other.id, departmentID: 4, positionID: 3 }
  expect(await messageFor(boss, 'subAccount/editAccount', moved)).toBe('done')
  expect(other.department_ids).toEqual([4])
})

test("card visits from a previous store aren't shown in the new one", async () => {
  const visits = async () => (await call(seller, 'card/statistic')).data
  expect(await visits()).not.toMatchObject({ PV: 0 })
  await call(boss, 'subAccount/batchTransferV2', { originalAccountID: seller.id, accountID: boss.id })
  expect(await messageFor(boss, 'subAccount/quit', { accountID: seller.id })).toBe('done')
  addToStore(world, seller, world.requireAccount(phoneOf.dealer).shop_id, 5)
  expect(await visits()).toMatchObject({ PV: 0 })
})

test("a department with employees can't be deleted, and department names are unique", async () => {
  const names = async () =>
    ((await call(boss, 'subAccount/departmentList')).data as { name: string }[]).map(({ name }) => name)
  const before = await names()
  expect(await messageFor(boss, 'subAccount/delDepartment?departmentID=1', undefined, 'DELETE')).toMatch(
    '该部门还有7名员工',
  )
  expect(await messageFor(boss, 'subAccount/addDepartment', { name: before[0] })).toBe('该部门已存在')
  expect(await messageFor(seller, 'subAccount/addDepartment', { name: '售后部' })).toBe('您没有员工管理权限')
  expect(await messageFor(boss, 'subAccount/delDepartment?departmentID=6', undefined, 'DELETE')).toBe('done')
  expect(await names()).toEqual(before.slice(0, 5))
})

test('a registration waits for the boss, who assigns department and position', async () => {
  const form = { ...newcomer, avatar: '/face.png', shopID: boss.shop_id }
  await call(boss, 'subAccount/sendVerificationCode', { phone: form.phone })
  expect(await messageFor(boss, 'subAccount/applicationRegister', form)).toBe('done')
  const { id } = world.requireAccount(form.phone)
  const record = async () => (await call(boss, `subAccount/accountInfoV2?id=${id}`)).data
  expect(await record()).toMatchObject({ name: '温宁', audit_status: 0 })

  const waiting = (await call(boss, 'toDoList/managerList?status=0')).data as {
    data: { id: number; relation_id: number }[]
  }
  const request = waiting.data.find(({ relation_id }) => relation_id === id)
  expect(await messageFor(boss, 'subAccount/agreeBusinessApply', { id: request?.id })).toBe(
    '请先为该员工选择部门和职位',
  )
  const place = { operate: 1, id, department_id: 3, position_id: 5 }
  expect(await messageFor(manager, 'auth/audit', place)).toBe('没有找到该申请')
  expect(await messageFor(boss, 'auth/audit', { ...place, department_id: '' })).toBe('请选择所属部门')
  expect(await messageFor(boss, 'auth/audit', place)).toBe('done')
  expect(await messageFor(boss, 'subAccount/agreeBusinessApply', { id: request?.id })).toBe('done')
  expect(await record()).toMatchObject({ audit_status: 1, department: { id: 3 }, position: { id: 5 } })
})

test('transferring a store includes the orders of its boss', async () => {
  const order = ordersOf(world).find(
    ({ status, sub_account_id, intention_product_id }) =>
      status === AWAITS_DEPOSIT && sub_account_id === boss.id && intention_product_id > 0,
  )
  if (!order) throw new Error('No unpaid order')
  Object.assign(world.store(boss.shop_id) ?? {}, { alipay: { nick_name: boss.name, alipay_user_id: '2088' } })
  await call(boss, 'subAccountAuth/transferAuthVerifyCode', {})
  const form = { receiveID: manager.id, code: '123456' }
  expect(await messageFor(manager, 'subAccountAuth/transferAuth', form)).toBe('只有店总可以转移管理权')
  expect(await messageFor(boss, 'subAccountAuth/transferAuth', { ...form, code: '' })).toBe('请输入验证码')
  expect(await call(boss, 'subAccountAuth/transferAuth', form)).toMatchObject({ code: 10005 })
  expect([manager.position_id, boss.position_id, order.sub_account_id]).toEqual([1, 2, manager.id])
  // The order is still linked to the customer's intention.
  expect(orderOfIntention(world, order.intention_product_id)).toBe(order)
  // The former boss's Alipay account is unbound.
  expect(world.store(boss.shop_id)).toMatchObject({ manager_id: manager.id, alipay: null })
})
