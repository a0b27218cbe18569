import { claimCustomer, customerInfo } from '@/calls/customer'
import { emitEvent, type BusEvents } from '@/runtime/bus'
import { useJuser } from '@/store'
import { orAlreadyDone } from '@/forms/alreadyDone'
import { useSubmit } from '@/forms/submit'
import { leaveTrace } from '@/utils/trace'

interface Claiming {
  /** "70002" for a customer, "70001" for a lead. */
  trace: string
  /** Once the toast was read: an event for the other pages, or what the page does itself. */
  event: (keyof BusEvents & string) | (() => void)
  /** How many pages it then goes back. */
  leave?: number
  wait?: number
  /** What else a claim means, such as one less for today. */
  onDone?: () => void
}

async function isOwn(customerID: number) {
  const found = await customerInfo(customerID)
  return 'data' in found && found.data.sub_account_id === useJuser().JuserInfo?.id
}

/** Takes somebody out of a pool: `const claim = useClaim({ … })`, then `claim.run(customer.id)`. */
export function useClaim({ trace, event, leave, wait, onDone }: Claiming) {
  const tell = () => (typeof event === 'string' ? emitEvent(event) : event())
  async function claim(customerID: number) {
    const answer = await orAlreadyDone(claimCustomer(customerID), () => isOwn(customerID))
    // A colleague was quicker: then the list is old.
    if ('failed' in answer && !answer.lost) tell()
    return answer
  }

  return useSubmit(claim, {
    loading: true,
    toast: '领取成功',
    ...(wait !== undefined && { wait }),
    event,
    ...(leave !== undefined && { leave }),
    onDone: () => {
      void leaveTrace(trace, {})
      onDone?.()
    },
  })
}
