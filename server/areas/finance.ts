import { ok, type Area } from '../calls'

/** The money of a store. */
export const calls: Area = (app, world) => {
  app.get('finance/finance', ({ account }) => {
    const balance = (world.store(account.shop_id)?.balance ?? 0).toFixed(2)
    return ok({ balance, canWithDrw: balance, freeze: '0.00' })
  })
}
