import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = () => ({
  '/pages/management/customerInventory/customerInventory': { fromType: 'order_form_new' },
})
