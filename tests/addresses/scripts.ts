import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = () => ({
  '/pages/shop/verbalTrick/search/search': { type: 1 },
  '/pages/shop/verbalTrickDetail/verbalTrickDetail': { type: 1, id: 1 },
  '/pages/shop/verbalTrickForm/verbalTrickForm': { formType: 'add_group_sel', type: 2 },
  '/pages/shop/groupManagement/groupManagement': { type: 2 },
  '/pages/shop/selectGroup/selectGroup': { type: 2 },
})
