import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => {
  const [provider, dealer] = ['13800000036', '13800000051'].map((phone) => world.known(phone))
  return {
    '/pages/client/sourceShopCentre/sourceShopCentre': { shopID: provider?.shop_id },
    '/pages/client/sourceStaffCentre/sourceStaffCentre': { subID: provider?.id },
    '/pages/client/dealerShopCentre/dealerShopCentre': { shopID: dealer?.shop_id },
    '/pages/client/dealerStaffCentre/dealerStaffCentre': { subID: dealer?.id },
  }
}
