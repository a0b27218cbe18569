import { isDeepStrictEqual } from 'node:util'
import { groupThousands, minus, numberOf } from '../../../src/model/money'
import {
  AWAITS_BALANCE,
  AWAITS_CONTRACT,
  AWAITS_DELIVERY,
  AWAITS_DEPOSIT,
  DELIVERED,
  OFFLINE,
  ONLINE,
  WITHDRAWN,
} from '../../../src/model/order'
import { ok, fail, type Envelope, type Area, type SignedCall } from '../../calls'
import type { Fields } from '../../fields'
import { notify } from '../../notify'
import { orderPage } from '../../pages'
import type { World } from '../../world'
import { updateCustomer } from '../customer/records'
import { customersOf } from '../customer/sample'
import { newcomersOf, referrerOf, partnerNamedBy } from '../partner/partners'
import { appUsersOf } from '../user'
import { planIn } from './creating'
import { NOT_FOUND, orderWith } from './lists'
import { isOwner, owed, type Collection, type Order } from './records'
import { cancelUnpaid, ordersOf, payingUser } from './sample'

const BOUGHT = 3

/** Advances the status after a payment or signature. A trade-in may leave nothing to pay. */
function settle(order: Order) {
  const hasDeposit = order.collections.some(
    ({ collection_type, pay_time }) => collection_type === 'deposit' && pay_time,
  )
  if (order.status === AWAITS_DEPOSIT && hasDeposit) order.status = AWAITS_CONTRACT
  if (order.status === AWAITS_CONTRACT && order.contract?.status === 1) order.status = AWAITS_BALANCE
  if (order.status === AWAITS_BALANCE && owed(order) <= 0) order.status = AWAITS_DELIVERY
}

function collect(
  world: World,
  order: Order,
  { account, body }: SignedCall,
  collection_type: Collection['collection_type'],
): Envelope {
  const files = body.texts('attachment')
  const pay_type = body.number('payType')
  if (pay_type !== ONLINE && pay_type !== OFFLINE) return fail('请选择收款方式')
  if (pay_type === OFFLINE && files.length === 0) return fail('请上传凭证')
  const now = world.now()
  const collection: Collection = {
    id: world.newId(),
    collection_type,
    pay_type,
    pay_amount: numberOf(body.text('payAmount')),
    pay_time: pay_type === OFFLINE ? now : 0,
    create_time: now,
    username: account.name,
    attachment: files.map((file_path, index) => ({ id: index + 1, file_path })),
  }
  order.collections.push(collection)
  settle(order)
  return ok({ id: collection.id }, pay_type === OFFLINE ? '收款成功' : '已发起收款')
}

/** Paying requires an account in the customers' app: create one if needed, and link it to the customer. */
function joinApp(world: World, order: Order) {
  const customer = customersOf(world).find(({ id }) => id === order.customer_id)
  if (!customer) return
  if (!customer.user_id) {
    const { customer_name: username, phone } = customer
    const id = payingUser(customer.id)
    appUsersOf(world).push({ id, username, phone, avatar_image: '', reg_region: '浙江省 杭州市' })
    newcomersOf(world).set(id, partnerNamedBy(world, customer))
    customer.user_id = id
  }
  order.user_id = customer.user_id
  order.partner_id = referrerOf(world, customer)
}

/** The customer pays the last requested amount. */
export function customerPays(world: World, order: Order) {
  const open = order.collections.findLast(({ pay_time }) => pay_time === 0)
  if (!open) throw new Error('该订单没有待支付的款项')
  open.pay_time = world.now()
  if (!order.user_id) joinApp(world, order)
  settle(order)
  notifySeller(world, order, `客户${order.username}已支付${groupThousands(open.pay_amount)}元`)
}

const notifySeller = (world: World, order: Order, message: string) => notify(world, order, message, orderPage(order.id))

export function customerAnswers(world: World, order: Order, isConfirmed: boolean) {
  const { contract } = order
  if (!contract || contract.status !== 0 || !order.send_contract || order.status !== AWAITS_CONTRACT)
    throw new Error('没有发给客户确认的合同')
  contract.status = isConfirmed ? 1 : -1
  settle(order)
  notifySeller(world, order, `客户${order.username}${isConfirmed ? '已确认' : '拒绝了'}购车合同`)
}

/** Buyer and payment plan of a contract. The general form contains only the name; the rest comes from the order. */
function termsIn(order: Order, body: Fields) {
  const { phone, hire_purchase, down_payment, monthly_payment, number_of_periods } = order
  const orderPlan = { hire_purchase: Math.max(0, hire_purchase), down_payment, monthly_payment, number_of_periods }
  return {
    username: body.text('username').trim(),
    phone: body.has('phone') ? body.text('phone').trim() : phone,
    ...(body.has('hire_purchase') ? planIn(body) : orderPlan),
  }
}

function contractError(order: Order, body: Fields) {
  const { username, phone, hire_purchase } = termsIn(order, body)
  if (!username) return '请输入客户名称'
  if (!phone) return '请输入客户手机'
  if (!body.text('totalAmount')) return '请输入合同金额'
  if (![0, 1].includes(hire_purchase)) return '请选择购车方案'
  // In a trade-in, the old car may be worth more than the new one.
  if (order.business_type !== 'displace' && minus(body.text('totalAmount'), order.deposit) <= 0)
    return '合同金额必须大于定金金额'
}

const carFields = {
  license_time: 'number',
  mileage: 'number',
  license_city: 'text',
  car_frame_number: 'text',
  old_carxing_license_time: 'number',
  old_carxing_mileage: 'number',
  old_carxing_license_city: 'text',
  order_price: 'number',
  old_discount_price: 'number',
} as const

/** Saves a contract. Its data about buyer, car and payment also replaces the order's. */
function saveContract(world: World, order: Order, body: Fields, out_trade_no: string) {
  const before = structuredClone(order)
  const terms = termsIn(order, body)
  const car = Object.entries(carFields).flatMap(([key, kind]) => (body.has(key) ? [[key, body[kind](key)]] : []))
  Object.assign(order, terms, Object.fromEntries(car))
  order.contract = {
    id: order.contract?.id ?? world.newId(),
    out_trade_no,
    status: before.contract?.status ?? 0,
    sign_time: body.number('signTime', world.now()),
    ...terms,
    total_amount: numberOf(body.text('totalAmount')),
    remark: body.text('remark'),
  }
  // An unchanged contract stays confirmed. A changed or refused one has to be sent to the customer again.
  if (order.contract.status !== -1 && isDeepStrictEqual(order, before)) return
  order.contract.status = 0
  order.send_contract = 0
  order.status = AWAITS_CONTRACT
}

export const calls: Area = (app, world) => {
  /** Handles a step that only the order's owner can take, and only in certain states. */
  const stepHandler =
    (states: number[], change: (order: Order, call: SignedCall) => Envelope, key = 'id') =>
    (call: SignedCall): Envelope => {
      const order = orderWith(world, call.account, call.body.number(key))
      if (!order) return fail(NOT_FOUND)
      if (!isOwner(order, call.account)) return fail('只有订单负责人可以操作')
      if (!states.includes(order.status)) return fail('订单状态已变化，请刷新后重试')
      return change(order, call)
    }

  app.post(
    'userOrder/depositCollection',
    stepHandler(
      [AWAITS_DEPOSIT],
      (order, call) => {
        if (order.collections.length > 0) return fail('订单已存在，请勿再次发起')
        if (numberOf(call.body.text('payAmount')) !== order.deposit) return fail('定金金额不正确')
        return collect(world, order, call, 'deposit')
      },
      'orderID',
    ),
  )

  app.post(
    'userOrder/retainageCollection',
    stepHandler(
      [AWAITS_BALANCE],
      (order, call) => {
        const amount = call.body.text('payAmount')
        if (!(numberOf(amount) > 0)) return fail('请输入收款金额')
        if (minus(owed(order), amount) < 0) return fail('收款金额不能大于待收金额')
        const before = order.collections
        // A new payment cancels earlier requests that are still unpaid.
        order.collections = before.filter(({ pay_time }) => pay_time > 0)
        const answer = collect(world, order, call, 'retainage')
        if (answer.code !== 0) order.collections = before
        return answer
      },
      'orderID',
    ),
  )

  app.get('userOrder/contractOutTradeNo', () => ok({ outTradeNo: `HT${world.now()}${world.newId()}` }))

  app.post(
    'userOrder/createContract',
    stepHandler(
      [AWAITS_CONTRACT],
      (order, { body }) => {
        const error = order.contract ? '该订单已有合同' : contractError(order, body)
        if (error) return fail(error)
        saveContract(world, order, body, body.text('outTradeNo') || `HT${world.now()}${order.id}`)
        return ok({ id: order.contract?.id }, '创建成功')
      },
      'orderID',
    ),
  )

  app.post('userOrder/editContract', (call) => {
    const order = ordersOf(world).find(({ contract }) => contract?.id === call.body.number('id'))
    if (!order?.contract || order.shop_id !== call.account.shop_id) return fail('没有找到该合同')
    if (!isOwner(order, call.account)) return fail('只有订单负责人可以操作')
    if (![AWAITS_CONTRACT, AWAITS_BALANCE, AWAITS_DELIVERY].includes(order.status))
      return fail('订单已结束，合同不能修改')
    const error = contractError(order, call.body)
    if (error) return fail(error)
    saveContract(world, order, call.body, order.contract.out_trade_no)
    return ok(null, '保存成功')
  })

  app.post(
    'userOrder/sendContract',
    stepHandler([AWAITS_CONTRACT], (order) => {
      if (order.contract?.status !== 0) return fail('没有待确认的合同')
      order.send_contract = 1
      return ok(null, '提醒客户成功')
    }),
  )

  app.post(
    'userOrder/delivery',
    stepHandler([AWAITS_DELIVERY], (order, { account }) => {
      order.status = DELIVERED
      order.delivered = { time: world.now(), by: account.id }
      const customer = customersOf(world).find(({ id }) => id === order.customer_id)
      if (customer) {
        // Customers with referrals (status 2) keep their status.
        const status = !customer.is_temporary && customer.status === 2 ? 2 : BOUGHT
        updateCustomer(world, customer, `${account.name}完成了交车`, { is_temporary: 0, status })
      }
      return ok(null, '交车成功')
    }),
  )

  app.post(
    'userOrder/chargeback',
    stepHandler([AWAITS_CONTRACT, AWAITS_BALANCE, AWAITS_DELIVERY], (order) => {
      order.status = WITHDRAWN
      order.collections = order.collections.filter(({ pay_time }) => pay_time > 0)
      return ok(null, '退单成功')
    }),
  )

  app.post(
    'userOrder/addAttachment',
    stepHandler([AWAITS_DEPOSIT, AWAITS_CONTRACT, AWAITS_BALANCE, AWAITS_DELIVERY, DELIVERED], (order, { body }) => {
      for (const file_path of body.texts('attachment')) order.attachment.push({ id: world.newId(), file_path })
      return ok(null, '提交成功')
    }),
  )

  const orderField = { name: 'order', label: '订单编号（留空为最近发起的一笔）' }
  const orderIn = (input: Fields, isDefault: (order: Order) => boolean) => {
    const wanted = input.number('order')
    const order = ordersOf(world).find((one) => (wanted ? one.id === wanted : isDefault(one)))
    if (!order) throw new Error('没有这笔订单')
    return order
  }
  world.simulatedEvents.push(
    {
      name: 'customerPays',
      label: '客户支付订单款项',
      fields: [orderField],
      run: (input) =>
        customerPays(
          world,
          orderIn(input, ({ collections }) => collections.some(({ pay_time }) => pay_time === 0)),
        ),
    },
    {
      name: 'customerGivesUp',
      label: '客户取消未付定金的订单',
      fields: [orderField],
      run: (input) =>
        cancelUnpaid(
          world,
          orderIn(input, ({ status }) => status === AWAITS_DEPOSIT),
        ),
    },
    {
      name: 'customerAnswersContract',
      label: '客户确认或拒绝合同',
      fields: [orderField, { name: 'answer', label: '答复', choices: { confirm: '确认', refuse: '拒绝' } }],
      run: (input) =>
        customerAnswers(
          world,
          orderIn(input, ({ contract, send_contract }) => contract?.status === 0 && send_contract === 1),
          input.choice('answer', ['confirm', 'refuse']) === 'confirm',
        ),
    },
  )
}
