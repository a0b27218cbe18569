import { storeRates } from '@/calls/teamtask'
import { recordLike } from '@/model/rows'
import { noRates } from '@/model/teamTask'
import { storage } from '@/runtime/device'

const KEY = 'conversionRate'

/** Loads the store's conversion rates for its tasks, and keeps them on the phone. */
export async function renewRates() {
  const answer = await storeRates()
  // A store that has never set its rates gets empty ones, which needn't be kept.
  if ('data' in answer && Object.values(answer.data).some(Boolean)) storage.set(KEY, answer.data)
  return answer
}

/**
 * Conversion rates for calculations. If loading fails, these are the last ones kept on the phone, so they must not be
 * saved to the server.
 */
export async function usualRates() {
  const answer = await renewRates()
  const kept = storage.get(KEY)
  return 'failed' in answer && kept ? { data: recordLike(noRates, kept) } : answer
}
