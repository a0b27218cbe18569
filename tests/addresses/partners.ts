import { partnersOf } from '../../server/areas/partner/partners'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => {
  const id = partnersOf(world)[0]?.id
  return {
    '/pages/mine/partnerInfo/partnerInfo': { id },
    '/pages/marketing/agentDetail/agentDetail': { id },
    '/pages/marketing/agentForm/agentForm': { id },
  }
}
