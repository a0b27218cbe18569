import { customerInfo } from '@/calls/customer'
import { orAlreadyDone } from '@/forms/alreadyDone'
import type { Answer } from '@/runtime/answer'

/**
 * Treats a failed request as successful if all customers already belong to this employee: an earlier attempt may have
 * worked, and it can't be repeated.
 */
export function orAlreadyAssigned<Of>(sent: Promise<Answer<Of>>, customerIDs: number[], accountID: number | undefined) {
  async function isAssigned(customerID: number) {
    const found = await customerInfo(customerID)
    return 'data' in found && found.data.sub_account_id === accountID
  }
  const [first = 0, ...others] = customerIDs
  // The first one is enough to recognize a refused batch, without a request for each.
  return orAlreadyDone(
    sent,
    async () => (await isAssigned(first)) && (await Promise.all(others.map(isAssigned))).every(Boolean),
  )
}
