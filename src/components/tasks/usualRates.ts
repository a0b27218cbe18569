import { storeRates } from '@/calls/teamtask'
import { recordLike } from '@/model/rows'
import { noRates } from '@/model/teamTask'
import { storage } from '@/runtime/device'

const KEY = 'conversionRate'

/** Asks the server for what the store breaks its tasks down with, and keeps it on the phone. */
export async function renewRates() {
  const answer = await storeRates()
  if ('data' in answer) storage.set(KEY, answer.data)
  return answer
}

/** The same as the phone knows it; it asks only where it knows nothing. */
export async function usualRates() {
  const kept = storage.get(KEY)
  return kept ? { data: recordLike(noRates, kept) } : renewRates()
}
