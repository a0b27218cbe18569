import { claimCustomer } from '@/calls/customer'
import { useSubmit } from '@/forms/submit'
import { emitEvent, type BusEvents } from '@/runtime/bus'
import { useJuser } from '@/store'
import { trackEvent } from '@/utils/tracking'
import { orAlreadyAssigned } from './alreadyAssigned'

interface Claiming {
  /** "70002" for a customer, "70001" for a lead. */
  trace: string
  /** After the toast: the event to emit for other pages, or a callback. */
  event: (keyof BusEvents & string) | (() => void)
  /** Number of pages to go back afterwards. */
  leave?: number
  wait?: number
  /** Runs on success, e.g. to update the number of claims left today. */
  onDone?: () => void
}

/**
 * Assigns a customer or lead in the pool to the user.
 * @example
 * const claim = useClaim({ … })
 * claim.run(customer.id)
 */
export function useClaim({ trace, event, leave, wait, onDone }: Claiming) {
  const notify = () => (typeof event === 'string' ? emitEvent(event) : event())
  async function claim(customerID: number) {
    const answer = await orAlreadyAssigned(claimCustomer(customerID), [customerID], useJuser().JuserInfo?.id)
    // A colleague may have been faster: update the list.
    if ('failed' in answer && !answer.unconfirmed) notify()
    return answer
  }

  return useSubmit(claim, {
    loading: true,
    toast: '领取成功',
    ...(wait !== undefined && { wait }),
    event,
    ...(leave !== undefined && { leave }),
    onDone: () => {
      void trackEvent(trace, {})
      onDone?.()
    },
  })
}
