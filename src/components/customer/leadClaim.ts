import { recordLike } from '@/model/rows'
import { storage } from '@/runtime/device'
import { showModal } from '@/runtime/ui'
import { getTodayEndTamp, getTodayStartTamp } from '@/utils/date/ranges'
import { useClaim } from './claim'

const MAX_CLAIMS_PER_DAY = 5
const KEY = 'getClueNumObj'

/** Counted by phone, not by account. */
function claimedToday(): number {
  const { time, num } = recordLike({ time: 0, num: 0 }, storage.get(KEY))
  return time >= getTodayStartTamp() && time <= getTodayEndTamp() ? num : 0
}

/**
 * Takes a lead out of the pool, five a day at most.
 * @example
 * const claim = useLeadClaim(pool.reload)
 * claim(lead.id)
 */
export function useLeadClaim(after: () => void, wait?: number) {
  const claim = useClaim({
    trace: '70001',
    event: after,
    ...(wait !== undefined && { wait }),
    onDone: () => storage.set(KEY, { time: Math.floor(Date.now() / 1000), num: claimedToday() + 1 }),
  })
  return (customerID: number) =>
    claimedToday() < MAX_CLAIMS_PER_DAY
      ? claim.run(customerID)
      : void showModal({ content: '每人每天最多领取5条如果继续领取请联系店总！' })
}
