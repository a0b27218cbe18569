import { postForOne } from '@/utils/call'

/** Coins and stars for a partner: as a person, for a lead or for a used car. */
export const rewardPartner = (subject: '' | '_xiansuo' | '_ershouche', reward: object) =>
  postForOne(`coinsystem/coin_to_user${subject}`, reward)
