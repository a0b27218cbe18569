import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = () => ({
  '/pages/shop/sales-report/sales-report': {
    params: { type: 'customer', dateType: 7, subAccountID: 0, departmentID: 0, index: 1, model: 'sale' },
  },
})
