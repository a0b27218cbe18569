import { writeDate } from '../../../src/utils/date/pattern'
import { ok, paged, refuse, type Area } from '../../calls'
import { isRecord } from '../../fields'
import { part } from '../../part'
import { models } from '../car/models'
import { carxing } from '../car/looks'
import { DAY, HOUR, nth } from '../../sample'
import { anybody, changing } from './life'
import { found, GONE } from './lists'
import { touch, type Follow } from './records'
import { customersOf } from './sample'
import type { World } from '../../world'

/** Somebody comes to the store, or has said so. */
interface Arrival {
  id: number
  customer_id: number
  create_time: number
  arrival_time: number
  remind_time: number
  remark: string
  is_arrival: -1 | 0 | 1
}

/** The newest lead that somebody follows is on his way. */
export const arrivalsOf = part((world: World): Arrival[] => {
  const now = world.now()
  const leads = customersOf(world).filter(({ is_temporary, sub_account_id }) => is_temporary && sub_account_id)
  return leads.slice(0, 1).map(({ id }) => ({
    id: 1,
    customer_id: id,
    create_time: now - 20 * HOUR,
    arrival_time: now + HOUR,
    remind_time: now,
    remark: '带家人一起看车，准备好试驾车',
    is_arrival: 0,
  }))
})

/** What was done for a customer, what is still to do, and what he looked at himself. */
export const calls: Area = (app, world) => {
  const write = (follows: Follow[], follow: Omit<Follow, 'id'>) => {
    follows.push({ id: world.newId(), ...follow })
    follows.sort((a, b) => b.follow_time - a.follow_time)
  }

  app.get('customer/salesFollowList', ({ account, query }) => {
    const customer = found(world, account, query.number('customerID'))
    if (!customer) return refuse(GONE)
    if (customer.follows.length === 0) return ok([])
    const { data, total } = paged(customer.follows, query)
    const rows = data.map(({ enclosure, isTask: _task, isFormer: _former, ...row }) => ({
      ...row,
      sub_account_name: world.account(row.sub_account_id)?.name ?? '',
      // So the app has always read it.
      enlosure: enclosure,
    }))
    return ok({ data: rows, total })
  })

  app.post(
    'customer/addFollowRecord',
    changing(world, anybody, (customer, { account, body }) => {
      if (!body.text('content').trim()) return refuse('请输入跟进内容')
      write(customer.follows, {
        title: '销售跟进',
        content: body.text('content'),
        follow_time: body.number('followTime', world.now()),
        sub_account_id: account.id,
        enclosure: body
          .list('enclosure')
          .filter(isRecord)
          .map(({ url, type }) => ({ url: String(url), type: Number(type) })),
      })
      touch(world, customer, '写了跟进记录')
    }),
  )

  app.delete('customer/delFollowRecord', ({ account, query }) => {
    const id = query.number('followID')
    const customer = customersOf(world).find(({ follows }) => follows.some((follow) => follow.id === id))
    const follow = customer?.follows.find((other) => other.id === id)
    if (!customer || !follow) return refuse('该跟进记录已被删除')
    if (follow.sub_account_id !== account.id) return refuse('只能删除自己的跟进记录')
    customer.follows = customer.follows.filter((other) => other !== follow)
    return ok(null, '删除成功')
  })

  app.post(
    'customer/createFollowTask',
    changing(world, anybody, (customer, { account, body }) => {
      const remindTime = body.number('remindTime')
      if (remindTime <= world.now()) return refuse('提醒时间不能早于当前时间')
      write(customer.follows, {
        title: '回访提醒',
        content: `${body.text('content')}（${writeDate(remindTime * 1000, 'MM-dd hh:mm')} 提醒）`,
        follow_time: world.now(),
        sub_account_id: account.id,
        enclosure: [],
        isTask: true,
      })
    }),
  )

  app.post(
    'customer/addArrivalRemind',
    changing(world, anybody, (customer, { body }) => {
      const id = world.newId()
      arrivalsOf(world).push({
        id,
        customer_id: customer.id,
        create_time: world.now(),
        arrival_time: body.number('arrivalTime'),
        remind_time: body.number('remindTime'),
        remark: body.text('remark'),
        is_arrival: 0,
      })
      touch(world, customer, '预约到店')
      return ok({ id }, '保存成功')
    }),
  )

  app.get('customer/browseRecords', ({ account, query }) => {
    const customer = found(world, account, query.number('customerID'))
    if (!customer) return refuse(GONE)
    const { user_id } = customer
    const seen = (from: number, count: number) =>
      Array.from({ length: user_id ? count : 0 }, (_, index) => {
        const model = nth(models, user_id * 3 + from + index * 7)
        return {
          // As text, as the server sums it up.
          total: `${1 + ((user_id + index * 3) % 6)}`,
          time: world.now() - HOUR - index * DAY,
          carxing: { ...carxing(model, nth(['white', 'grey', 'blue'], index)), price: model.price },
        }
      })
    return ok({ car: seen(0, 1 + (user_id % 5)), usedCar: seen(40, user_id % 4) })
  })
}
