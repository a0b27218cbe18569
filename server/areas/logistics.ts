import { ok, type Area } from '../calls'
import { defineState } from '../state'

export const shippingOf = defineState((): Record<string, unknown>[] => [])

export const calls: Area = (app, world) => {
  app.post('logistics/create', ({ account, body }) => {
    shippingOf(world).unshift({ id: world.newId(), shop_id: account.shop_id, ...body.all })
    return ok(null, '提交成功')
  })
}
