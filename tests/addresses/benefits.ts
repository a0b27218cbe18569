import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => {
  const provider = world.store(world.known('13800000036').shop_id)
  return { '/pages/mine/mycarList/mycarList': { id: provider?.id, name: provider?.name } }
}
