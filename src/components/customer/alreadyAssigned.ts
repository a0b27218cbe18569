import { customerInfo } from '@/calls/customer'
import { orAlreadyDone } from '@/forms/alreadyDone'
import type { Answer } from '@/runtime/answer'

/**
 * Treats a failed request as successful if all customers already belong to this employee: an earlier attempt may have
 * worked, and it can't be repeated.
 */
export const orAlreadyAssigned = <Of>(
  sent: Promise<Answer<Of>>,
  customerIDs: number[],
  accountID: number | undefined,
) =>
  orAlreadyDone(sent, async () => {
    const found = await Promise.all(customerIDs.map((id) => customerInfo(id)))
    return found.length > 0 && found.every((now) => 'data' in now && now.data.sub_account_id === accountID)
  })
