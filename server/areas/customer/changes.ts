import { AWAITS_DEPOSIT } from '../../../src/model/order'
import { ok, fail, type Envelope, type Area, type SignedCall } from '../../calls'
import { isMobile } from '../../checks'
import type { Fields } from '../../fields'
import { customerPage } from '../../pages'
import type { Account } from '../../records'
import type { World } from '../../world'
import { isBoss } from '../subAccount/rules'
import { registerTransferable } from '../subAccount/transfers'
import { appUsersOf } from '../user'
import { cancelUnpaid, openOrders } from '../userOrder/sample'
import { INVALID, LOST, POTENTIAL, sources, statuses } from './choices'
import { newIntention } from './intentions'
import { findByPhone, findCustomer, NOT_FOUND } from './lists'
import { customerTitle, notifyAssigned, notifyReturned, poolName } from './notices'
import { CALLED_TEXT, phoneCallsOf } from './phoneCalls'
import { isOwn, resetFollowUps, returnToPool, updateCustomer, type Customer } from './records'
import { customersOf } from './sample'
import { colleague } from './staff'

const CALLED = 1003
const WECHAT = /^[a-zA-Z][-_a-zA-Z0-9]{5,19}$/

const texts = ['wechat', 'recommender', 'remark', 'intention'] as const

/** Fields of a customer that the form contains. The others stay unchanged. */
export function readForm(body: Fields): Partial<Customer> {
  const change: Partial<Customer> = {}
  for (const key of texts) if (typeof body.raw(key) === 'string') change[key] = body.text(key).trim()
  if (body.has('phone')) change.phone = body.text('phone')
  if (body.has('name')) change.customer_name = body.text('name').trim() || body.text('phone')
  if (body.text('source') in sources) change.source = body.text('source')
  if (body.text('status') in statuses) change.status = body.number('status')
  if (body.has('tags')) change.tags = body.list('tags').map(Number)
  if (body.has('attachment')) change.attachment = body.texts('attachment')
  if (body.has('assistant_sub_account_id')) change.assistant_sub_account_id = body.number('assistant_sub_account_id')
  return change
}

/** Phone numbers are unique within a store. The message names the owner. */
export function formError(world: World, account: Account, body: Fields, own?: Customer): string | undefined {
  const phone = body.text('phone')
  if (!isMobile(phone)) return '请输入正确的手机号码'
  if (body.text('wechat') && !WECHAT.test(body.text('wechat'))) return '微信号格式不正确'
  const other = findByPhone(world, account, phone)
  if (!other || other === own) return
  const owner = world.account(other.sub_account_id)
  if (!owner) return `该手机号已在${poolName(other)}中`
  return `该手机号已是${owner.name}的${other.is_temporary ? '线索' : '客户'}`
}

/** Returns a customer marked as lost to the pool. The form has told the user that this will happen. */
export function poolIfLost(world: World, customer: Customer) {
  if (!customer.is_temporary && customer.status === LOST) returnToPool(world, customer, '标记为战败客户')
}

export function addCustomer(
  world: World,
  account: Account,
  body: Fields,
  more: Partial<Customer>,
  how = `${account.name}录入了资料`,
): Envelope {
  const error = formError(world, account, body)
  if (error) return fail(error)
  const customer: Customer = {
    id: world.newId(),
    shop_id: account.shop_id,
    is_temporary: 0,
    customer_name: '',
    phone: '',
    wechat: '',
    status: POTENTIAL,
    source: '',
    create_source: 1,
    recommender: '',
    recommender_type: body.number('recommender_type'),
    remark: '',
    attachment: [],
    tags: [],
    sub_account_id: 0,
    assistant_sub_account_id: 0,
    // Users of the customers' app are recognized by their number.
    user_id: appUsersOf(world).find(({ phone }) => phone === body.text('phone'))?.id ?? 0,
    intention: '',
    info_last_visit_time: 0,
    info_first_visit_time: 0,
    last_action_log: null,
    create_time: world.now(),
    update_time: 0,
    follows: [],
    intentions: [],
    // For new customers, `intention` is a model, not a list of names.
    ...readForm(body),
    ...more,
  }
  customersOf(world).unshift(customer)
  updateCustomer(world, customer, how)
  poolIfLost(world, customer)
  const intention = body.record('intention')
  if (intention.number('carxingID')) {
    const [type, old] = [intention.text('businessType'), intention.number('oldCarxingID')]
    customer.intentions = [newIntention(world, type, intention.number('carxingID'), old)]
  }
  const owner = world.account(customer.sub_account_id)
  if (owner && owner !== account) notifyAssigned(world, owner, [customer])
  return ok({ id: customer.id }, '添加成功')
}

/** Handles a change to a record of the account's store. `check` returns an error message if the account may not make it. */
export const changeHandler =
  (
    world: World,
    check: (customer: Customer, account: Account) => string | false | undefined,
    change: (customer: Customer, call: SignedCall) => Envelope | void,
    key = 'customerID',
  ) =>
  (call: SignedCall): Envelope => {
    const id = call.body.number(key) || call.query.number(key)
    const customer = findCustomer(world, call.account, id)
    if (!customer) return fail(NOT_FOUND)
    const error = check(customer, call.account)
    return error ? fail(error) : (change(customer, call) ?? ok())
  }

export const anybody = () => undefined
export const ownerOnly = (customer: Customer, account: Account) => !isOwn(customer, account) && '只有跟进人可以修改'
const poolOnly = ({ sub_account_id }: Customer) => sub_account_id !== 0 && '该客户已被领取'
const bossOnly = (_: Customer, account: Account) => !isBoss(account) && '只有店总可以操作'

/** Customers with a paid order stay with their salesperson. */
export const openOrderError = (world: World, customer: Customer, advice: string) =>
  openOrders(world, customer).some(({ status }) => status > AWAITS_DEPOSIT) && `该客户有进行中的订单，${advice}`

/** Takes a record out of the pool. If it was lost or invalid, its status is reset. */
export const takeFromPool = (world: World, customer: Customer, { id }: Account, how: string) => {
  const [closed, initial] = customer.is_temporary ? [INVALID, 0] : [LOST, POTENTIAL]
  const status = customer.status === closed ? initial : customer.status
  updateCustomer(world, customer, how, { sub_account_id: id, status })
}

/** The boss assigns records of the pool. */
export function assignFromPool(world: World, { account, body }: SignedCall, ids: unknown[]): Envelope {
  const to = colleague(world, account, body.number('accountID'))
  if (!isBoss(account)) return fail('只有店总可以操作')
  if (!to) return fail('请选择员工')
  const pooled = ids.flatMap((id) => {
    const customer = findCustomer(world, account, Number(id))
    return customer?.sub_account_id === 0 ? customer : []
  })
  if (ids.length === 0 || pooled.length < ids.length) return fail('所选数据已被领取或删除，请刷新后重试')
  for (const customer of pooled) takeFromPool(world, customer, to, `分配给${to.name}`)
  if (to !== account) notifyAssigned(world, to, pooled)
  return ok(null, '分配成功')
}

export const calls: Area = (app, world) => {
  // Customers and leads are transferred with their history.
  registerTransferable(world, {
    type: 'shop_customer',
    rows: () => customersOf(world),
    owner: 'sub_account_id',
    describe: (customer) => [customerTitle(customer), customerPage(customer)],
    onTransfer(customers, to) {
      for (const customer of customers) {
        resetFollowUps(customer)
        updateCustomer(world, customer, `转给${to.name}`)
      }
    },
  })
  registerTransferable(world, {
    rows: () => customersOf(world),
    owner: 'assistant_sub_account_id',
    // The new owner can't be the assistant as well.
    onTransfer(customers, to) {
      for (const customer of customers) if (isOwn(customer, to)) customer.assistant_sub_account_id = 0
    },
  })

  app.post('customer/add', ({ account, body }) => addCustomer(world, account, body, { sub_account_id: account.id }))

  app.post('customer/createPublicCustomer', ({ account, body }) => {
    if (!isBoss(account)) return fail('只有店总可以操作')
    return addCustomer(world, account, body, {
      sub_account_id: colleague(world, account, body.number('subAccountID'))?.id ?? 0,
    })
  })

  const edit = changeHandler(
    world,
    ownerOnly,
    (customer, { account, body }) => {
      const error = formError(world, account, body, customer)
      if (error) return fail(error)
      const { status = customer.status, ...change } = readForm(body)
      const orderError = !customer.is_temporary && status === LOST && openOrderError(world, customer, '请先退单')
      if (orderError) return fail(orderError)
      updateCustomer(world, customer, '修改了资料', customer.is_temporary ? change : { ...change, status })
      poolIfLost(world, customer)
      return ok(null, '编辑成功')
    },
    'id',
  )
  app.put('customer/edit', edit)

  app.put(
    'customer/editTag',
    changeHandler(world, ownerOnly, (customer, { body }) =>
      updateCustomer(world, customer, '修改了客户标签', { tags: body.list('tags').map(Number) }),
    ),
  )

  app.put(
    'customer/editStatus',
    changeHandler(world, ownerOnly, (customer, { body }) => {
      const status = body.number('status')
      const statusName = statuses[status]?.value
      if (!statusName || customer.is_temporary) return fail('没有这个状态')
      if (status !== LOST) return updateCustomer(world, customer, `修改为${statusName}`, { status })
      if (!body.text('reason')) return fail('请选择战败原因')
      const orderError = openOrderError(world, customer, '请先退单')
      if (orderError) return fail(orderError)
      returnToPool(world, customer, `${statusName}：${body.text('reason')}`, { status })
    }),
  )

  app.post(
    'customer/receiveCustomer',
    changeHandler(world, poolOnly, (customer, { account }) =>
      takeFromPool(world, customer, account, `${account.name}领取`),
    ),
  )

  app.post('customer/distributionCustomer', (call) => assignFromPool(world, call, call.body.list('customerIDs')))

  app.put(
    'customer/recoveryCustomer',
    changeHandler(
      world,
      (customer, account) => bossOnly(customer, account) || openOrderError(world, customer, '不能回收'),
      (customer, { account }) => {
        if (!isOwn(customer, account)) notifyReturned(world, customer, `已被店总收回到${poolName(customer)}`)
        returnToPool(world, customer, '店总回收')
      },
    ),
  )

  app.delete(
    'customer/del',
    changeHandler(
      world,
      (customer, account) =>
        bossOnly(customer, account) || poolOnly(customer) || openOrderError(world, customer, '不能删除'),
      (customer) => {
        for (const unpaid of openOrders(world, customer)) cancelUnpaid(world, unpaid)
        const all = customersOf(world)
        all.splice(all.indexOf(customer), 1)
      },
    ),
  )

  app.post(
    'customer/associatedUser',
    changeHandler(world, anybody, (customer, { body }) => {
      const user_id = body.number('userID')
      if (!user_id) return fail('没有找到该用户')
      // An account belongs to one customer of a store only.
      const { shop_id } = customer
      for (const other of customersOf(world))
        if (other.shop_id === shop_id && other.user_id === user_id) other.user_id = 0
      updateCustomer(world, customer, '关联了小程序用户', { user_id })
    }),
  )

  app.post(
    'customer/addActionLog',
    changeHandler(world, anybody, (customer, { account, body }) => {
      if (body.number('actionCode') !== CALLED) return fail('没有这个操作')
      phoneCallsOf(world).push({ time: world.now(), by: account.id, shop_id: account.shop_id })
      customer.last_action_log = { create_time: world.now(), action_explain: CALLED_TEXT }
    }),
  )

  app.put(
    'customer/lastVisitInfo',
    changeHandler(world, anybody, (customer) => void (customer.info_last_visit_time = world.now())),
  )
}
