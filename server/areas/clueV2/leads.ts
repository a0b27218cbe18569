import { fail, ok, paged, type Area } from '../../calls'
import { arrivalsOf } from '../customer/arrivals'
import { addCustomer, anybody, assignFromPool, changeHandler, openOrderError, ownerOnly } from '../customer/changes'
import { INVALID, POTENTIAL, sources, stages } from '../customer/choices'
import { customerList, findCustomer, NOT_FOUND } from '../customer/lists'
import {
  infoOf,
  isOwn,
  knownSince,
  matches,
  returnToPool,
  rowOf,
  updateCustomer,
  type Customer,
} from '../customer/records'
import { colleague, subordinatesOf } from '../customer/staff'
import { partnerWith } from '../partner/partners'
import { customersBy } from '../partner/referrals'
import { isBoss } from '../subAccount/rules'

const intentionOf = ({ intentions: [intention] }: Customer) =>
  intention && {
    lastIntention: {
      business_type: intention.business_type,
      carxing_id: intention.carxing_id,
      carxing: { fullname: intention.carxing_fullname },
    },
  }

/** Leads: records that haven't been converted to customers yet. */
export const calls: Area = (app, world) => {
  const lead = { lead: true }

  app.post('clueV2/list', (call) => customerList(world, call, (customer) => isOwn(customer, call.account), lead))

  app.post('clueV2/subordinateList', (call) => {
    const below = subordinatesOf(world, call.account)
    return customerList(world, call, ({ sub_account_id }) => below.has(sub_account_id), lead)
  })

  app.post('clueV2/poolList', (call) => customerList(world, call, ({ sub_account_id }) => sub_account_id === 0, lead))

  app.get('clueV2/info', ({ account, query }) => {
    const customer = findCustomer(world, account, query.number('customerID'))
    if (!customer) return fail(NOT_FOUND)
    const owner = world.account(customer.sub_account_id)
    return ok({
      ...infoOf(world, customer),
      source_text: sources[customer.source] ?? '',
      subAccount: owner ? { id: owner.id, name: owner.name } : null,
    })
  })

  app.post('clueV2/createClue', ({ account, body }) => {
    if (!isBoss(account)) return fail('只有店总可以操作')
    const owner = colleague(world, account, body.number('subAccountID'))
    return addCustomer(world, account, body, { is_temporary: 1, status: 0, sub_account_id: owner?.id ?? 0 })
  })

  app.get('clueV2/partnerRecommendList', ({ account, query }) => {
    const partner = partnerWith(world, account, query.number('user_id'))
    if (!partner) return fail('没有找到该合伙人')
    const { data, total } = paged(customersBy(world, partner).filter(matches(query)), query)
    const rows = data.map((customer) => ({
      ...rowOf(world, customer),
      create_time: knownSince(customer),
      ...intentionOf(customer),
    }))
    return ok({ data: rows, total })
  })

  app.post(
    'clueV2/editStatus',
    changeHandler(world, ownerOnly, (customer, { body }) => {
      const status = body.number('status', -1)
      const stageName = stages[status]
      if (!stageName || !customer.is_temporary) return fail('没有这个阶段')
      if (status !== INVALID) return updateCustomer(world, customer, `修改为${stageName}`, { status })
      if (!body.text('reason').trim()) return fail('请输入无效原因')
      const orderError = openOrderError(world, customer, '请先退单')
      if (orderError) return fail(orderError)
      returnToPool(world, customer, `${stageName}：${body.text('reason').trim()}`, { status })
    }),
  )

  app.post('clueV2/distributionClue', (call) => assignFromPool(world, call, call.body.list('clueIDs')))

  app.put(
    'clueV2/firstVisitInfo',
    changeHandler(world, anybody, (customer) => void (customer.info_first_visit_time ||= world.now())),
  )

  app.get('clueV2/arrivalRemindInfo', ({ account, query }) => {
    const arrival = arrivalsOf(world).find(({ id }) => id === query.number('arrivalID'))
    const customer = arrival && findCustomer(world, account, arrival.customer_id)
    if (!arrival || !customer) return fail('该预约已被删除')
    const { came: _came, ...reminder } = arrival
    return ok({ ...reminder, customer: { id: customer.id, customer_name: customer.customer_name } })
  })

  /** An appointment can be answered only once. A lead who came becomes a customer. */
  const addArrivalCall = (path: string, came: boolean) =>
    app.post(path, ({ account, body }) => {
      const arrival = arrivalsOf(world).find(({ id }) => id === body.number('arrivalID'))
      const customer = arrival && findCustomer(world, account, arrival.customer_id)
      if (!arrival || !customer) return fail('该预约已被删除')
      if (arrival.is_arrival !== 0) return fail('该预约已处理')
      arrival.is_arrival = came ? 1 : -1
      if (came) arrival.came = { time: world.now(), by: customer.sub_account_id || account.id }
      const becomes = came && customer.is_temporary ? { is_temporary: 0 as const, status: POTENTIAL } : {}
      updateCustomer(world, customer, came ? '客户已到店' : '客户未到店', becomes)
      return ok(null, '提交成功')
    })
  addArrivalCall('clueV2/confirmArrival', true)
  addArrivalCall('clueV2/notArrival', false)
}
