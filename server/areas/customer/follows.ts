import { fail, ok, paged, type Area } from '../../calls'
import { isRecord } from '../../fields'
import type { Account } from '../../records'
import { DAY, HOUR, nth } from '../../sample'
import { clockAt } from '../../times'
import type { World } from '../../world'
import { carxing } from '../car/looks'
import { models } from '../car/models'
import { anybody, changeHandler } from './changes'
import { findCustomer, NOT_FOUND } from './lists'
import { updateCustomer, type Customer, type Follow } from './records'
import { addReminder } from './reminders'
import { customersOf } from './sample'

function write(world: World, { follows }: Customer, follow: Omit<Follow, 'id'>): Follow {
  const written = { id: world.newId(), ...follow }
  follows.push(written)
  follows.sort((a, b) => b.follow_time - a.follow_time)
  return written
}

/** Adds a follow-up task, with a reminder. */
export function addFollowUpTask(world: World, customer: Customer, { id }: Account, content: string, time: number) {
  const task = write(world, customer, {
    title: '回访提醒',
    content: `${content}（${clockAt(time).slice(5)} 提醒）`,
    follow_time: world.now(),
    sub_account_id: id,
    enclosure: [],
    isTask: true,
  })
  const message = `跟进${customer.customer_name}：${content}`
  const isOver = () => !customer.follows.includes(task)
  addReminder(world, { time, customer_id: customer.id, by: id, message, isOver })
}

/** Follow-ups and tasks, and the models that a customer has viewed. */
export const calls: Area = (app, world) => {
  app.get('customer/salesFollowList', ({ account, query }) => {
    const customer = findCustomer(world, account, query.number('customerID'))
    if (!customer) return fail(NOT_FOUND)
    if (customer.follows.length === 0) return ok([])
    const { data, total } = paged(customer.follows, query)
    const rows = data.map(({ enclosure, isTask: _task, isFormer: _former, ...row }) => ({
      ...row,
      sub_account_name: world.account(row.sub_account_id)?.name ?? '',
      // The app expects this misspelling.
      enlosure: enclosure,
    }))
    return ok({ data: rows, total })
  })

  app.post(
    'customer/addFollowRecord',
    changeHandler(world, anybody, (customer, { account, body }) => {
      if (!body.text('content').trim()) return fail('请输入跟进内容')
      write(world, customer, {
        title: '销售跟进',
        content: body.text('content'),
        follow_time: body.number('followTime', world.now()),
        sub_account_id: account.id,
        enclosure: body
          .list('enclosure')
          .filter(isRecord)
          .map(({ url, type }) => ({ url: String(url), type: Number(type) })),
      })
      updateCustomer(world, customer, '写了跟进记录')
    }),
  )

  app.delete('customer/delFollowRecord', ({ account, query }) => {
    const id = query.number('followID')
    const customer = customersOf(world).find(({ follows }) => follows.some((follow) => follow.id === id))
    const follow = customer?.follows.find((other) => other.id === id)
    if (!customer || !follow) return fail('该跟进记录已被删除')
    if (follow.sub_account_id !== account.id) return fail('只能删除自己的跟进记录')
    customer.follows = customer.follows.filter((other) => other !== follow)
    return ok(null, '删除成功')
  })

  app.post(
    'customer/createFollowTask',
    changeHandler(world, anybody, (customer, { account, body }) => {
      const remindTime = body.number('remindTime')
      if (remindTime <= world.now()) return fail('提醒时间不能早于当前时间')
      addFollowUpTask(world, customer, account, body.text('content'), remindTime)
    }),
  )

  app.get('customer/browseRecords', ({ account, query }) => {
    const customer = findCustomer(world, account, query.number('customerID'))
    if (!customer) return fail(NOT_FOUND)
    const { user_id } = customer
    const viewedModels = (from: number, count: number) =>
      Array.from({ length: user_id ? count : 0 }, (_, index) => {
        const model = nth(models, user_id * 3 + from + index * 7)
        return {
          // The server sends sums as text.
          total: `${1 + ((user_id + index * 3) % 6)}`,
          time: world.now() - HOUR - index * DAY,
          carxing: { ...carxing(model, nth(['white', 'grey', 'blue'], index)), price: model.price },
        }
      })
    return ok({ car: viewedModels(0, 1 + (user_id % 5)), usedCar: viewedModels(40, user_id % 4) })
  })
}
