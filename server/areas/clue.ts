import { ok, refuse, type Area } from '../calls'
import { changing, formFault, ownerOnly, poolIfLost, written } from './customer/life'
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
        touch(world, customer, '转为客户', { status: 1, ...written(body), is_temporary: 0 })
        poolIfLost(world, customer)
        return ok(null, '转为客户成功')
      },
      'clueID',
    ),
  )
}
