import { fail, ok, type Area } from '../calls'
import { changeHandler, formError, openOrderError, ownerOnly, poolIfLost, readForm } from './customer/changes'
import { LOST, POTENTIAL } from './customer/choices'
import { updateCustomer } from './customer/records'

export const calls: Area = (app, world) => {
  app.put(
    'clue/convertToCustomer',
    changeHandler(
      world,
      ownerOnly,
      (customer, { account, body }) => {
        if (!customer.is_temporary) return fail('该线索已转为客户')
        const error = formError(world, account, body, customer)
        if (error) return fail(error)
        const change = { status: POTENTIAL, ...readForm(body) }
        const orderError = change.status === LOST && openOrderError(world, customer, '请先退单')
        if (orderError) return fail(orderError)
        updateCustomer(world, customer, '转为客户', { ...change, is_temporary: 0 })
        poolIfLost(world, customer)
        return ok(null, '转为客户成功')
      },
      'clueID',
    ),
  )
}
