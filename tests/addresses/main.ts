import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = () => ({
  '/pages/main/JRegister/JRegister': { phone: '13911112222' },
})
