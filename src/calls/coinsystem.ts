import { postForOne } from '@/utils/call'

interface Reward {
  coin_count: string | undefined
  star_count: number
  user_id: number | string | undefined
  xiansuo_id?: number | string
  ershouche_id?: number | string
}

/** Gives a partner coins and stars: personally, for a lead, or for a used car. */
export const rewardPartner = (subject: '' | '_xiansuo' | '_ershouche', reward: Reward) =>
  postForOne(`coinsystem/coin_to_user${subject}`, reward)
