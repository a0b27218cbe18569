import { phoneOf } from '../../server/people'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => {
  const [provider, dealer] = [phoneOf.provider, phoneOf.dealer].map((phone) => world.requireAccount(phone))
  return {
    '/pages/client/sourceShopCentre/sourceShopCentre': { shopID: provider?.shop_id },
    '/pages/client/sourceStaffCentre/sourceStaffCentre': { subID: provider?.id },
    '/pages/client/dealerShopCentre/dealerShopCentre': { shopID: dealer?.shop_id },
    '/pages/client/dealerStaffCentre/dealerStaffCentre': { subID: dealer?.id },
  }
}
