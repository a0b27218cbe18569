import { ok, refuse, type Area } from '../calls'
import { LOST, POTENTIAL } from './customer/choices'
import { changing, formFault, ownerOnly, paidFault, poolIfLost, written } from './customer/life'
import { touch } from './customer/records'

export const calls: Area = (app, world) => {
  app.put(
    'clue/convertToCustomer',
    changing(
      world,
      ownerOnly,
      (customer, { account, body }) => {
        if (!customer.is_temporary) return refuse('该线索已转为客户')
        const fault = formFault(world, account, body, customer)
        if (fault) return refuse(fault)
        const change = { status: POTENTIAL, ...written(body) }
        const held = change.status === LOST && paidFault(world, customer, '请先退单')
        if (held) return refuse(held)
        touch(world, customer, '转为客户', { ...change, is_temporary: 0 })
        poolIfLost(world, customer)
        return ok(null, '转为客户成功')
      },
      'clueID',
    ),
  )
}
