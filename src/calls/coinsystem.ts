import { post } from '@/utils/call'

/** Coins and stars for a partner: as a person, for a lead or for a used car. */
export const rewardPartner = (subject: '' | '_xiansuo' | '_ershouche', reward: object) =>
  post<number>(`coinsystem/coin_to_user${subject}`, reward)
