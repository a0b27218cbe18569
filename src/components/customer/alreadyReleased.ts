import { customerInfo } from '@/calls/customer'
import { orAlreadyDone } from '@/forms/alreadyDone'
import type { Answer } from '@/runtime/answer'

/**
 * Treats a failed request as successful if the customer is already in the pool with this status: an earlier attempt
 * may have worked, and it can't be repeated.
 */
export const orAlreadyReleased = <Of>(sent: Promise<Answer<Of>>, customerID: number, status: number) =>
  orAlreadyDone(sent, async () => {
    const now = await customerInfo(customerID)
    return 'data' in now && now.data.sub_account_id === 0 && now.data.status === status
  })
