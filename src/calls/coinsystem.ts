import type { Answer } from '@/runtime/answer'
import { postFor } from '@/utils/call'

/** Coins and stars for a partner: as a person, for a lead or for a used car. */
export async function rewardPartner(subject: '' | '_xiansuo' | '_ershouche', reward: object): Promise<Answer<unknown>> {
  const { sent, ...answer } = await postFor({}, `coinsystem/coin_to_user${subject}`, reward)
  // Its data alone says whether it is done.
  if (Number(sent) === 1) return { data: sent }
  return 'failed' in answer ? answer : { failed: answer.words ?? '' }
}
