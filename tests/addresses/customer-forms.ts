import { customersOf } from '../../server/areas/customer/sample'
import { phoneOf } from '../../server/people'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => {
  const boss = world.requireAccount(phoneOf.boss).id
  const own = customersOf(world).filter(({ sub_account_id }) => sub_account_id === boss)
  const lead = own.find(({ is_temporary }) => is_temporary)
  const customer = own.find(({ is_temporary, user_id }) => !is_temporary && user_id > 0)
  return {
    '/pages/management/customerInventory/customerInventory': { fromType: 'order_form_new' },
    '/pages/management/customerForm/customerForm': { type: 'edit', id: customer?.id },
    '/pages/management/clueForm/clueForm': { type: 'edit', id: lead?.id },
    '/pages/management/transferCustomerForm/transferCustomerForm': {
      id: lead?.id,
      name: lead?.customer_name,
      phone: lead?.phone,
    },
    '/pages/management/customerFollowForm/customerFollowForm': { customerID: customer?.id },
    '/pages/management/clueFollowForm/clueFollowForm': { id: lead?.id },
    '/pages/management/visitRemind/visitRemind': { id: customer?.id },
    '/pages/management/appointment/appointment': { customerID: lead?.id },
    '/pages/mine/pushHandle/appointmentToStore': { id: 1 },
    '/pages/management/intentionalProduct/intentionalProduct': { id: customer?.id },
    '/pages/management/customerDynamic/customerDynamic': { userID: customer?.user_id },
    '/pages/management/browsingHistory/browsingHistory': { id: customer?.id },
  }
}
