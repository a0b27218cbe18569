import { numberOf } from '../../../src/model/money'
import { AWAITS_DELIVERY, AWAITS_DEPOSIT } from '../../../src/model/order'
import { fail, ok, type Area } from '../../calls'
import type { Fields } from '../../fields'
import { notify } from '../../notify'
import { customerPage } from '../../pages'
import type { Account } from '../../records'
import type { World } from '../../world'
import { modelOf } from '../car/models'
import { findByPhone, findCustomer } from '../customer/lists'
import { customerTitle } from '../customer/notices'
import { updateCustomer, type Customer } from '../customer/records'
import { referrerOf } from '../partner/partners'
import { applicationRules, paramOf } from '../subAccount/applications'
import { departmentOf } from '../subAccount/departments'
import { isBoss } from '../subAccount/rules'
import { registerTransferable } from '../subAccount/transfers'
import type { Order, Plan } from './records'
import { cancelUnpaid, isAbandoned, openOrders, orderOfIntention, ordersOf } from './sample'

const businesses: Record<string, string> = { new_car: '新车', buy_used_car: '买二手车', displace: '以旧换新' }

const optionalAmount = (body: Fields, key: string) => (body.text(key) ? numberOf(body.text(key)) : '')

export const planIn = (body: Fields): Plan => ({
  hire_purchase: body.number('hire_purchase', -1),
  down_payment: optionalAmount(body, 'down_payment'),
  monthly_payment: optionalAmount(body, 'monthly_payment'),
  number_of_periods: optionalAmount(body, 'number_of_periods'),
})

const isUnderway = ({ status }: Order) => status >= AWAITS_DEPOSIT && status <= AWAITS_DELIVERY

function formError(world: World, body: Fields): string | undefined {
  const missing = body.missing({ username: '请输入客户名称', phone: '请输入客户手机', carxing_name: '请选择产品' })
  if (missing) return missing
  if (!(body.text('business_type') in businesses)) return '业务类型不正确'
  if (!(numberOf(body.text('order_price')) > 0)) return '请输入正确的报价'
  if (!(numberOf(body.text('deposit')) > 0)) return '定金必须大于0'
  const intention = body.number('intention_product_id')
  const earlier = intention ? orderOfIntention(world, intention) : undefined
  if (earlier && isUnderway(earlier)) return '该意向产品已有进行中的订单'
}

function createOrder(world: World, account: Account, customer: Customer, body: Fields): Order {
  const now = world.now()
  const id = Math.max(8000, ...ordersOf(world).map((order) => order.id)) + 1
  const text = (key: string) => body.text(key).trim()
  const amount = (key: string) => numberOf(body.text(key))
  const order: Order = {
    id,
    shop_id: account.shop_id,
    out_trade_no: `${now}${id}`,
    intention_product_id: body.number('intention_product_id'),
    business_type: body.text('business_type'),
    status: AWAITS_DEPOSIT,
    create_type: '1',
    source: text('source'),
    username: text('username'),
    phone: text('phone'),
    customer_id: customer.id,
    user_id: customer.user_id,
    partner_id: referrerOf(world, customer),
    sub_account_id: account.id,
    create_time: now,
    delivered: null,
    carxing_id: body.number('carxing_id'),
    carxing_name: text('carxing_name') || (modelOf(body.number('carxing_id'))?.fullname ?? ''),
    carxing_appearance: text('carxing_appearance'),
    carxing_interior: text('carxing_interior'),
    car_num: body.number('car_num', 1),
    license_time: body.number('license_time'),
    mileage: optionalAmount(body, 'mileage'),
    license_city: text('license_city'),
    car_frame_number: text('car_frame_number'),
    old_carxing_id: body.number('old_carxing_id'),
    old_carxing_name: text('old_carxing_name'),
    old_carxing_appearance: text('old_carxing_appearance'),
    old_carxing_interior: text('old_carxing_interior'),
    old_carxing_license_time: body.number('old_carxing_license_time'),
    old_carxing_mileage: optionalAmount(body, 'old_carxing_mileage'),
    old_carxing_license_city: text('old_carxing_license_city'),
    order_price: amount('order_price'),
    old_discount_price: amount('old_discount_price'),
    deposit: amount('deposit'),
    usedCoupon: [],
    shop_remark: text('shop_remark'),
    ...planIn(body),
    commission_id: 0,
    contract: null,
    send_contract: 0,
    collections: [],
    attachment: [],
  }
  for (const former of openOrders(world, customer)) if (isAbandoned(world, former)) cancelUnpaid(world, former)
  ordersOf(world).unshift(order)
  updateCustomer(world, customer, `${account.name}创建了订单`, { sub_account_id: account.id })
  return order
}

export const calls: Area = (app, world) => {
  registerTransferable(world, {
    rows: () => ordersOf(world),
    owner: 'sub_account_id',
    counts: 'orderNum',
    open: isUnderway,
  })

  app.post('userOrder/create', ({ account, body }) => {
    const error = formError(world, body)
    if (error) return fail(error)
    const customer = findByPhone(world, account, body.text('phone'))
    if (!customer) return fail('该客户不存在,请先创建客户')
    if (customer.sub_account_id !== account.id) return fail('该客户不属于您，订单需店总审核')
    return ok({ id: createOrder(world, account, customer, body).id }, '添加成功')
  })

  applicationRules(world).set('user_order_audit', {
    describe({ account, relation_id, param }) {
      const customer = findCustomer(world, account, relation_id)
      if (!customer) return '该客户已被删除'
      const error = formError(world, param)
      if (error) return error
      const business = businesses[param.text('business_type')] ?? ''
      return { content: `${account.name}为客户${customer.customer_name}创建了${business}订单，请审核。` }
    },
    agree(application) {
      const applicant = world.account(application.sub_account_id)
      const customer = applicant && findCustomer(world, applicant, application.relation_id)
      if (!customer) return '该客户已被删除'
      const body = paramOf(application)
      const error = formError(world, body)
      if (error) return error
      const owner = world.account(customer.sub_account_id)
      if (owner && owner !== applicant && !isBoss(owner)) {
        const why = `的订单已由${applicant.name}创建并通过审核，该客户由${applicant.name}负责`
        notify(world, owner.id, `${customerTitle(customer)}${why}`, customerPage(customer).replace('myData', 'subData'))
      }
      application.owner_id = customer.sub_account_id
      application.user_order_id = createOrder(world, applicant, customer, body).id
    },
    more(application) {
      const applicant = world.account(application.sub_account_id)
      const customer = applicant && findCustomer(world, applicant, application.relation_id)
      const owner = customer && world.account(application.owner_id ?? customer.sub_account_id)
      const body = paramOf(application)
      return {
        orderInfo: {
          business_type: body.text('business_type'),
          carxing_name: body.text('carxing_name'),
          old_carxing_name: body.text('old_carxing_name'),
          customer: customer && {
            id: customer.id,
            is_temporary: customer.is_temporary,
            customer_name: customer.customer_name,
          },
          customerAccount: owner && { name: owner.name, department: departmentOf(world, owner) },
        },
      }
    },
  })
}
