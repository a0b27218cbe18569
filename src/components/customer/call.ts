import { logPhoneCall } from '@/calls/customer'
import { isLead, type Customer } from '@/model/customer'
import { storage } from '@/runtime/device'
import { makePhoneCall } from '@/utils/system'
import { trackEvent } from '@/utils/tracking'

type Called = Pick<Customer, 'id' | 'phone' | 'is_temporary'>

const keyOf = ({ id, is_temporary }: Pick<Called, 'id' | 'is_temporary'>) =>
  `${isLead({ is_temporary }) ? 'clue' : 'customer'}${id}`

/** After a logged call, the customer's page asks for a follow record. */
export const wasCalled = (customer: Pick<Called, 'id' | 'is_temporary'>) => storage.get(keyOf(customer)) === true

/** Logs a call to the customer. Returns whether the server has accepted it. */
export async function logCall(customer: Pick<Called, 'id' | 'is_temporary'>): Promise<boolean> {
  void trackEvent('70011', {})
  const noted = 'data' in (await logPhoneCall(customer.id))
  if (noted) storage.set(keyOf(customer), true)
  return noted
}

export function callCustomer(customer: Called): Promise<boolean> {
  const noted = logCall(customer)
  void makePhoneCall(customer.phone)
  return noted
}
