import { customerCouponsOf } from '../../server/areas/coupon/customers'
import { ledgerOf } from '../../server/areas/finance/ledger'
import { phoneOf } from '../../server/people'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => {
  const provider = world.store(world.requireAccount(phoneOf.provider).shop_id)
  return {
    '/pages/mine/mycarList/mycarList': { id: provider?.id, name: provider?.name },
    '/pages/management/withdrawDeposit/withdrawDeposit': { canWithDrw: '12860.50' },
    '/pages/mine/couponDetail/couponDetail': { type: 'user_coupon', coupon_code: customerCouponsOf(world)[0]?.code },
    '/pages/mine/dealDetail/dealDetail': { id: ledgerOf(world)[0]?.id },
  }
}
