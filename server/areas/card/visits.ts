import { part } from '../../part'
import type { Account } from '../../records'
import { DAY, MINUTE, nth } from '../../sample'
import { dayOf } from '../../times'
import type { World } from '../../world'
import { appUsersOf } from '../user'

/** Somebody opened the business card of an account. */
export interface CardVisit {
  id: number
  account_id: number
  shop_id: number
  /** In the customers' app. */
  user_id: number
  create_time: number
  sourceText: string
  /** The day on which the card was sent that he opened. */
  share_date: string
}

export const ways = ['微信好友分享', '朋友圈', '名片海报', '门店活动', '推荐车型']

/** Newest first. The boss's card is opened most, some cards were never sent. */
export const cardVisitsOf = part((world): CardVisit[] => {
  const users = appUsersOf(world)
  return world.accounts
    .filter(({ name, shop_id }) => name && shop_id)
    .flatMap(({ id: account_id, shop_id }, at) =>
      Array.from({ length: at === 0 ? 57 : (at % 4) * 6 }, (_, index) => {
        const create_time = world.now() - Math.round(index ** 1.7 * 24 * MINUTE) - 11 * MINUTE
        return {
          id: 880_000 + at * 100 - index,
          account_id,
          shop_id,
          // Some come again.
          user_id: nth(users, at * 5 + (index % 7 === 6 ? index - 4 : index)).id,
          create_time,
          sourceText: nth(ways, index * 2 + at),
          share_date: dayOf(create_time - (index % 3 === 2 ? DAY : 0)),
        }
      }),
    )
})

/** Who opened somebody's card while he has been in his store: earlier visitors are another store's customers. */
export const visitsTo = (world: World, { id, shop_id }: Account) =>
  cardVisitsOf(world).filter((visit) => visit.account_id === id && visit.shop_id === shop_id)
