import { profileForm } from '../../src/model/storeProfile'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => ({
  '/pages/mine/uploadShopPhoto/uploadShopPhoto': {
    baseInfo: profileForm(world.store(world.known('13800000026').shop_id)),
  },
})
