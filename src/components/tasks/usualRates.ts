import { storeRates } from '@/calls/teamtask'
import { recordLike } from '@/model/rows'
import { noRates } from '@/model/teamTask'
import { storage } from '@/runtime/device'

const KEY = 'conversionRate'

/** Asks the server for what the store breaks its tasks down with, and keeps it on the phone. */
export async function renewRates() {
  const answer = await storeRates()
  // A store that never set its rates has none yet: the phone needs no copy of that.
  if ('data' in answer && Object.values(answer.data).some(Boolean)) storage.set(KEY, answer.data)
  return answer
}

/** For sums, not to be written back: without an answer, what the phone knew last. */
export async function usualRates() {
  const answer = await renewRates()
  const kept = storage.get(KEY)
  return 'failed' in answer && kept ? { data: recordLike(noRates, kept) } : answer
}
