import { ordersOf } from '../../server/areas/userOrder/sample'
import { phoneOf } from '../../server/people'
import { AWAITS_BALANCE } from '../../src/model/order'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => {
  const boss = world.requireAccount(phoneOf.boss).id
  const orderID = ordersOf(world).find(
    ({ sub_account_id, status }) => sub_account_id === boss && status === AWAITS_BALANCE,
  )?.id
  return {
    '/pages/management/orderDetail/orderDetail': { orderID },
    '/pages/management/uploadVoucher/uploadVoucher': { orderID },
  }
}
