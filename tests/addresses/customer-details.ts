import { customersOf } from '../../server/areas/customer/sample'
import { phoneOf } from '../../server/people'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => {
  const boss = world.requireAccount(phoneOf.boss).id
  const own = customersOf(world).filter(({ sub_account_id }) => sub_account_id === boss)
  return {
    '/pages/management/customerDetail/customerDetail': {
      id: own.find(({ is_temporary, user_id }) => !is_temporary && user_id > 0)?.id,
      type: 'mine',
    },
    '/pages/management/clueDetail/clueDetail': {
      id: own.find(({ is_temporary }) => is_temporary)?.id,
      type: 'myData',
    },
  }
}
