import { customerInfo } from '@/calls/customer'
import { orAlreadyDone } from '@/forms/alreadyDone'
import type { Answer } from '@/runtime/answer'

/** With this status he lies in the pool, where nobody can give him up again: an earlier try may have. */
export const orGivenUp = <Of>(sent: Promise<Answer<Of>>, customerID: number, status: number) =>
  orAlreadyDone(sent, async () => {
    const now = await customerInfo(customerID)
    return 'data' in now && now.data.sub_account_id === 0 && now.data.status === status
  })
