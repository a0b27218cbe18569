import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = () => ({
  '/pages/marketing/personalData/personalData': { name: '何文舟', phone: '13800000061', contacts_id: 61 },
  '/pages/marketing/mapSearch/mapSearch': { type: 'add' },
})
